// Instances of the templates that bundles bring: counted, and kept for use again.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "data/ClassObjectPool.h"
#include "data/ResourceManager.h"

struct ResouceObj {                     // one instance, or one that is still loading
    std::uint32_t m_Crc = 0;            // of its template
    Ref<GameObject> m_CloneObj;
    bool m_bClear = true;               // its template may go when the cache is cleared
    bool m_Already = false;             // in its pool now
    void Reset() { *this = {}; }
};

class ObjectManager : public Component {
public:
    using OnInstance = std::function<void(const std::string& path, GameObject* obj)>;  // null when there is none

    static ObjectManager& GetInstance();
    void Init();

    // At the root of the active scene. bClear: its template may go when the cache is cleared.
    GameObject* InstantiateObject(const std::string& path, bool bClear = true);
    // The result withdraws it again; 0 when it is there already, or for an empty path.
    long InstantiateObjectAsync(const Owner& owner, const std::string& path, OnInstance dealFinish, LoadResPriority priority, bool bClear = true);
    void PreloadGameObject(const std::string& path, int count, bool clear = false);
    // maxCacheCount: how many may wait in the pool; 0 destroys it, below 0 there is no limit.
    void ReleaseObject(GameObject* obj, int maxCacheCount = -1, bool destoryCache = false, bool recycleParent = true);
    void ClearPoolObject(std::uint32_t crc);
    void ClearCache();
    void CancleLoad(long guid);
    bool IsingAsyncLoad(long guid) const { return m_AsyncResObjs.contains(guid); }
    bool IsObjectManagerCreat(const GameObject& obj) const;

private:
    using Record = std::unique_ptr<ResouceObj>;
    struct Pending {
        std::string path;
        std::unique_ptr<Life> life;     // ends with the request
    };
    GameObject* FromPool(std::uint32_t crc);
    GameObject* Create(const std::string& path, const Asset& asset, bool bClear);
    void Forget(GameObject* obj);

    Ref<GameObject> RecyclePoolTrs;     // where instances wait: hidden, and no scene takes them along
    std::map<std::uint32_t, std::vector<Ref<GameObject>>> m_ObjectPoolDic;
    std::unordered_map<const GameObject*, Record> m_ResouceObjDic;
    ClassObjectPool<ResouceObj> m_ResourceObjClassPool{1000};
    std::map<long, Pending> m_AsyncResObjs;
    long lastGuid = 0;
};
