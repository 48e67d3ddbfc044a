// Counts what is allocated. Included by one source file of a program.
#pragma once
#include <cstddef>
#include <cstdlib>
#include <new>

namespace Allocations {
inline std::size_t count = 0;
}

#if !__has_feature(address_sanitizer)  // it has its own
void* operator new(std::size_t size) {
    ++Allocations::count;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
#endif
