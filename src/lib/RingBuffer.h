// The last things that happened: a full ring drops what lies at its other end. Only `Add`, `EnsureCap` and `SetCapacity` make it larger.
#pragma once
#include <cstddef>
#include <stdexcept>
#include <utility>
#include <vector>

// Elements lie in a circle of slots. _tail is the slot after the last element and the front lies
// count_ slots before it, so no front index is stored; Slot turns an index from the front into a
// slot.
template <class T>
class RingBuffer {
public:
    explicit RingBuffer(int capacity = 8) : _buffer(static_cast<std::size_t>(capacity)) {}
    int Count() const { return count_; }
    int Capacity() const { return static_cast<int>(_buffer.size()); }
    void SetCapacity(int capacity) {                    // nothing happens when they wouldn't leave a place free
        // Equal is refused too: _tail becomes count_ below, which must be a valid slot.
        if (count_ >= capacity) return;
        std::vector<T> slots(static_cast<std::size_t>(capacity));
        // Reads through the old buffer and _tail, so both are replaced only after the loop. The
        // front lands in slot 0.
        for (int i = 0; i < count_; ++i) slots[i] = std::move((*this)[i]);
        _buffer = std::move(slots);
        _tail = count_;
    }
    void EnsureCap(int capacity) {
        if (Capacity() < capacity) SetCapacity(capacity);
    }

    T& operator[](int index) {                          // from the front
        if (index < 0 || index >= count_) throw std::out_of_range("RingBuffer: index");
        return Slot(index);
    }
    const T& operator[](int index) const { return const_cast<RingBuffer&>(*this)[index]; }

    void PushBack(T value) {
        // Slot(count_) is _tail; in a full ring that is also the front. With 1 to 4 in four slots
        // and _tail 0, pushing 5 overwrites 1, and the front moves to 2.
        Slot(count_) = std::move(value);
        _tail = (_tail + 1) % Capacity();
        if (count_ < Capacity()) ++count_;
    }
    void PushFront(T value) {
        Slot(-1) = std::move(value);
        // With room, a larger count_ alone moves the front back. When full, the slot written was
        // the last element's, so _tail steps back instead.
        if (count_ < Capacity()) ++count_;
        else _tail = (_tail + Capacity() - 1) % Capacity();
    }
    T PopBack() {
        // An empty ring throws here, before anything has changed.
        T value = std::move((*this)[count_ - 1]);
        _tail = (_tail + Capacity() - 1) % Capacity();
        --count_;
        return value;
    }
    T PopFront() {
        T value = std::move((*this)[0]);
        // _tail stays; the smaller count_ moves the front on.
        --count_;
        return value;
    }
    void Add(T value) {                                 // drops nothing
        if (count_ == Capacity()) SetCapacity(Capacity() > 3 ? Capacity() * 2 : 4);
        PushBack(std::move(value));
    }
    void Clear() {
        // Lets go of what the values hold; it must run before count_ is zeroed, as the loop ends
        // there.
        for (T& value : *this) value = T();
        count_ = 0;
    }

    template <class Ring, class Value>
    struct Place {
        Ring* ring;
        int index;
        Value& operator*() const { return (*ring)[index]; }
        Place& operator++() { return ++index, *this; }
        bool operator==(const Place& other) const { return index == other.index; }
    };
    auto begin() { return Place<RingBuffer, T>{this, 0}; }
    auto end() { return Place<RingBuffer, T>{this, count_}; }
    auto begin() const { return Place<const RingBuffer, const T>{this, 0}; }
    auto end() const { return Place<const RingBuffer, const T>{this, count_}; }
    std::size_t size() const { return static_cast<std::size_t>(count_); }

private:
    T& Slot(int index) {
        if (_buffer.empty()) throw std::out_of_range("RingBuffer: no place at all");
        // Twice the capacity keeps the sum from going negative: index -1 in a full ring of 4 with
        // _tail 0 gives 3, whereas adding it once would give -1.
        return _buffer[(index + _tail - count_ + 2 * Capacity()) % Capacity()];
    }
    std::vector<T> _buffer;
    int _tail = 0, count_ = 0;                          // where the next is pushed at the back
};
