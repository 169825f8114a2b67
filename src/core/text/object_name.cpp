/*
 * Makes short names for classes and objects from the demangled type name and the pointer's value.
 */
#include "core/text/object_name.h"

#include <cxxabi.h>

#include <array>
#include <charconv>
#include <cstdint>
#include <cstdlib>
#include <memory>

namespace quintfell {

std::string shortClassName(const std::type_info& type) {
    // The demangler allocates with malloc, hence std::free. If it fails it returns null, and the
    // raw name is used.
    const std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                       std::free);
    const std::string name = plain ? plain.get() : type.name();
    // Without a colon, npos + 1 wraps to 0 and keeps the whole name.
    return name.substr(name.rfind(':') + 1);
}

std::string getMemoryHash(const void* object) {
    if (!object)
        return {};
    // Two hexadecimal digits for each byte of a pointer always suffice.
    std::array<char, 2 * sizeof(object)> digits;
    const auto address = reinterpret_cast<std::uintptr_t>(object);
    char* end = std::to_chars(digits.begin(), digits.end(), address, 16).ptr;
    return "@" + std::string(digits.begin(), end);
}

} // namespace quintfell
