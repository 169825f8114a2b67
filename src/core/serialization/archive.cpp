/*
 * Looks up values in a node of a description and turns them into the wanted type. The getters find
 * their entry through stored(), which treats a map and a list alike, and fall back to a default if
 * there is none. Texts may stand for entries of the context: resolved() replaces them for
 * booleans, lists and numbers, substituted() for strings. Child nodes are made by getArchive(),
 * which passes the context on.
 */
#include "core/serialization/archive.h"

#include "core/math/numbers.h"
#include "core/serialization/object_utils.h"

#include <charconv>
#include <cmath>

namespace quintfell {

const Archive Archive::EMPTY;

// Takes over only the context of the other archive, not its data.
Archive::Archive(Value data, const Archive& context) : m_context(context.m_context) {
    if (data.isMap() || data.isList())
        m_data = std::move(data);
}

Archive Archive::with(std::string_view key, Value value) const {
    // The extension is made on a copy, so this archive and the nodes already read from it keep
    // their old context.
    ValueMap context = m_context.map();
    context.set(key, std::move(value));
    Archive extended = *this;
    extended.m_context = std::move(context);
    return extended;
}

Archive Archive::with(const ValueMap& entries) const {
    ValueMap context = m_context.map();
    ObjectUtils::merge(context, entries);
    Archive extended = *this;
    extended.m_context = std::move(context);
    return extended;
}

const Value& Archive::getContextValue(std::string_view key) const {
    return m_context[key];
}

Archive Archive::getArchive(const Value& value) const {
    return Archive(value, *this);
}

std::vector<std::string> Archive::enumerateKeys() const {
    ValueMap keys = m_context.map();
    ObjectUtils::merge(keys, m_data.map());
    // The positions of a list count as keys, so three elements add "0", "1" and "2". Only the
    // names matter here, hence the null values.
    for (std::size_t i = 0; i < m_data.list().size(); ++i)
        keys.set(std::to_string(i), nullptr);
    std::vector<std::string> names;
    for (const auto& [key, value] : keys)
        names.push_back(key);
    return names;
}

const Value* Archive::stored(std::string_view key) const {
    if (!m_data.isList())
        return m_data.map().find(key);
    std::size_t index = 0;
    const auto [end, error] = std::from_chars(key.data(), key.data() + key.size(), index);
    // The whole key must be a number within the list: "2" finds the third element, but "2x", "-1"
    // and an empty key find nothing.
    const bool isPosition = error == std::errc() && end == key.data() + key.size() && index < m_data.list().size();
    return isPosition ? &m_data.list()[index] : nullptr;
}

// Returns the context's entry if the value is a text with the name of one, or else the value itself.
static const Value& resolved(const Value& value, const Value& context) {
    // Looks up one step only: if the substitute is itself a text that names an entry, it isn't
    // replaced again.
    const Value* substitute = value.isText() ? context.map().find(value.text()) : nullptr;
    return substitute ? *substitute : value;
}

bool Archive::getBool(std::string_view key, bool otherwise) const {
    const Value* value = stored(key);
    if (!value)
        return otherwise;
    const Value& answer = resolved(*value, m_context);
    return answer.isBool() ? answer.boolean() : otherwise;
}

const Value::List& Archive::getArray(std::string_view key, const Value::List& otherwise) const& {
    const Value* value = stored(key);
    if (!value)
        return otherwise;
    // The result refers into m_data or, for a replaced text, into m_context. Both belong to this
    // archive.
    const Value& answer = resolved(*value, m_context);
    return answer.isList() ? answer.list() : otherwise;
}

double Archive::getNumber(std::string_view key, double otherwise) const {
    const Value* value = stored(key);
    if (!value)
        return otherwise;
    const double number = resolved(*value, m_context).number();
    // A stored NaN counts as missing and gives the default, while a value of another kind without
    // a number gives 0.
    if (std::isnan(number))
        return value->isNumber() ? otherwise : 0;
    return number;
}

int Archive::getInteger(std::string_view key, int otherwise) const {
    return toInt32(getNumber(key, otherwise));
}

std::string Archive::getString(std::string_view key, std::string_view otherwise) const {
    const Value* value = stored(key);
    // Only a stored value is substituted. The default is returned as it stands.
    return value ? substituted(value->toText()) : std::string(otherwise);
}

std::string Archive::getIdentifier(std::string_view key, std::string_view otherwise) const {
    const Value* value = stored(key);
    return value ? value->toText() : std::string(otherwise);
}

std::string Archive::substituted(const std::string& text) const {
    if (m_context.isNone())
        return text;
    if (const Value* whole = m_context.map().find(text))
        return whole->toText();
    // The key of the context includes the caret: with "^n" as 7, "row^n" is cut at 3 and becomes
    // "row7". A caret at 0 needs no second search, because the whole text was looked up above.
    const std::size_t caret = text.find('^');
    if (caret == std::string::npos || caret == 0)
        return text;
    const Value* ending = m_context.map().find(std::string_view(text).substr(caret));
    return ending ? text.substr(0, caret) + ending->toText() : text;
}

Archive Archive::getDesc(std::string_view key) const {
    static const Value none;
    // A text isn't resolved here, unlike in getArray(), so one that names a map in the context
    // gives an empty node.
    const Value* value = stored(key);
    return getArchive(value ? *value : none);
}

std::vector<Archive> Archive::getDescs(std::string_view key) const {
    std::vector<Archive> nodes;
    for (const Value& element : getArray(key))
        nodes.push_back(getArchive(element));
    return nodes;
}

Point Archive::getPoint(std::string_view key) const {
    const Archive point = getDesc(key);
    return {point.getNumber("x"), point.getNumber("y")};
}

Rectangle Archive::getRectangle(std::string_view key) const {
    const Archive rectangle = getDesc(key);
    return {rectangle.getNumber("x"), rectangle.getNumber("y"), rectangle.getNumber("width"),
            rectangle.getNumber("height")};
}

Transform Archive::getTransform(std::string_view key) const {
    const Archive placement = getDesc(key);
    // The common scale is the default for both axes: a scale of 2 with a scaleX of 3 gives 3 and
    // 2.
    const double scale = placement.getNumber("scale", 1);
    return Transform::compose(placement.getNumber("x"), placement.getNumber("y"), placement.getNumber("rotation"),
                              placement.getNumber("scaleX", scale), placement.getNumber("scaleY", scale),
                              placement.getNumber("alpha", 1));
}

std::unique_ptr<Creatable> Archive::createAny() const {
    // Read with getString(), so the context can supply the type.
    const std::string type = getString("type");
    return type.empty() ? nullptr : TypeFactory::instance().create(type, *this);
}

} // namespace quintfell
