// A linked list whose nodes are used again: all lists of one kind of element share the spare ones.
#pragma once
#include <list>
#include <utility>

template <class T>
class DoubleLinedList {
public:
    using Node = typename std::list<T>::iterator;

    Node AddToHeader(T element) { return Add(items_.begin(), std::move(element)); }
    Node AddToTail(T element) { return Add(items_.end(), std::move(element)); }
    void MoveToHead(Node node) { items_.splice(items_.begin(), items_, node); }
    void RemoveNode(Node node) {
        if (spare_.size() >= maxSpare) {
            items_.erase(node);
            return;
        }
        *node = T();  // a spare node holds on to nothing
        spare_.splice(spare_.begin(), items_, node);
    }
    const T* Head() const { return items_.empty() ? nullptr : &items_.front(); }
    const T* Tail() const { return items_.empty() ? nullptr : &items_.back(); }
    int Count() const { return static_cast<int>(items_.size()); }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

private:
    static constexpr std::size_t maxSpare = 500;
    Node Add(Node before, T element) {
        if (spare_.empty()) return items_.insert(before, std::move(element));
        const Node node = spare_.begin();
        *node = std::move(element);
        items_.splice(before, spare_, node);
        return node;
    }
    std::list<T> items_;
    inline static std::list<T> spare_;
};
