#include "core/serialization/amf3.h"

#include <bit>
#include <cmath>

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

constexpr std::uint8_t EMPTY_TEXT = 0x01; // also ends the named entries of an array or an object
constexpr int DEEPEST_NESTING = 128;
constexpr std::int32_t SMALLEST_INTEGER = -(1 << 28);
constexpr std::int32_t LARGEST_INTEGER = (1 << 28) - 1;

// One value is read with one set of reference tables.
class Amf3Reader {
public:
    explicit Amf3Reader(ByteReader& reader) : m_in(reader) {}

    Value read() {
        if (++m_depth > DEEPEST_NESTING)
            m_in.fail("nested too deeply");
        Value value = readMarked(m_in.u8());
        --m_depth;
        return value;
    }

private:
    struct Traits {
        std::vector<std::string> members;
        bool isDynamic = false;
    };

    // The low bit of a header tells a new value from a reference to an earlier one.
    struct Header {
        bool isNew;
        std::uint32_t number;
    };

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

    template <class T>
    const T& referred(const std::vector<T>& table, std::uint32_t index) const {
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
            return readText();
        default:
            return readShared(marker);
        }
    }

    // Texts share their own table, which the empty text never enters.
    Value readText() {
        const Header header = readHeader();
        if (!header.isNew)
            return referred(m_texts, header.number);
        Value text = m_in.text(header.number);
        if (header.number > 0)
            m_texts.push_back(text);
        return text;
    }

    Value readShared(std::uint8_t marker) {
        if (marker > OBJECT_VECTOR)
            m_in.fail("unknown marker " + std::to_string(marker));
        const Header header = readHeader();
        if (!header.isNew)
            return referred(m_objects, header.number);

        // An object takes its place in the table before what it holds. One that refers to itself finds none there.
        const std::size_t place = m_objects.size();
        m_objects.emplace_back();
        Value value = readNew(marker, header.number);
        m_objects[place] = value;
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
            m_in.u8(); // whether the length is fixed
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

    Value::List readElements(std::uint32_t count) {
        Value::List elements(m_in.count(count, 1));
        for (Value& element : elements)
            element = read();
        return elements;
    }

    std::vector<ValueMap::Entry> readPairs() {
        std::vector<ValueMap::Entry> pairs;
        for (Value key = readText(); !key.text().empty(); key = readText())
            pairs.emplace_back(key.text(), read());
        return pairs;
    }

    // An array with named entries becomes a map that holds its elements under their positions.
    Value readArray(std::uint32_t count) {
        std::vector<ValueMap::Entry> named = readPairs();
        Value::List elements = readElements(count);
        if (named.empty())
            return elements;
        for (std::size_t i = 0; i < elements.size(); ++i)
            named.emplace_back(std::to_string(i), std::move(elements[i]));
        return ValueMap(std::move(named));
    }

    Value readObject(std::uint32_t number) {
        const Traits traits = readTraits(number);
        std::vector<ValueMap::Entry> entries;
        for (const std::string& member : traits.members)
            entries.emplace_back(member, read());
        if (traits.isDynamic)
            for (auto& pair : readPairs())
                entries.push_back(std::move(pair));
        return ValueMap(std::move(entries));
    }

    Traits readTraits(std::uint32_t number) {
        if ((number & 1) == 0)
            return referred(m_traits, number >> 1);
        if ((number & 2) != 0)
            m_in.fail("object with a format of its own");
        Traits traits;
        traits.isDynamic = (number & 4) != 0;
        readText(); // the name of its class
        traits.members.resize(m_in.count(number >> 3, 1));
        for (std::string& member : traits.members)
            member = readText().text();
        m_traits.push_back(traits);
        return traits;
    }

    ByteReader& m_in;
    std::vector<Value> m_texts;
    std::vector<Value> m_objects;
    std::vector<Traits> m_traits;
    int m_depth = 0;
};

// Writes every value in full: no reader needs the references, and what is written is compressed anyway.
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

    void writeText(const std::string& text) { writeLength(text.size()).append(text); }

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
