/*
 * Implements the shared value and its map. Null, booleans and numbers sit in the variant itself,
 * while larger kinds sit behind shared pointers to constant data. ValueMap keeps its entries
 * sorted and its keys unique from the constructor on, and both the binary search and the
 * comparison of maps rely on that.
 */
#include "core/serialization/value.h"

#include "core/text/concat.h"

#include <algorithm>
#include <utility>

namespace quintfell {

Value::Value(std::string text) : m_data(std::make_shared<const std::string>(std::move(text))) {}
Value::Value(std::string_view text) : Value(std::string(text)) {}
Value::Value(const char* text) : Value(std::string(text)) {}
Value::Value(List list) : m_data(std::make_shared<const List>(std::move(list))) {}
Value::Value(Bytes bytes) : m_data(std::make_shared<const Bytes>(std::move(bytes))) {}
Value::Value(Numbers numbers) : m_data(std::make_shared<const Numbers>(std::move(numbers))) {}
Value::Value(ValueMap map) : m_data(std::make_shared<const ValueMap>(std::move(map))) {}

Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

Value Value::live(Referable& object) {
    Value value;
    value.m_data = std::make_shared<const Ref<Referable>>(object);
    return value;
}

Value::Numbers Value::numbers() const {
    if (isNumbers())
        return get<Numbers>();
    Numbers numbers;
    // One element of another kind empties the whole result, so a list of 1 and "a" gives no
    // numbers at all.
    for (const Value& element : list()) {
        if (!element.isNumber())
            return {};
        numbers.push_back(element.number());
    }
    return numbers;
}

// A value that isn't a map searches an empty one and finds nothing. The returned reference points
// into the shared data or to the static null value, so it mustn't outlive that data.
const Value& Value::operator[](std::string_view key) const {
    static const Value none;
    const Value* value = map().find(key);
    return value ? *value : none;
}

// Takes one key off the front and recurses on the rest: "size.width" looks up "size", then "width"
// in what that gave. After a missing key, the remaining steps run on the null value and stay null.
// A key that contains a dot can't be reached this way.
const Value& Value::at(std::string_view path) const {
    const std::size_t dot = path.find('.');
    return dot == std::string_view::npos ? (*this)[path] : (*this)[path.substr(0, dot)].at(path.substr(dot + 1));
}

std::string Value::toText() const {
    if (isText())
        return text();
    if (isNumber())
        return numberText(number());
    if (isBool())
        return boolean() ? "true" : "false";
    if (isNone())
        return "null";
    if (isList() || isNumbers()) {
        std::string joined;
        const char* separator = "";
        // The exchange yields the empty separator once and leaves a comma for later elements.
        // Nested lists are flattened, so [1,[2,3]] becomes 1,2,3.
        const auto join = [&](const std::string& element) { joined += std::exchange(separator, ",") + element; };
        for (const Value& element : list())
            join(element.toText());
        // Uses get<Numbers>() because numbers() would also convert a plain list of numbers, whose
        // elements would then be written twice.
        for (const double element : get<Numbers>())
            join(numberText(element));
        return joined;
    }
    return isMap() ? "[map]" : isBytes() ? "[bytes]" : "[object]";
}

template <class T>
static bool same(const T& left, const T& right) {
    return left == right;
}

// Chosen for the kinds behind pointers. Copies that share their data are equal without a look at
// the content, so a list that holds NaN equals its own copy.
template <class T>
static bool same(const std::shared_ptr<T>& left, const std::shared_ptr<T>& right) {
    return left == right || *left == *right;
}

// Values of different kinds are never equal, so a packed list of 1 and 2 differs from a plain list
// of the same numbers.
bool operator==(const Value& left, const Value& right) {
    return std::visit(
        [&]<class Data>(const Data& data) {
            const Data* other = std::get_if<Data>(&right.m_data);
            return other && same(data, *other);
        },
        left.m_data);
}

std::vector<std::string> textsOf(const Value::List& values) {
    std::vector<std::string> texts;
    for (const Value& text : values)
        texts.push_back(text.toText());
    return texts;
}

ValueMap::ValueMap(std::vector<Entry> entries) : m_entries(std::move(entries)) {
    const auto byKey = [](const Entry& left, const Entry& right) { return left.first < right.first; };
    // Equal neighbours count as out of order too, so the early return is taken only if the keys
    // are strictly rising.
    const auto outOfOrder = [&](const Entry& left, const Entry& right) { return !byKey(left, right); };
    if (std::adjacent_find(m_entries.begin(), m_entries.end(), outOfOrder) == m_entries.end())
        return; // the usual case
    std::stable_sort(m_entries.begin(), m_entries.end(), byKey);
    const auto sameKey = [](const Entry& left, const Entry& right) { return left.first == right.first; };
    // Runs from the back, because the stable sort left duplicates in their given order and
    // unique() keeps the first it meets. From a=1, b=2, a=3 the sort makes a=1, a=3, b=2, and a=3
    // and b=2 remain at the end. The leftovers in front are then erased.
    const auto firstKept = std::unique(m_entries.rbegin(), m_entries.rend(), sameKey).base();
    m_entries.erase(m_entries.begin(), firstKept);
}

namespace {

// Finds the first entry whose key isn't less than the wanted one, or the end. Callers must still
// compare the key. For a missing key, this is the place where set() has to insert it to keep the
// order.
auto position(auto& entries, std::string_view key) {
    return std::lower_bound(
        entries.begin(), entries.end(), key,
        [](const ValueMap::Entry& entry, std::string_view wanted) { return entry.first.compare(wanted) < 0; });
}

} // namespace

// Searches a small map from front to back. That is quick, because == compares the lengths first and most keys have
// another length.
const Value* ValueMap::find(std::string_view key) const {
    constexpr std::size_t SMALL = 16;
    if (m_entries.size() <= SMALL) {
        for (const Entry& entry : m_entries)
            if (entry.first == key)
                return &entry.second;
        return nullptr;
    }
    const auto entry = position(m_entries, key);
    return entry != m_entries.end() && entry->first == key ? &entry->second : nullptr;
}

// Inserting may move the entries, so pointers from an earlier find() mustn't be used afterwards.
void ValueMap::set(std::string_view key, Value value) {
    const auto entry = position(m_entries, key);
    if (entry != m_entries.end() && entry->first == key)
        entry->second = std::move(value);
    else
        m_entries.emplace(entry, std::string(key), std::move(value));
}

void ValueMap::remove(std::string_view key) {
    const auto entry = position(m_entries, key);
    if (entry != m_entries.end() && entry->first == key)
        m_entries.erase(entry);
}

} // namespace quintfell
