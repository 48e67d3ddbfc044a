/*
 * Hands out instances of templates and gets them back by switching them off: whatever is inactive
 * in a sub-pool counts as free. Take is the way in for the spawning methods of the pool, and
 * Unspawn the way back; both renew the object's life, so that what was bound to one use doesn't
 * reach into the next. Beside this stand the single objects, shared by several SingleCreaters that
 * wait in a stack, where the top one holds the object.
 */
#include "ui/widgets/ObjectPool.h"

#include <algorithm>

#include "engine/Template.h"
#include "lib/Log.h"

namespace {
// The first character is cut off unseen, so a path that isn't empty must begin with its slash:
// "Indoor" would become "ndoor/".
std::string TemplateOf(const std::string& path, const std::string& name) { return path.empty() ? name : path.substr(1) + "/" + name; }

struct Use : Component {
    Life life;
};
}  // namespace

const Life& UseOf(GameObject& object) { return object.GetOrAdd<Use>().life; }
// An object that was never asked for its life has no Use, and then there is nothing to end.
void BeginUse(GameObject& object) {
    if (Use* use = object.Get<Use>()) use->life.Renew();
}

ObjectPool& ObjectPool::Instance() {
    static ObjectPool pool;
    return pool;
}

GameObject* ObjectPool::Spawn(const std::string& path, const std::string& name) { return Take(path, name, false); }
GameObject* ObjectPool::SpawnUIObj(const std::string& path, const std::string& name) { return Take(path, name, true); }
GameObject& ObjectPool::SpawnUnder(GameObject& parent, const std::string& path, const std::string& name) {
    GameObject* object = Spawn(path, name);
    if (!object) throw std::runtime_error("no template \"" + TemplateOf(path, name) + "\"");
    object->SetParent(&parent);
    object->SetAsLastSibling();
    return *object;
}

GameObject* ObjectPool::Take(const std::string& path, const std::string& name, bool isUi) {
    // The key is the name alone. The path of the first successful spawn stays with the sub-pool,
    // so templates in different folders must not share a name.
    SubPool& pool = m_pools[name];
    if (pool.path.empty()) pool.path = TemplateOf(path, name);
    std::erase_if(pool.objects, [](const auto& object) { return !object; });  // gone with their scene
    const auto free = std::find_if(pool.objects.begin(), pool.objects.end(), [](const auto& object) { return !object->ActiveSelf(); });
    GameObject* object = free == pool.objects.end() ? nullptr : free->Get();
    if (!object) {
        object = Templates::Instantiate(pool.path, isUi ? GameObject::FindInScenes("Canvas") : nullptr);
        if (!object) {
            if (pool.objects.empty()) m_pools.erase(name);  // the next one may know the right path
            return nullptr;
        }
        pool.objects.emplace_back(object);
    }
    // Renewed before the object wakes: what SetActive and OnSpawn bind through UseOf already
    // belongs to the new use.
    BeginUse(*object);
    object->SetActive(true);
    object->Send("OnSpawn");
    return object;
}

void ObjectPool::Unspawn(GameObject* go) {
    if (!go) return;
    for (const auto& [name, pool] : m_pools) {
        if (std::none_of(pool.objects.begin(), pool.objects.end(), [&](const auto& object) { return object == go; })) continue;
        // The object hears of it while still active and with its bindings alive; only then do they
        // end. One that no sub-pool knows is left as it is.
        go->Send("OnUnspawn");
        BeginUse(*go);
        go->SetActive(false);
        return;
    }
}
void ObjectPool::UnspawnAllInSubPool(const std::string& name) {
    const auto found = m_pools.find(name);
    if (found == m_pools.end()) return;
    // Goes over a copy, since an OnUnspawn handler may spawn under the same name and make the list
    // grow.
    const auto current = found->second.objects;
    for (const auto& object : current)
        if (object && object->ActiveSelf()) Unspawn(object.Get());
}
void ObjectPool::ClearAllInSubPool(const std::string& name) {
    const auto found = m_pools.find(name);
    if (found == m_pools.end()) return;
    for (const auto& object : found->second.objects)
        if (object) object->Destroy();
    m_pools.erase(found);
}
void ObjectPool::UnspawnAll() {
    // The names are collected first for the same reason: a handler may add a sub-pool or remove
    // one.
    std::vector<std::string> names;
    for (const auto& [name, pool] : m_pools) names.push_back(name);
    for (const std::string& name : names) UnspawnAllInSubPool(name);
}

GameObject* ObjectPool::SpawnSingleGo(const std::string& path, const std::string& name, SingleCreater& creater) {
    Single& single = singles[name];
    if (!single.object) single.object = Templates::Instantiate(TemplateOf(path, name), GameObject::FindInScenes("Canvas"));
    if (!single.object) return nullptr;
    single.object->SetActive(true);
    auto& creaters = single.creaters;
    std::erase_if(creaters, [](const auto& one) { return !one; });
    // The holder asking again changes nothing in the order. Otherwise the former holder is told,
    // and the new one moves to the end without standing there twice: A, B becomes B, A when A
    // asks.
    if (!creaters.empty() && creaters.back() == &creater) return single.object.Get();
    if (!creaters.empty()) creaters.back()->OnSingelGoSpawnByOthers();
    std::erase_if(creaters, [&](const auto& one) { return one == &creater; });
    creaters.emplace_back(&creater);
    return single.object.Get();
}

// Only the holder hides it; one that waits below just leaves.
void ObjectPool::UnSpawnSingleGo(const std::string& name, SingleCreater& creater) {
    const auto found = singles.find(name);
    if (found == singles.end()) return;
    Single& single = found->second;
    // Has to be found out before the list is thinned, as afterwards the last entry is another one.
    const bool held = !single.creaters.empty() && single.creaters.back() == &creater;
    std::erase_if(single.creaters, [&](const auto& one) { return !one || one == &creater; });
    if (!held) return;
    if (single.object) single.object->SetActive(false);
    else Log::Info("UnSpawnSingleGo::SingleGo has been destroyed");
    // With A, B in the list and B leaving, A spawns again: it is the last one now, so
    // SpawnSingleGo just shows the object and A takes it under its own parent.
    if (!single.creaters.empty()) single.creaters.back()->ReSpawn();
}

GameObject* SingleCreater::Spawn(const std::string& path, const std::string& name) {
    m_Path = path;
    m_Name = name;
    // Who holds the object only runs DoAfterCreater again. An override of OnSingelGoSpawnByOthers
    // must clear isSpawn too, else ReSpawn would not fetch the object back.
    if (!isSpawn) {
        go = ObjectPool::Instance().SpawnSingleGo(m_Path, m_Name, *this);
        if (!go) return nullptr;
        go->SetParent(m_tempParent ? m_tempParent.Get() : &Object());
        isSpawn = true;
    }
    DoAfterCreater();
    return go.Get();
}
void SingleCreater::UnSpawn() {
    if (!m_Name.empty()) ObjectPool::Instance().UnSpawnSingleGo(m_Name, *this);
    isSpawn = false;
}
