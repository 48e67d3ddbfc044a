// Plain objects that are used again instead of made anew.
#pragma once
#include <memory>
#include <vector>

// Hands out default-made objects and takes them back, the last one returned first; between Spawn
// and Recycle the caller owns the object. Nothing here resets an object, so it comes out again in
// the state in which it was returned.
template <class T>
class ClassObjectPool {
public:
    explicit ClassObjectPool(int maxcount) : m_MaxCount(maxcount) {
        for (int i = 0; i < maxcount; ++i) m_Pool.push_back(std::make_unique<T>());
    }
    std::unique_ptr<T> Spawn(bool creatIfPoolEmpty) {
        if (m_Pool.empty() && !creatIfPoolEmpty) return nullptr;
        ++m_NoRecycleCount;
        if (m_Pool.empty()) return std::make_unique<T>();
        auto object = std::move(m_Pool.back());
        m_Pool.pop_back();
        return object;
    }
    bool Recycle(std::unique_ptr<T> obj) {  // false: it was dropped
        if (!obj) return false;
        // Spawn has counted the newly made ones too, so the count falls even when a full pool
        // drops this one.
        --m_NoRecycleCount;
        if (m_MaxCount > 0 && static_cast<int>(m_Pool.size()) >= m_MaxCount) return false;
        m_Pool.push_back(std::move(obj));
        return true;
    }

private:
    std::vector<std::unique_ptr<T>> m_Pool;
    int m_MaxCount;  // 0 or less: no limit
    int m_NoRecycleCount = 0;
};
