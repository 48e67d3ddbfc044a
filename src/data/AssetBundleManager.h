// Asset bundles: enciphered zip files. Their configuration, a bundle too, says which asset lies where.
//
// The configuration is JSON, {"ABList": [{"Path", "Crc", "ABName", "AssetName", "ABDependce": []}]}. An asset's name inside its bundle is
// that of the file below `content` whose place it takes.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/Asset.h"
#include "engine/GameObject.h"
#include "lib/Zip.h"

struct ResouceItem {                        // one asset that the configuration lists
    std::uint32_t m_Crc = 0;                // of its path
    std::string m_AssetName, m_ABName;
    std::vector<std::string> m_DependAssetBundle;
    const Zip* m_AssetBundle = nullptr;
    Asset m_Obj;
    double m_LastUseTime = 0;
    bool m_Clear = true;                    // may go when the cache is cleared

    int RefCount() const { return m_RefCount; }
    void SetRefCount(int count);

private:
    int m_RefCount = 0;
};

class AssetBundleManager : public Component {
public:
    static AssetBundleManager& GetInstance();

    bool LoadAssetBundleConfig();           // false when it is the one that was read before, or missing
    ResouceItem* FindResourceItme(std::uint32_t crc);
    // With its bundles open, which ReleaseAsset gives back. Throws for an unknown key or a bundle that can't be opened.
    ResouceItem& LoadResouceAssetBundle(std::uint32_t crc);
    void ReleaseAsset(ResouceItem& item);
    const Zip& LoadAssetBundle(const std::string& name);
    void UnLoadAssetBundle(const std::string& name);

    void OnDestroy() override;

    static std::string ABLoadPath();        // the bundles that came with the game

private:
    struct AssetBundleItem {
        std::unique_ptr<Zip> assetBundle;
        int RefCount = 0;
    };
    static std::unique_ptr<Zip> Open(const std::string& name);
    std::optional<std::string> ReadContent(const std::string& name);
    void Retire();

    std::optional<std::string> loaded_;  // the patch set whose configuration counts; empty: the one that shipped
    struct Retired {
        std::unordered_map<std::uint32_t, ResouceItem> assets;
        std::map<std::string, AssetBundleItem> bundles;
    };
    std::vector<Retired> retired_;
    std::unordered_map<std::uint32_t, ResouceItem> m_ResouceItemDic;
    std::unordered_map<std::string, ResouceItem*> m_ContentDic;  // by the file whose place it takes
    std::map<std::string, AssetBundleItem> m_AssetBundleItemDic;
    std::set<std::string> m_ReadFrom;       // by the engine; each holds one reference
};
