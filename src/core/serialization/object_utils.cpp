/*
 * Looks up and merges data through the getters of Value, which give an empty result for a value of
 * the wrong kind, so the functions here needn't check kinds.
 */
#include "core/serialization/object_utils.h"

namespace quintfell::ObjectUtils {

Value getOrElse(const Value& object, std::string_view name, Value otherwise) {
    if (const Value& value = object[name]; !value.isNone())
        return value;
    return otherwise;
}

Value getByPathOrElse(const Value& object, std::string_view path, Value otherwise) {
    if (const Value& value = object.at(path); !value.isNone())
        return value;
    return otherwise;
}

void merge(ValueMap& target, const ValueMap& source) {
    for (const auto& [name, value] : source)
        target.set(name, value);
}

Value safeConcat(const Value& first, const Value& second) {
    // Only two nulls give null. Other values that aren't maps count as empty maps.
    if (first.isNone() && second.isNone())
        return {};
    ValueMap both = first.map();
    merge(both, second.map());
    return both;
}

} // namespace quintfell::ObjectUtils
