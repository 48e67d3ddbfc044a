// Elements by how recently they were used, each once: the latest at the head. Every operation takes constant time.
#pragma once
#include <unordered_map>

#include "core/DoubleLinedList.h"

template <class T>
class CMapList {
public:
    CMapList() = default;
    CMapList(const CMapList&) = delete;  // the map points into the list
    CMapList& operator=(const CMapList&) = delete;

    void InsertToHead(const T& element) {
        if (!Reflesh(element)) m_FindMap[element] = m_DLink.AddToHeader(element);
    }
    bool Reflesh(const T& element) {  // false when it is absent
        const auto found = m_FindMap.find(element);
        if (found == m_FindMap.end()) return false;
        m_DLink.MoveToHead(found->second);
        return true;
    }
    void Remove(const T& element) {
        const auto found = m_FindMap.find(element);
        if (found == m_FindMap.end()) return;
        const auto node = found->second;
        m_FindMap.erase(found);  // first: `element` may be the node's own
        m_DLink.RemoveNode(node);
    }
    void Pop() {
        if (const T* last = Back()) Remove(*last);
    }
    void Clear() {
        while (Size() > 0) Pop();
    }
    const T* Back() const { return m_DLink.Tail(); }  // the least recent one; null when there is none
    bool Find(const T& element) const { return m_FindMap.contains(element); }
    int Size() const { return m_DLink.Count(); }
    auto begin() const { return m_DLink.begin(); }
    auto end() const { return m_DLink.end(); }

private:
    DoubleLinedList<T> m_DLink;
    std::unordered_map<T, typename DoubleLinedList<T>::Node> m_FindMap;
};
