#pragma once

#include <string>
#include <typeinfo>

namespace quintfell {

// What things are called in logs and reports.

// The name of a class without its namespaces.
std::string shortClassName(const std::type_info& type);

template <class T>
std::string shortClassName(const T& object) {
    return shortClassName(typeid(object));
}

// Which one of its class it is: "@" and its address. Empty for none.
std::string getMemoryHash(const void* object);

} // namespace quintfell
