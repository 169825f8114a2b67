#pragma once

#include "core/lifetime/ref.h"

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace quintfell {

class ValueMap;

template <class T>
concept AnyNumber = !std::same_as<T, bool> && (std::integral<T> || std::floating_point<T>);

// Any piece of data: the result of reading JSON, YAML or AMF3, a node of a description, an entry of a context, a stored
// setting. Values are immutable and shared, so copies are cheap. A getter returns an empty result if the value is of
// another kind.
class Value {
public:
    using List = std::vector<Value>;
    using Bytes = std::vector<std::uint8_t>;
    using Numbers = std::vector<double>;

    Value() = default;
    Value(std::nullptr_t) {}
    Value(std::same_as<bool> auto boolean) : m_data(boolean) {}
    Value(AnyNumber auto number) : m_data(static_cast<double>(number)) {}
    Value(std::string text);
    Value(std::string_view text);
    Value(const char* text);
    Value(List list);
    Value(Bytes bytes);

    // Makes a packed list of numbers, which takes much less memory than a list of values. For animations and vertices.
    Value(Numbers numbers);

    Value(ValueMap map);

    // Defined in the source file. Inline, every source file would compile the copying of all nine kinds.
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();

    // Refers to an object of the running program, for use in the context of an archive. Doesn't own the object.
    static Value live(Referable& object);

    bool isNone() const { return std::holds_alternative<std::monostate>(m_data); }
    bool isBool() const { return std::holds_alternative<bool>(m_data); }
    bool isNumber() const { return std::holds_alternative<double>(m_data); }
    bool isText() const { return holds<std::string>(); }
    bool isBytes() const { return holds<Bytes>(); }
    bool isList() const { return holds<List>(); }
    bool isNumbers() const { return holds<Numbers>(); }
    bool isMap() const { return holds<ValueMap>(); }

    bool boolean() const { return isBool() && std::get<bool>(m_data); }
    double number() const { return isNumber() ? std::get<double>(m_data) : 0; }
    const std::string& text() const { return get<std::string>(); }
    const Bytes& bytes() const { return get<Bytes>(); }
    const ValueMap& map() const { return get<ValueMap>(); }

    const List& list() const { return get<List>(); }

    // Returns the numbers of a packed list, or of a list that holds only numbers.
    Numbers numbers() const;

    // Returns the live object, or null if it isn't a T or was destroyed.
    template <class T>
    T* live() const {
        const auto* object = std::get_if<std::shared_ptr<const Ref<Referable>>>(&m_data);
        return object ? dynamic_cast<T*>((*object)->get()) : nullptr;
    }

    // Returns the value under a key of a map, or a null value.
    const Value& operator[](std::string_view key) const;

    // Returns the value at the end of a path of keys, such as "size.width", or a null value.
    const Value& at(std::string_view path) const;

    // Returns a text unchanged, a number in its shortest decimal form, "null" for a null value, and the elements of a
    // list joined by commas.
    std::string toText() const;

    friend bool operator==(const Value& left, const Value& right);

private:
    template <class T>
    bool holds() const {
        return std::holds_alternative<std::shared_ptr<const T>>(m_data);
    }

    template <class T>
    const T& get() const {
        static const T none{};
        const auto* data = std::get_if<std::shared_ptr<const T>>(&m_data);
        return data ? **data : none;
    }

    std::variant<std::monostate, bool, double, std::shared_ptr<const std::string>, std::shared_ptr<const List>,
                 std::shared_ptr<const Numbers>, std::shared_ptr<const Bytes>, std::shared_ptr<const ValueMap>,
                 std::shared_ptr<const Ref<Referable>>>
        m_data;
};

// Returns every element as a text.
std::vector<std::string> textsOf(const Value::List& values);

// The entries of a map, sorted by key.
class ValueMap {
public:
    using Entry = std::pair<std::string, Value>;

    ValueMap() = default;
    ValueMap(std::initializer_list<Entry> entries) : ValueMap(std::vector<Entry>(entries)) {}

    // If several entries have the same key, the last one counts.
    explicit ValueMap(std::vector<Entry> entries);

    const Value* find(std::string_view key) const;
    bool contains(std::string_view key) const { return find(key) != nullptr; }
    void set(std::string_view key, Value value);
    void remove(std::string_view key);

    std::size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

    friend bool operator==(const ValueMap&, const ValueMap&) = default;

private:
    std::vector<Entry> m_entries;
};

} // namespace quintfell
