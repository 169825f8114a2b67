#pragma once

#include <string>
#include <typeinfo>

namespace quintfell {

// Names of classes and objects for logs and reports.

// Returns the name of a class without its namespaces. Not for templates.
std::string shortClassName(const std::type_info& type);

template <class T>
std::string shortClassName(const T& object) {
    return shortClassName(typeid(object));
}

// Returns "@" and the object's address, which tells it from others of its class. Empty for null.
std::string getMemoryHash(const void* object);

} // namespace quintfell
