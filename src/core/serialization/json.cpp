/*
 * Converts between JSON text and Value. For reading, the library's event parser calls back for
 * each piece of the text, and finished values go through take(), which puts them into the
 * innermost open container or makes them the result. Writing first turns the value into the
 * library's own tree, which is then dumped as text. Invalid text leaves readJson() as a DataError,
 * which tryParseJSON() turns into a report and a default.
 */
#include "core/serialization/json.h"

#include "core/logger/logger.h"
#include "core/reports/error_handler.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <iterator>

namespace quintfell {

namespace {

// Builds the value directly while the library reads the text.
class Builder : public nlohmann::json::json_sax_t {
public:
    Value result;

    bool null() override { return take(nullptr); }
    bool boolean(bool value) override { return take(value); }
    bool number_integer(std::int64_t value) override { return take(value); }
    bool number_unsigned(std::uint64_t value) override { return take(value); }
    bool number_float(double value, const std::string&) override { return take(value); }
    bool string(std::string& value) override { return take(std::move(value)); }
    bool binary(nlohmann::json::binary_t&) override { return false; }
    bool start_object(std::size_t) override { return open(true); }
    bool start_array(std::size_t) override { return open(false); }

    // Adds the entry with a null value for now. The take() of the value that follows fills it in.
    bool key(std::string& value) override {
        m_entries.emplace_back(std::move(value), Value());
        return true;
    }

    bool end_object() override {
        std::vector<ValueMap::Entry> entries(std::make_move_iterator(firstEntry()),
                                             std::make_move_iterator(m_entries.end()));
        // The entries are still in the order of the text. ValueMap sorts them and settles
        // duplicates, so {"a":1,"a":2} gives a map in which "a" is 2.
        return close(ValueMap(std::move(entries)));
    }

    bool end_array() override {
        Value::List list;
        list.reserve(static_cast<std::size_t>(m_entries.end() - firstEntry()));
        for (auto entry = firstEntry(); entry != m_entries.end(); ++entry)
            list.push_back(std::move(entry->second));
        return close(std::move(list));
    }

    // Writes its own message, because the library's message quotes the text, which may hold secrets.
    bool parse_error(std::size_t position, const std::string&, const nlohmann::detail::exception&) override {
        // Because this throws instead of returning false, readJson() needn't look at the result of
        // sax_parse().
        throw DataError(concat("no JSON at byte ", position));
    }

private:
    struct Container {
        bool isMap;
        // The index of the container's first entry in m_entries. Unlike an iterator, it stays
        // valid when the vector grows.
        std::size_t begin;
    };

    std::vector<ValueMap::Entry>::iterator firstEntry() {
        return m_entries.begin() + static_cast<std::ptrdiff_t>(m_open.back().begin);
    }

    bool open(bool isMap) {
        // Code that walks the finished value, such as toJson(), recurses once per level, so the
        // depth is limited here. 128 containers may be open at once, and the next one throws.
        if (m_open.size() == DEEPEST_NESTING)
            throw DataError("JSON nested too deeply");
        m_open.push_back({isMap, m_entries.size()});
        return true;
    }

    // Cuts off the container's own entries before the value goes to the parent. For {"a":[1,2]},
    // m_entries holds "a", 1 and 2 when the list ends. It shrinks back to "a", and take() then
    // stores the list there. The container must be popped before take(), or the value would land
    // in itself.
    bool close(Value value) {
        m_entries.resize(m_open.back().begin);
        m_open.pop_back();
        return take(std::move(value));
    }

    // In a map, key() has just added the last entry. In a list, the entry gets an empty key that
    // end_array() drops.
    bool take(Value value) {
        if (m_open.empty())
            result = std::move(value);
        else if (m_open.back().isMap)
            m_entries.back().second = std::move(value);
        else
            m_entries.emplace_back(std::string(), std::move(value));
        return true;
    }

    std::vector<Container> m_open;
    std::vector<ValueMap::Entry> m_entries; // the entries of all open containers, so that each gets its final size
};

// Declared early, because toJsonArray() calls it for the elements of a list and is itself called
// by it.
nlohmann::json toJson(const Value& value);

// A Value holds numbers as doubles, which the library would write as 3.0. Whole numbers below 1e15
// become integers, so 3.0 is written as 3, while 2.5 stays as it is. The limit also keeps the cast
// within range. NaN and infinity fail the test, and the library writes them as null.
nlohmann::json toJson(double number) {
    const bool isWhole = std::abs(number) < 1e15 && number == std::trunc(number);
    return isWhole ? nlohmann::json(static_cast<std::int64_t>(number)) : nlohmann::json(number);
}

nlohmann::json toJsonArray(const auto& elements) {
    auto array = nlohmann::json::array();
    for (const auto& element : elements)
        array.push_back(toJson(element));
    return array;
}

nlohmann::json toJson(const Value& value) {
    if (value.isBool())
        return value.boolean();
    if (value.isText())
        return value.text();
    if (value.isNumber())
        return toJson(value.number());
    if (value.isNumbers())
        return toJsonArray(value.numbers());
    if (value.isList())
        return toJsonArray(value.list());
    if (!value.isMap())
        return nullptr;
    auto object = nlohmann::json::object();
    for (const auto& [key, element] : value.map())
        object[key] = toJson(element);
    return object;
}

} // namespace

Value readJson(std::string_view text) {
    // The library would take a zero byte for the end of the text.
    if (const std::size_t zero = text.find('\0'); zero != std::string_view::npos)
        throw DataError(concat("no JSON at byte ", zero + 1));
    Builder builder;
    nlohmann::json::sax_parse(text, &builder);
    return std::move(builder.result);
}

Value tryParseJSON(std::string_view text, Value otherwise) {
    if (text.empty()) {
        Logger::warning("Empty string for JSON parse");
        return otherwise;
    }
    try {
        return readJson(text);
    } catch (const DataError& fault) {
        ErrorHandler::nonFatalError({.message = fault.what()}, concat("Data for parsing: ", text.size(), " bytes"),
                                    true);
        return otherwise;
    }
}

// The library breaks lines even for an indent of 0, so 0 and less become -1, its setting for a
// single line.
std::string writeJson(const Value& value, int indent) {
    // Invalid UTF-8 is written with replacement characters instead of throwing.
    return toJson(value).dump(indent > 0 ? indent : -1, ' ', false, nlohmann::json::error_handler_t::replace);
}

} // namespace quintfell
