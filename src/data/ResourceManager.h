// Loaded assets, by the key of their path, counted by who uses them.
//
// An asset that nobody uses any more stays cached until there are too many; then those go that were let go first.
#pragma once
#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/CMapList.h"
#include "data/Asset.h"
#include "data/AssetBundleManager.h"
#include "engine/Routine.h"

struct ResouceObj;

enum class LoadResPriority { RES_HIGHT, RES_MIDDLE, RES_SLOW, RES_NUM };
using OnAsyncObjFinish = std::function<void(const std::string& path, const Asset& obj)>;  // nothing when it could not be loaded

class ResourceManager : public Component {
public:
    static ResourceManager& GetInstance();
    void Init();                            // once; later calls do nothing

    // Each gives the asset one reference. A failure is logged and gives an empty one.
    template <class T>
    T LoadResource(const std::string& path) { return AssetAs<T>(Load(path)); }
    template <class T>
    std::vector<T> LoadAllResource(const std::string& path) {  // all of that kind in its bundle; one reference for them together
        std::vector<T> all;
        for (const Asset& asset : LoadAll(path))
            if (const T* one = std::get_if<T>(&asset)) all.push_back(*one);
        return all;
    }
    void PreloadRes(const std::string& path);  // cached without a reference, even when the cache is cleared
    bool ReleaseResouce(const std::string& path, bool destoryObj);
    bool ReleaseResouce(std::uint32_t crc, bool destoryObj);
    int IncreaseResouceRef(std::uint32_t crc, int count = 1);
    int DecreaseResoucerRef(std::uint32_t crc, int count = 1);
    void ClearCache();
    void Retire();                          // a patch brings new ones: who uses an asset keeps it, whoever asks from now on gets the new

    // One load for all who wait for the same path, the most urgent first. An asset that is there is handed over at once.
    void AsyncLoadResource(const Owner& owner, const std::string& path, OnAsyncObjFinish dealFinish, LoadResPriority priority = LoadResPriority::RES_SLOW);
    bool CancleLoad(const Owner& owner, const std::string& path);  // true when nobody waits for it any more

private:
    struct AsyncCallBack {
        Owner owner;
        OnAsyncObjFinish m_DealObjFinish;
    };
    struct AsyncLoadResParam {
        std::string m_Path;
        LoadResPriority m_Priority;
        std::vector<AsyncCallBack> m_CallBackList;
    };
    using LoadPtr = std::shared_ptr<AsyncLoadResParam>;

    ResouceItem* GetCacheResouceItem(std::uint32_t crc, int addrefcount);
    ResouceItem* Cache(const std::string& path, int addrefcount);  // loads it; null when that failed
    Asset Load(const std::string& path);
    std::vector<Asset> LoadAll(const std::string& path);
    void DestoryResouceItme(ResouceItem& item, bool destroyCache);
    void WashOut();
    LoadPtr NextLoad(int& list);
    void Finish(AsyncLoadResParam& load);
    Routine AsyncLoadCor();

    std::unordered_map<std::uint32_t, ResouceItem*> AssetDic;
    std::unordered_map<std::uint32_t, int> former_;  // references to assets of earlier patches: they are given back first
    CMapList<ResouceItem*> m_NoRefrenceAssetMapList;
    std::array<std::deque<LoadPtr>, static_cast<int>(LoadResPriority::RES_NUM)> m_LoadingAssetList;
    std::unordered_map<std::uint32_t, LoadPtr> m_LoadingAssetDic;
    bool running_ = false;
};
