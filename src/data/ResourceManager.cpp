/*
 * Loads assets from bundles, hands them out with a count of their users and unloads idle ones.
 * Direct calls and queued loads both end in Cache, which answers from AssetDic or reads the
 * bundle; releasing ends in DestoryResouceItme, which parks an unused item in the idle list or
 * unloads it. WashOut unloads from the back of that list, so an item in use must not stay in it.
 * Queued loads are finished only by the routine that Init starts.
 */
#include "data/ResourceManager.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>

#include "core/GameManager.h"
#include "data/ObjectManager.h"
#include "engine/Time.h"
#include "lib/Crc32.h"
#include "lib/Log.h"

namespace {
constexpr auto MAXLOADRESTIME = std::chrono::milliseconds(20);  // of one frame
constexpr int MAXCACHECOUNT = 500;

// An asset takes the place of a file of the content, and is what that file is.
Asset Make(const std::string& assetName, const std::string& bytes) {
    // Cuts off the folder and the last extension: art/ui/logo.png becomes ui/logo. Without a dot
    // the rest of the name is kept whole.
    const auto within = [&](std::string_view folder) { return assetName.substr(folder.size(), assetName.rfind('.') - folder.size()); };
    if (assetName.starts_with("art/")) return Pictures::FromBytes(bytes, within("art/"));
    if (assetName.starts_with("ui/")) return ObjectTemplate{within("ui/")};
    return bytes;
}
}  // namespace

ResourceManager& ResourceManager::GetInstance() { return GameManager::GetInstance().Object().GetOrAdd<ResourceManager>(); }
void ResourceManager::Init() {
    // The exchange sets the flag and returns the old one, so a second call starts no second
    // routine on the same queues.
    if (!std::exchange(running_, true)) Routines::Start(this, AsyncLoadCor());
}

// Looks up without loading. An addrefcount of 0 leaves the count alone and a negative one gives
// references back; the time of use is renewed in each case.
ResouceItem* ResourceManager::GetCacheResouceItem(std::uint32_t crc, int addrefcount) {
    const auto found = AssetDic.find(crc);
    if (found == AssetDic.end()) return nullptr;
    ResouceItem* item = found->second;
    item->SetRefCount(item->RefCount() + addrefcount);
    item->m_LastUseTime = Time::SinceStart();
    if (item->RefCount() > 0) m_NoRefrenceAssetMapList.Remove(item);  // or it would be in the way of those that may go
    return item;
}

ResouceItem* ResourceManager::Cache(const std::string& path, int addrefcount) {
    if (path.empty()) return nullptr;
    const std::uint32_t crc = Crc32::GetCrc32(path);
    if (ResouceItem* known = GetCacheResouceItem(crc, addrefcount)) return known;
    ResouceItem* loaded = nullptr;
    Guard("ResouceLoad Fail :  " + path, [&] {
        AssetBundleManager& bundles = AssetBundleManager::GetInstance();
        ResouceItem& item = bundles.LoadResouceAssetBundle(crc);
        const auto bytes = item.m_AssetBundle->Read(item.m_AssetName);
        // Missing bytes and bytes that Make fails on end alike: the bundle is given back, and as
        // AssetDic has no entry yet, the next call tries again.
        if (!bytes || !Guard(path, [&] { item.m_Obj = Make(item.m_AssetName, *bytes); })) {
            bundles.ReleaseAsset(item);
            throw std::runtime_error("its bundle does not hold it whole");
        }
        WashOut();
        AssetDic[crc] = loaded = &item;
        GetCacheResouceItem(crc, addrefcount);
    });
    return loaded;
}

Asset ResourceManager::Load(const std::string& path) {
    const ResouceItem* item = Cache(path, 1);
    return item ? item->m_Obj : Asset();
}

std::vector<Asset> ResourceManager::LoadAll(const std::string& path) {
    std::vector<Asset> all;
    const ResouceItem* item = Cache(path, 1);
    if (!item) return all;
    // Each asset has its own Guard, so a broken one is left out and the rest still come. They are
    // read anew at every call and get no entries in AssetDic.
    for (const std::string& name : item->m_AssetBundle->Names())
        Guard(path + ": " + name, [&] {
            if (const auto bytes = item->m_AssetBundle->Read(name)) all.push_back(Make(name, *bytes));
        });
    return all;
}

void ResourceManager::PreloadRes(const std::string& path) {
    if (AssetDic.contains(Crc32::GetCrc32(path))) return;
    if (ResouceItem* item = Cache(path, 0)) {
        item->m_Clear = false;
        // The count is 0 and destroyCache is false, so this only parks the item in the idle list.
        DestoryResouceItme(*item, false);
    }
}

bool ResourceManager::ReleaseResouce(std::uint32_t crc, bool destoryObj) {
    // After Retire, an old and a new asset can share a crc. With 3 references left on the old one,
    // three calls end here and the fourth reaches the new.
    if (const auto former = former_.find(crc); former != former_.end()) {
        if (--former->second == 0) former_.erase(former);
        return true;
    }
    ResouceItem* item = GetCacheResouceItem(crc, 0);
    if (!item) return false;
    item->SetRefCount(item->RefCount() - 1);
    DestoryResouceItme(*item, destoryObj);
    return true;
}
bool ResourceManager::ReleaseResouce(const std::string& path, bool destoryObj) {
    // An empty path gives false without a log entry.
    if (path.empty() || ReleaseResouce(Crc32::GetCrc32(path), destoryObj)) return !path.empty();
    Log::Error("AssetDic里不存在该资源：" + path + "  可能释放了多次");
    return false;
}
int ResourceManager::IncreaseResouceRef(std::uint32_t crc, int count) {
    const ResouceItem* item = GetCacheResouceItem(crc, count);
    return item ? item->RefCount() : 0;
}
int ResourceManager::DecreaseResoucerRef(std::uint32_t crc, int count) { return IncreaseResouceRef(crc, -count); }

void ResourceManager::DestoryResouceItme(ResouceItem& item, bool destroyCache) {
    if (item.RefCount() > 0) return;
    if (!destroyCache) return m_NoRefrenceAssetMapList.InsertToHead(&item);
    m_NoRefrenceAssetMapList.Remove(&item);
    // Only the call that takes the entry out of the table goes on, so the bundle is released once
    // for it.
    if (AssetDic.erase(item.m_Crc) == 0) return;
    AssetBundleManager::GetInstance().ReleaseAsset(item);
    ObjectManager::GetInstance().ClearPoolObject(item.m_Crc);
    item.m_Obj = {};
}

void ResourceManager::WashOut() {
    if (m_NoRefrenceAssetMapList.Size() < MAXCACHECOUNT) return;
    // At 500 idle items the 250 at the back go, which leaves space for 250 more before the next
    // round.
    for (int i = 0; i < MAXCACHECOUNT / 2; ++i) DestoryResouceItme(**m_NoRefrenceAssetMapList.Back(), true);
}

void ResourceManager::ClearCache() {
    // Collected first, because DestoryResouceItme erases from AssetDic, which would break a loop
    // over it.
    std::vector<ResouceItem*> all;
    for (const auto& [crc, item] : AssetDic)
        if (item->m_Clear) all.push_back(item);
    for (ResouceItem* item : all) DestoryResouceItme(*item, true);
}

void ResourceManager::Retire() {
    // Walks a copy for the same reason. What remains has a count above 0, and the sum keeps what
    // an earlier Retire left: 2 and then 1 make 3.
    for (const auto& [crc, item] : std::map(AssetDic.begin(), AssetDic.end())) DestoryResouceItme(*item, true);
    for (const auto& [crc, item] : std::exchange(AssetDic, {})) former_[crc] += item->RefCount();
}

void ResourceManager::AsyncLoadResource(const Owner& owner, const std::string& path, OnAsyncObjFinish dealFinish, LoadResPriority priority) {
    const std::uint32_t crc = Crc32::GetCrc32(path);
    // For a cached asset the callback runs before this call returns. The reference is counted even
    // when there is no callback.
    if (const ResouceItem* item = GetCacheResouceItem(crc, 1)) {
        if (dealFinish) dealFinish(path, item->m_Obj);
        return;
    }
    LoadPtr& load = m_LoadingAssetDic[crc];
    // Only the first request for a path enters a queue, by its own priority; later ones just add
    // their callback.
    if (!load) {
        load = std::make_shared<AsyncLoadResParam>(AsyncLoadResParam{path, priority, {}});
        m_LoadingAssetList[static_cast<std::size_t>(priority)].push_back(load);
    }
    load->m_CallBackList.push_back({owner, std::move(dealFinish)});
}

bool ResourceManager::CancleLoad(const Owner& owner, const std::string& path) {
    const auto found = m_LoadingAssetDic.find(Crc32::GetCrc32(path));
    if (found == m_LoadingAssetDic.end()) return false;
    const LoadPtr load = found->second;
    std::erase_if(load->m_CallBackList, [&](const AsyncCallBack& waiting) { return waiting.owner.Identity() == owner.Identity(); });
    if (!load->m_CallBackList.empty()) return false;
    std::erase(m_LoadingAssetList[static_cast<std::size_t>(load->m_Priority)], load);
    m_LoadingAssetDic.erase(found);
    return true;
}

// Urgent ones always come first; of the others, each pass over the lists takes one.
ResourceManager::LoadPtr ResourceManager::NextLoad(int& list) {
    // List 0 is tested last and so wins over 1. This sets the caller's counter back: with two
    // loads in 0 and one in 2, the passes take from 0, 0, the empty 1, then 2.
    for (const int urgent : {1, 0})
        if (!m_LoadingAssetList[urgent].empty()) list = urgent;
    auto& loads = m_LoadingAssetList[list++];
    if (loads.empty()) return nullptr;
    const LoadPtr load = loads.front();
    loads.pop_front();
    return load;
}

void ResourceManager::Finish(AsyncLoadResParam& load) {
    // Taken out before the callbacks run, so one that asks for this path again does not join a
    // load that is ending.
    m_LoadingAssetDic.erase(Crc32::GetCrc32(load.m_Path));
    std::erase_if(load.m_CallBackList, [](const AsyncCallBack& waiting) { return !waiting.owner.Alive(); });
    if (load.m_CallBackList.empty()) return;
    const ResouceItem* item = Cache(load.m_Path, static_cast<int>(load.m_CallBackList.size()));
    const Asset asset = item ? item->m_Obj : Asset();
    for (const AsyncCallBack& waiting : load.m_CallBackList) {
        if (!waiting.owner.Alive()) ReleaseResouce(Crc32::GetCrc32(load.m_Path), false);  // ended by a callback before it
        else if (waiting.m_DealObjFinish) Guard("loaded " + load.m_Path, [&] { waiting.m_DealObjFinish(load.m_Path, asset); });
    }
}

Routine ResourceManager::AsyncLoadCor() {
    for (;;) {
        const auto start = std::chrono::steady_clock::now();
        for (int list = 0; list < static_cast<int>(LoadResPriority::RES_NUM);) {
            if (const LoadPtr load = NextLoad(list)) Finish(*load);
            // Measured after the load, so a frame makes at least one pass, however long that
            // takes.
            if (std::chrono::steady_clock::now() - start > MAXLOADRESTIME) break;
        }
        co_await NextFrame();
    }
}
