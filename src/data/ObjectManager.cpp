/*
 * Hands out instances of templates and takes them back into pools keyed by the CRC32 of the
 * template's path. Both ways of instantiating try the pool first and load the template only when
 * it is empty; Create then makes the instance and its record. ReleaseObject either pools the
 * instance or destroys it. A waiting instance holds no reference to its template: pooling gives it
 * back, and FromPool takes it again.
 */
#include "data/ObjectManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "engine/Template.h"
#include "lib/Crc32.h"
#include "lib/Log.h"

ObjectManager& ObjectManager::GetInstance() { return GameManager::GetInstance().Object().GetOrAdd<ObjectManager>(); }
void ObjectManager::Init() {
    // A second Init changes nothing while the pool's object lives.
    if (RecyclePoolTrs) return;
    RecyclePoolTrs = &GameObject::Create("RecyclePool", &Object());
    RecyclePoolTrs->SetActive(false);
}

bool ObjectManager::IsObjectManagerCreat(const GameObject& obj) const {
    const auto found = m_ResouceObjDic.find(&obj);
    return found != m_ResouceObjDic.end() && found->second->m_CloneObj;  // a new object may stand where one was that a scene took along
}

GameObject* ObjectManager::FromPool(std::uint32_t crc) {
    auto& pool = m_ObjectPoolDic[crc];
    while (!pool.empty()) {
        GameObject* obj = pool.front().Get();
        pool.erase(pool.begin());
        if (!obj) continue;  // its scene has ended
        ResourceManager::GetInstance().IncreaseResouceRef(crc);
        // A pooled instance that still lives must have its record, or at() throws.
        m_ResouceObjDic.at(obj)->m_Already = false;
        obj->SetParent(nullptr);
        obj->SetActive(true);
        return obj;
    }
    m_ObjectPoolDic.erase(crc);
    return nullptr;
}

GameObject* ObjectManager::Create(const std::string& path, const Asset& asset, bool bClear) {
    const auto* original = std::get_if<ObjectTemplate>(&asset);
    GameObject* obj = original ? Templates::Instantiate(original->path, nullptr) : nullptr;
    if (!obj) {
        // The template was loaded but no instance came of it, so its reference is given back; with
        // no asset there is none to return.
        if (!IsNothing(asset)) ResourceManager::GetInstance().ReleaseResouce(Crc32::GetCrc32(path), false);
        return nullptr;
    }
    Record record = m_ResourceObjClassPool.Spawn(true);
    record->m_Crc = Crc32::GetCrc32(path);
    record->m_CloneObj = obj;
    record->m_bClear = bClear;
    // Assigned, not inserted: a leftover record of a dead object at the same address is replaced.
    m_ResouceObjDic[obj] = std::move(record);
    return obj;
}

GameObject* ObjectManager::InstantiateObject(const std::string& path, bool bClear) {
    if (GameObject* pooled = FromPool(Crc32::GetCrc32(path))) return pooled;
    return Create(path, ResourceManager::GetInstance().LoadResource<ObjectTemplate>(path), bClear);
}

long ObjectManager::InstantiateObjectAsync(const Owner& owner, const std::string& path, OnInstance dealFinish, LoadResPriority priority, bool bClear) {
    if (path.empty()) return 0;
    if (GameObject* pooled = FromPool(Crc32::GetCrc32(path))) {
        // The callback runs before this function returns, and 0 says that nothing is pending.
        dealFinish(path, pooled);
        return 0;
    }
    const long guid = ++lastGuid;
    // Entered before the request is sent, because the callback takes the entry out by its guid.
    const Pending& pending = m_AsyncResObjs[guid] = {path, std::make_unique<Life>()};
    ResourceManager::GetInstance().AsyncLoadResource(*pending.life, path, [=, this](const std::string&, const Asset& asset) {
        // Taken out first, so IsingAsyncLoad is already false inside dealFinish; ended keeps the
        // Life until the callback is over.
        const Pending ended = std::move(m_AsyncResObjs.extract(guid).mapped());
        if (owner.Alive()) return dealFinish(path, Create(path, asset, bClear));
        if (!IsNothing(asset)) ResourceManager::GetInstance().ReleaseResouce(path, false);  // nobody waits any more
    }, priority);
    return guid;
}

void ObjectManager::CancleLoad(long guid) {
    const auto found = m_AsyncResObjs.find(guid);
    if (found == m_AsyncResObjs.end()) return;
    // The path passed here belongs to the entry, so the entry is erased afterwards.
    ResourceManager::GetInstance().CancleLoad(*found->second.life, found->second.path);
    m_AsyncResObjs.erase(found);
}

void ObjectManager::PreloadGameObject(const std::string& path, int count, bool clear) {
    std::vector<GameObject*> made;
    // All are taken before any is released; otherwise the pool would hand out the same one each
    // time. With 2 waiting and a count of 3, one new instance is made.
    for (int i = 0; i < count; ++i) made.push_back(InstantiateObject(path, clear));
    for (GameObject* obj : made) ReleaseObject(obj);
}

void ObjectManager::ReleaseObject(GameObject* obj, int maxCacheCount, bool destoryCache, bool recycleParent) {
    if (!obj) return;
    if (!IsObjectManagerCreat(*obj)) return Log::Error(obj->name + "对象不是ObjectManager创建的！");
    ResouceObj& record = *m_ResouceObjDic.at(obj);
    if (record.m_Already) return Log::Error("该对象已经放回对象池了，检测自己是否情况引用!");
    // Copied, because Forget resets the record before the number is used below.
    const std::uint32_t crc = record.m_Crc;
    auto& pool = m_ObjectPoolDic[crc];
    // With a limit of 2, an instance is pooled while one waits and destroyed when two do.
    if (maxCacheCount == 0 || (maxCacheCount > 0 && static_cast<int>(pool.size()) >= maxCacheCount)) {
        Forget(obj);
        obj->Destroy();
        ResourceManager::GetInstance().ReleaseResouce(crc, destoryCache);
        return;
    }
    // Without the hidden parent it stays in its scene and can end with it; FromPool skips such
    // dead ones.
    if (recycleParent && RecyclePoolTrs) obj->SetParent(RecyclePoolTrs.Get());
    else obj->SetActive(false);
    pool.push_back(obj);
    record.m_Already = true;
    ResourceManager::GetInstance().DecreaseResoucerRef(crc);
}

// The object must have a record, as extract would otherwise give an empty node.
void ObjectManager::Forget(GameObject* obj) {
    auto node = m_ResouceObjDic.extract(obj);
    node.mapped()->Reset();
    m_ResourceObjClassPool.Recycle(std::move(node.mapped()));
}

void ObjectManager::ClearPoolObject(std::uint32_t crc) {
    const auto found = m_ObjectPoolDic.find(crc);
    if (found == m_ObjectPoolDic.end()) return;
    std::erase_if(found->second, [&](const Ref<GameObject>& pooled) {
        GameObject* obj = pooled.Get();
        if (!obj) return true;
        if (!m_ResouceObjDic.at(obj)->m_bClear) return false;
        // No reference is released here, since ReleaseObject did so when it pooled the instance.
        obj->Destroy();
        Forget(obj);
        return true;
    });
    if (found->second.empty()) m_ObjectPoolDic.erase(found);
}

void ObjectManager::ClearCache() {
    // The keys are copied because ClearPoolObject erases entries from the map.
    std::vector<std::uint32_t> keys;
    for (const auto& [crc, pool] : m_ObjectPoolDic) keys.push_back(crc);
    for (const std::uint32_t crc : keys) ClearPoolObject(crc);
}
