#include "core/serialization/amf3.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <deque>
#include <unordered_map>
#include <utility>

namespace quintfell {

namespace {

enum Marker : std::uint8_t {
    UNDEFINED = 0x00,
    NONE = 0x01,
    FALSE = 0x02,
    TRUE = 0x03,
    INTEGER = 0x04,
    DOUBLE = 0x05,
    TEXT = 0x06,
    XML_DOCUMENT = 0x07,
    DATE = 0x08,
    ARRAY = 0x09,
    OBJECT = 0x0A,
    XML = 0x0B,
    BYTES = 0x0C,
    INT_VECTOR = 0x0D,
    UINT_VECTOR = 0x0E,
    DOUBLE_VECTOR = 0x0F,
    OBJECT_VECTOR = 0x10,
};

constexpr std::uint8_t EMPTY_TEXT = 0x01;       // also marks the end of the named entries of an array or an object
constexpr std::size_t MOST_NAMES = 100'000'000; // the bytes of all names; a short reference can repeat a long name
constexpr std::size_t MOST_VALUES = 2'000'000;  // a value of one byte in the data takes many times that in memory
constexpr std::int32_t SMALLEST_INTEGER = -(1 << 28);
constexpr std::int32_t LARGEST_INTEGER = (1 << 28) - 1;

// Reads one value. The tables for references belong to this value alone.
class Amf3Reader {
public:
    explicit Amf3Reader(ByteReader& reader) : m_in(reader) {}

    Value read() {
        reachDepth(++m_depth);
        countValues(1);
        Value value = readMarked(m_in.u8());
        --m_depth;
        return value;
    }

private:
    struct Traits {
        std::vector<std::string_view> members;
        bool isDynamic = false;
    };

    // A text from the data. Its Value is made when it is first needed, because many texts are only names of entries.
    struct Text {
        std::string_view letters;
        Value value;

        const Value& shared() {
            if (value.isNone())
                value = letters;
            return value;
        }
    };

    // A value that later data may refer to. A reference takes only two bytes, but it costs as much as the whole value
    // when the result is walked. So each reference counts with the full size.
    struct Shared {
        Value value;
        std::size_t valuesInside = 0;
        int depthInside = 0;
    };

    // The low bit of a header is set for a new value and clear for a reference to an earlier one.
    struct Header {
        bool isNew;
        std::uint32_t number;
    };

    void reachDepth(int depth) {
        if (depth > DEEPEST_NESTING)
            m_in.fail("nested too deeply");
        m_deepest = std::max(m_deepest, depth);
    }

    void countValues(std::size_t more) {
        m_values += more;
        if (m_values > MOST_VALUES)
            m_in.fail("too many values");
    }

    std::uint32_t readU29() {
        std::uint32_t number = 0;
        for (int i = 0; i < 3; ++i) {
            const std::uint8_t byte = m_in.u8();
            number = number << 7 | (byte & 0x7F);
            if (byte < 0x80)
                return number;
        }
        return number << 8 | m_in.u8();
    }

    Header readHeader() {
        const std::uint32_t number = readU29();
        return {(number & 1) != 0, number >> 1};
    }

    auto& referred(auto& table, std::uint32_t index) const {
        if (index >= table.size())
            m_in.fail("reference to nothing");
        return table[index];
    }

    Value readMarked(std::uint8_t marker) {
        switch (marker) {
        case UNDEFINED:
        case NONE:
            return {};
        case FALSE:
            return false;
        case TRUE:
            return true;
        case INTEGER:
            return static_cast<std::int32_t>(readU29() << 3) >> 3;
        case DOUBLE:
            return m_in.real();
        case TEXT:
            return readText().shared();
        default:
            return readShared(marker);
        }
    }

    // Texts have a reference table of their own, which never contains the empty text.
    Text& readText() {
        const Header header = readHeader();
        if (!header.isNew)
            return referred(m_texts, header.number);
        if (header.number == 0)
            return m_emptyText;
        return m_texts.emplace_back(Text{m_in.letters(header.number), {}});
    }

    std::string_view readName() { return readText().letters; }

    Value readShared(std::uint8_t marker) {
        if (marker > OBJECT_VECTOR)
            m_in.fail("unknown marker " + std::to_string(marker));
        const Header header = readHeader();
        if (!header.isNew) {
            const Shared& shared = referred(m_objects, header.number);
            reachDepth(m_depth + shared.depthInside);
            countValues(shared.valuesInside);
            return shared.value;
        }

        // An object gets its place in the table before its entries do. A reference to itself gives null.
        const std::size_t place = m_objects.size();
        m_objects.emplace_back();
        const std::size_t valuesBefore = m_values;
        const int deepestBefore = std::exchange(m_deepest, m_depth);
        Value value = readNew(marker, header.number);
        m_objects[place] = {value, m_values - valuesBefore, m_deepest - m_depth};
        reachDepth(deepestBefore);
        return value;
    }

    Value readNew(std::uint8_t marker, std::uint32_t number) {
        switch (marker) {
        case XML_DOCUMENT:
        case XML:
            return m_in.text(number);
        case DATE:
            return m_in.real();
        case ARRAY:
            return readArray(number);
        case OBJECT:
            return readObject(number);
        case BYTES: {
            const auto data = m_in.bytes(number);
            return Value::Bytes(data.begin(), data.end());
        }
        case INT_VECTOR:
            return readNumbers(number, 4, [this] { return static_cast<double>(m_in.i32()); });
        case UINT_VECTOR:
            return readNumbers(number, 4, [this] { return static_cast<double>(m_in.u32()); });
        case DOUBLE_VECTOR:
            return readNumbers(number, 8, [this] { return m_in.real(); });
        default:
            m_in.u8(); // a flag that says whether the length is fixed
            readText();
            return readElements(number);
        }
    }

    Value readNumbers(std::uint32_t count, std::size_t bytesEach, auto readOne) {
        m_in.u8(); // whether the length is fixed
        Value::Numbers numbers(m_in.count(count, bytesEach));
        for (double& number : numbers)
            number = readOne();
        return numbers;
    }

    // The count may be wrong on purpose: each list within a list could claim all remaining bytes. So memory is reserved
    // for at most 100 elements in advance.
    Value::List readElements(std::uint32_t count) {
        Value::List elements;
        elements.reserve(std::min<std::size_t>(m_in.count(count, 1), 100));
        for (std::uint32_t i = 0; i < count; ++i)
            elements.push_back(read());
        return elements;
    }

    void readEntry(std::string_view name) {
        m_nameBytes += name.size();
        if (m_nameBytes > MOST_NAMES)
            m_in.fail("too many names");
        Value value = read();
        m_entries.emplace_back(name, std::move(value));
    }

    void readNamedEntries() {
        for (std::string_view name = readName(); !name.empty(); name = readName())
            readEntry(name);
    }

    std::vector<ValueMap::Entry> takeEntries(std::size_t begin) {
        const auto first = m_entries.begin() + static_cast<std::ptrdiff_t>(begin);
        std::vector<ValueMap::Entry> entries(std::make_move_iterator(first), std::make_move_iterator(m_entries.end()));
        m_entries.erase(first, m_entries.end());
        return entries;
    }

    // An array with named entries becomes a map. The keys of its other elements are their positions.
    Value readArray(std::uint32_t count) {
        const std::size_t begin = m_entries.size();
        readNamedEntries();
        std::vector<ValueMap::Entry> named = takeEntries(begin);
        Value::List elements = readElements(count);
        if (named.empty())
            return elements;
        for (std::size_t i = 0; i < elements.size(); ++i)
            named.emplace_back(std::to_string(i), std::move(elements[i]));
        return ValueMap(std::move(named));
    }

    Value readObject(std::uint32_t number) {
        const Traits& traits = readTraits(number);
        const std::size_t begin = m_entries.size();
        for (const std::string_view member : traits.members)
            readEntry(member);
        if (traits.isDynamic)
            readNamedEntries();
        return ValueMap(takeEntries(begin));
    }

    const Traits& readTraits(std::uint32_t number) {
        if ((number & 1) == 0)
            return referred(m_traits, number >> 1);
        if ((number & 2) != 0)
            m_in.fail("object with a format of its own");
        Traits traits;
        traits.isDynamic = (number & 4) != 0;
        readText(); // the name of the object's class
        countValues(number >> 3);
        traits.members.resize(m_in.count(number >> 3, 1));
        for (std::string_view& member : traits.members)
            member = readName();
        return m_traits.emplace_back(std::move(traits));
    }

    ByteReader& m_in;
    std::vector<Text> m_texts;
    Text m_emptyText;
    std::vector<Shared> m_objects;
    std::deque<Traits> m_traits; // a deque, because its elements must not move while more are added
    std::size_t m_nameBytes = 0;
    std::size_t m_values = 0;
    int m_depth = 0;
    int m_deepest = 0; // the deepest level that was reached within the current list or map

    // The entries of all unfinished objects. So each map is made with its final size.
    std::vector<ValueMap::Entry> m_entries;
};

// Writes a repeated text, such as the name of an entry, in full only once and then as a reference, which is smaller.
// Other values are always written in full.
class Amf3Writer {
public:
    explicit Amf3Writer(Value::Bytes& data) : m_out(data) {}

    void write(const Value& value) {
        if (value.isBool())
            marker(value.boolean() ? TRUE : FALSE);
        else if (value.isNumber())
            writeNumber(value.number());
        else if (value.isText())
            marker(TEXT).writeText(value.text());
        else if (value.isList())
            writeList(value.list());
        else if (value.isNumbers())
            writeNumbers(value.numbers());
        else if (value.isBytes())
            marker(BYTES).writeLength(value.bytes().size()).append(value.bytes());
        else if (value.isMap())
            writeMap(value.map());
        else
            marker(NONE);
    }

    void writeIntegers(std::span<const std::int32_t> integers) {
        marker(INT_VECTOR).writeLength(integers.size());
        m_out.push_back(0); // the length may change
        for (const std::int32_t integer : integers)
            for (int shift = 24; shift >= 0; shift -= 8)
                m_out.push_back(static_cast<std::uint8_t>(integer >> shift));
    }

private:
    Amf3Writer& marker(Marker marker) {
        m_out.push_back(marker);
        return *this;
    }

    void append(const auto& bytes) { m_out.insert(m_out.end(), bytes.begin(), bytes.end()); }

    void writeU29(std::uint32_t number) {
        const auto byte = [this](std::uint32_t bits) { m_out.push_back(static_cast<std::uint8_t>(bits)); };
        if (number >= 1u << 21) {
            byte(number >> 22 | 0x80);
            byte(number >> 15 | 0x80);
            byte(number >> 8 | 0x80);
            byte(number);
            return;
        }
        if (number >= 1u << 14)
            byte(number >> 14 | 0x80);
        if (number >= 1u << 7)
            byte(number >> 7 | 0x80);
        byte(number & 0x7F);
    }

    Amf3Writer& writeLength(std::size_t length) {
        if (length >= 1u << 28)
            throw DataError("too long for AMF3: " + std::to_string(length));
        writeU29(static_cast<std::uint32_t>(length) << 1 | 1);
        return *this;
    }

    void writeText(const std::string& text) {
        if (text.empty())
            return m_out.push_back(EMPTY_TEXT);
        const auto [known, isNew] = m_texts.try_emplace(text, static_cast<std::uint32_t>(m_texts.size()));
        if (isNew)
            writeLength(text.size()).append(text);
        else
            writeU29(known->second << 1);
    }

    void writeReal(double number) {
        const auto bits = std::bit_cast<std::uint64_t>(number);
        for (int shift = 56; shift >= 0; shift -= 8)
            m_out.push_back(static_cast<std::uint8_t>(bits >> shift));
    }

    void writeNumber(double number) {
        const bool isInteger = number >= SMALLEST_INTEGER && number <= LARGEST_INTEGER &&
                               number == std::trunc(number) && !(number == 0 && std::signbit(number));
        if (isInteger)
            marker(INTEGER).writeU29(static_cast<std::uint32_t>(static_cast<std::int32_t>(number)) & 0x1FFFFFFF);
        else
            marker(DOUBLE).writeReal(number);
    }

    void writeList(const Value::List& list) {
        marker(ARRAY).writeLength(list.size());
        m_out.push_back(EMPTY_TEXT);
        for (const Value& element : list)
            write(element);
    }

    void writeNumbers(const Value::Numbers& numbers) {
        marker(DOUBLE_VECTOR).writeLength(numbers.size());
        m_out.push_back(0); // the length may change
        for (const double number : numbers)
            writeReal(number);
    }

    void writeMap(const ValueMap& map) {
        marker(OBJECT);
        m_out.insert(m_out.end(), {0x0B, EMPTY_TEXT}); // any entries, no class name
        for (const auto& [key, value] : map) {
            if (key.empty())
                throw DataError("AMF3 has no form for an entry with an empty name");
            writeText(key);
            write(value);
        }
        m_out.push_back(EMPTY_TEXT);
    }

    Value::Bytes& m_out;
    std::unordered_map<std::string_view, std::uint32_t> m_texts; // each with its place in the reader's table
};

} // namespace

Value readAmf3(ByteReader& reader) {
    return Amf3Reader(reader).read();
}

Value readAmf3(std::span<const std::uint8_t> data) {
    ByteReader reader(data);
    return readAmf3(reader);
}

void writeAmf3(const Value& value, Value::Bytes& data) {
    Amf3Writer(data).write(value);
}

void writeAmf3Integers(std::span<const std::int32_t> integers, Value::Bytes& data) {
    Amf3Writer(data).writeIntegers(integers);
}

Value::Bytes writeAmf3(const Value& value) {
    Value::Bytes data;
    writeAmf3(value, data);
    return data;
}

} // namespace quintfell
