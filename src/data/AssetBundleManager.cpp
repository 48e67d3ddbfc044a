/*
 * Opens asset bundles, counts their users and lets patched files take the place of those that ship
 * with the game. LoadAssetBundleConfig comes first: it fills a table of assets by Crc and one by
 * file name, and hooks ReadContent into Files. Assets are then taken with LoadResouceAssetBundle
 * and given back with ReleaseAsset, each call adding or taking one reference per bundle, and a
 * bundle closes at zero. When the patch set changes, the old tables are set aside whole, so
 * pointers into them stay valid.
 */
#include "data/AssetBundleManager.h"

#include <stdexcept>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "data/HotFixConstant.h"
#include "data/HotPatchManager.h"
#include "data/ResourceManager.h"
#include "engine/Figure.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "lib/Log.h"
#include "sdk/AES.h"

namespace {
const std::string m_ABConfigABName = "assetbundleconfig";

// What was read before may have changed.
void ForgetContent() {
    Figures::Clear();
    Pictures::Clear();
    Templates::Clear();
}
}

void ResouceItem::SetRefCount(int count) {
    // A negative count is stored as well as logged; it means more releases than uses.
    m_RefCount = count;
    if (count < 0) Log::Error("refcount < 0" + std::to_string(count) + " ," + (m_AssetName.empty() ? "name is null" : m_AssetName));
}

AssetBundleManager& AssetBundleManager::GetInstance() { return GameManager::GetInstance().Object().GetOrAdd<AssetBundleManager>(); }
std::string AssetBundleManager::ABLoadPath() { return Files::Persistent() + "Origin/"; }
// The hook holds `this`, so it must not outlive the manager.
void AssetBundleManager::OnDestroy() { Files::SetPatches(nullptr); }

bool AssetBundleManager::LoadAssetBundleConfig() {
    const std::string set = HotPatchManager::GetInstance().SetKey();
    Log::Info("AssetBundleManager::LoadAssetBundleConfig " + set);
    // On the first call loaded_ holds nothing, which differs even from an empty set name, so the
    // configuration is read. The name is noted before the reading, so a repeated call for the same
    // set returns here, also after a failure.
    if (std::exchange(loaded_, set) == set) return false;
    if (!m_ResouceItemDic.empty()) Retire();
    const auto bundle = Open(m_ABConfigABName);
    const auto text = bundle ? bundle->Read(m_ABConfigABName) : std::nullopt;
    if (!text) {
        Log::Info("AssetBundleConfig is no exist!");  // nothing is patched: all content is what ships with the game
        return false;
    }
    return Guard("AssetBundleConfig", [&] {
        const Json list = Json::parse(*text);
        for (const Json& row : list["ABList"].items()) {
            ResouceItem item;
            // Read as a long because a Crc above 2147483647 doesn't fit a signed int.
            item.m_Crc = static_cast<std::uint32_t>(MyJsonUtils::readLong(row, "Crc"));
            item.m_AssetName = MyJsonUtils::readString(row, "AssetName");
            item.m_ABName = MyJsonUtils::readString(row, "ABName");
            item.m_DependAssetBundle = MyJsonUtils::ReadStringList(row, "ABDependce");
            const auto [place, added] = m_ResouceItemDic.emplace(item.m_Crc, item);
            // Pointers into an unordered_map survive later insertions. For a repeated Crc the
            // first row stays and the later one is only logged.
            if (added) m_ContentDic[item.m_AssetName] = &place->second;
            else Log::Error("重复的Crc 资源名:" + item.m_AssetName + " ab包名：" + item.m_ABName);
        }
        Files::SetPatches([this](const std::string& name) { return ReadContent(name); });
        // After the hook is set, so that whatever is read again comes from the patch.
        ForgetContent();
    });
}

// Who still uses an asset of the former set keeps it.
void AssetBundleManager::Retire() {
    ResourceManager::GetInstance().Retire();
    // Moving a map leaves its elements where they are, so users keep valid pointers to their items
    // and bundles.
    retired_.push_back({std::exchange(m_ResouceItemDic, {}), std::exchange(m_AssetBundleItemDic, {})});
    m_ContentDic.clear();
    // The references noted here went away with the old bundles; the new ones start from zero.
    m_ReadFrom.clear();
    // Until a new configuration is read, and for good if there is none, content comes as it ships.
    Files::SetPatches(nullptr);
    ForgetContent();
}

ResouceItem* AssetBundleManager::FindResourceItme(std::uint32_t crc) {
    const auto found = m_ResouceItemDic.find(crc);
    return found == m_ResouceItemDic.end() ? nullptr : &found->second;
}

ResouceItem& AssetBundleManager::LoadResouceAssetBundle(std::uint32_t crc) {
    ResouceItem* item = FindResourceItme(crc);
    if (!item) throw std::runtime_error("LoadResourceAssetBundle error: can not find crc " + std::to_string(crc) + " in AssetBundleConfig");
    item->m_AssetBundle = &LoadAssetBundle(item->m_ABName);
    std::size_t opened = 0;
    try {
        for (; opened < item->m_DependAssetBundle.size(); ++opened) LoadAssetBundle(item->m_DependAssetBundle[opened]);
    } catch (...) {
        while (opened > 0) UnLoadAssetBundle(item->m_DependAssetBundle[--opened]);
        UnLoadAssetBundle(item->m_ABName);
        throw;
    }
    return *item;
}

void AssetBundleManager::ReleaseAsset(ResouceItem& item) {
    // Compares addresses, because a newer patch may list the same Crc. Without this, an old item
    // would take references from the new bundles.
    if (FindResourceItme(item.m_Crc) != &item) return;  // of an earlier patch, whose bundles stay open
    for (const std::string& name : item.m_DependAssetBundle) UnLoadAssetBundle(name);
    UnLoadAssetBundle(item.m_ABName);
    item.m_AssetBundle = nullptr;
}

// The reference stays valid while the caller's count is held; each call needs one
// UnLoadAssetBundle.
const Zip& AssetBundleManager::LoadAssetBundle(const std::string& name) {
    const auto known = m_AssetBundleItemDic.find(name);
    if (known != m_AssetBundleItemDic.end()) {
        ++known->second.RefCount;
        return *known->second.assetBundle;
    }
    auto bundle = Open(name);
    if (!bundle) throw std::runtime_error("Load AssetBundle Error:" + name);
    return *m_AssetBundleItemDic.emplace(name, AssetBundleItem{std::move(bundle), 1}).first->second.assetBundle;
}

void AssetBundleManager::UnLoadAssetBundle(const std::string& name) {
    const auto known = m_AssetBundleItemDic.find(name);
    // An unknown name is ignored, and erasing the entry destroys the opened zip.
    if (known != m_AssetBundleItemDic.end() && --known->second.RefCount <= 0) m_AssetBundleItemDic.erase(known);
}

// The patched copy, else the one that came with the game; nothing when there is neither or it is damaged.
std::unique_ptr<Zip> AssetBundleManager::Open(const std::string& name) {
    if (!Files::PlainName(name)) return nullptr;
    // An empty path stands for no patched copy. A copy that can't be deciphered or isn't a zip is
    // logged, and the next path is tried.
    for (const std::string& path : {HotPatchManager::GetInstance().ComputeABPath(name), ABLoadPath() + name}) {
        if (path.empty() || !Files::Exists(path)) continue;
        const auto bytes = AES::AESFileByteDecrypt(path, HotFixConstant::AES_Encrpty_Key());
        try {
            if (bytes) return std::make_unique<Zip>(*bytes);
        } catch (const std::exception&) {  // said below
        }
        Log::Warning("Load AssetBundle Error:" + path);
    }
    return nullptr;
}

// A bundle that the engine has read from stays open: it will ask for the next file of it soon.
std::optional<std::string> AssetBundleManager::ReadContent(const std::string& name) {
    const auto found = m_ContentDic.find(name);
    std::optional<std::string> bytes;
    if (found == m_ContentDic.end()) return bytes;
    const std::string& bundle = found->second->m_ABName;
    try {
        bytes = LoadAssetBundle(bundle).Read(name);
        // The first read from a bundle keeps its reference, and later reads give theirs back:
        // after three reads the engine still holds one.
        if (!m_ReadFrom.insert(bundle).second) UnLoadAssetBundle(bundle);
    } catch (const std::exception& error) {
        Log::Warning("Content " + name + ", as it ships: " + error.what());
    }
    // Empty after a failure, just as for a file that the patch doesn't list.
    return bytes;
}
