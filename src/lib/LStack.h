// A stack that can be looked into, from the bottom. It keeps its room when it is emptied.
#pragma once
#include <stdexcept>
#include <utility>
#include <vector>

template <class T>
class LStack {
public:
    explicit LStack(int capacity = 8) : _buffer(static_cast<std::size_t>(capacity)) {}
    int Count() const { return _tail; }
    int Capacity() const { return static_cast<int>(_buffer.size()); }
    void SetCapacity(int capacity) {                    // only to what leaves a place free
        if (_tail < capacity) _buffer.resize(static_cast<std::size_t>(capacity));
    }
    void Push(T value) {
        if (_tail == Capacity()) SetCapacity(_tail > 0 ? _tail * 2 : 8);
        _buffer[_tail++] = std::move(value);
    }
    bool Pop() {                                        // whether there was one
        if (_tail == 0) return false;
        _buffer[--_tail] = T();
        return true;
    }
    T& Top() { return (*this)[_tail - 1]; }
    void Clear() { _tail = 0; }
    T& operator[](int index) {
        if (index < 0 || index >= _tail) throw std::out_of_range("LStack: index");
        return _buffer[index];
    }

private:
    std::vector<T> _buffer;
    int _tail = 0;
};
