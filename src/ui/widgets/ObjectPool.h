// Instances of templates, kept for use again: what shows often and briefly is not built each time.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/GameObject.h"

class SingleCreater;

// One use of an object that is used again and again: a card of the pool, a row of a list, a page. What it waits for, plays or listens to
// meanwhile belongs to this, and ends when the object is filled anew or put away:
//
//     row.Need<Toggle>("Like").onChange.Add(UseOf(row), [this, i](bool on) { Like(i, on); });
const Life& UseOf(GameObject& object);
void BeginUse(GameObject& object);

class ObjectPool {
public:
    static ObjectPool& Instance();

    // `path` begins with "/" or is empty: ("/Indoor", "BE_GetTip") is the template Indoor/BE_GetTip. Null when there is none.
    GameObject* Spawn(const std::string& path, const std::string& name);       // in the world
    GameObject* SpawnUIObj(const std::string& path, const std::string& name);  // on "Canvas"
    // Within an element, as its last one. Throws when there is no such template.
    GameObject& SpawnUnder(GameObject& parent, const std::string& path, const std::string& name);
    void Unspawn(GameObject* go);
    void UnspawnAllInSubPool(const std::string& name);
    void ClearAllInSubPool(const std::string& name);
    void UnspawnAll();

    // Objects of which one exists at most: the most recent asker holds it, and when it lets go, the one before.
    GameObject* SpawnSingleGo(const std::string& path, const std::string& name, SingleCreater& creater);
    void UnSpawnSingleGo(const std::string& name, SingleCreater& creater);

private:
    struct SubPool {
        std::string path;
        std::vector<Ref<GameObject>> objects;
    };
    struct Single {
        Ref<GameObject> object;
        std::vector<Ref<SingleCreater>> creaters;  // the last one holds it
    };
    GameObject* Take(const std::string& path, const std::string& name, bool isUi);
    std::map<std::string, SubPool> m_pools;
    std::map<std::string, Single> singles;
};

class SingleCreater : public Component {
public:
    void Fields(FieldVisitor& field) override { field("m_tempParent", m_tempParent); }
    void OnDestroy() override { UnSpawn(); }
    GameObject* Spawn(const std::string& path, const std::string& name);
    GameObject* ReSpawn() { return Spawn(m_Path, m_Name); }
    void UnSpawn();
    bool IsSpawn() const { return isSpawn; }
    virtual void DoAfterCreater() {}
    virtual void OnSingelGoSpawnByOthers() { isSpawn = false; }

protected:
    bool isSpawn = false;         // holds the object now
    std::string m_Path, m_Name;
    Ref<GameObject> m_tempParent; // where the object stands meanwhile; else the own object
    Ref<GameObject> go;
};
