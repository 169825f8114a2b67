#pragma once

#include <cstddef>

// Part of the address checker that every test is built with.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*malloc)(const volatile void*, std::size_t),
                                                         void (*free)(const volatile void*));

namespace quintfell {

// Returns how often the function allocates memory on this thread. Code that runs in every frame should do so only in
// its first runs.
template <class Function>
std::size_t countAllocations(const Function& function) {
    static thread_local std::size_t count = 0;
    static const int installed = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, std::size_t) { ++count; }, [](const volatile void*) {});
    const std::size_t before = count;
    function();
    return installed ? count - before : ~std::size_t(0);
}

} // namespace quintfell
