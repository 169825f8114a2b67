/*
 * Keeps one map for the whole program from type names to functions that create objects. A name
 * must be added before create() is asked for it, and the creator then builds the object from the
 * archive.
 */
#include "core/serialization/type_factory.h"

#include "core/reports/error_handler.h"
#include "core/text/concat.h"

namespace quintfell {

TypeFactory& TypeFactory::instance() {
    static TypeFactory factory;
    return factory;
}

void TypeFactory::add(std::string_view name, TypeCreator creator) {
    // If the error handler returns, the later creator replaces the earlier one.
    if (m_creators.contains(name))
        ErrorHandler::fatalError(concat("Duplicate name in factory: ", name));
    m_creators.insert_or_assign(std::string(name), std::move(creator));
}

std::unique_ptr<Creatable> TypeFactory::create(std::string_view name, const Archive& archive) const {
    if (name.empty()) {
        ErrorHandler::fatalError("Empty type name in TypeFactory.");
        return nullptr;
    }
    const auto creator = m_creators.find(name);
    if (creator == m_creators.end()) {
        ErrorHandler::fatalError(concat("Undefine class name in TypeFactory: ", name));
        return nullptr;
    }
    return creator->second(archive);
}

std::vector<std::string> TypeFactory::debug_names() const {
    std::vector<std::string> names;
    for (const auto& [name, creator] : m_creators)
        names.push_back(name);
    return names;
}

} // namespace quintfell
