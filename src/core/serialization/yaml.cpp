/*
 * Turns the text of one YAML document into a tree of Value objects. yaml-cpp first parses the
 * whole text into nodes, then a Converter walks them from the root, with convert() and
 * convertNode() calling each other for nested lists and maps. The depth and size counters run
 * through that whole walk, so a Converter serves one document. Parser faults and exceeded limits
 * both reach the caller as DataError.
 */
#include "core/serialization/yaml.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <yaml-cpp/yaml.h>

#include <charconv>

namespace quintfell {

namespace {

// Aliases can make a short text expand without end, so the values and letters of the result are counted. There may be
// two for each byte of the text, and this many more.
constexpr std::size_t MOST_REPEATED = 200'000;

class Converter {
public:
    // A text of 1,000 bytes may thus grow to 202,000 values and letters.
    explicit Converter(std::size_t textSize) : m_largestSize(2 * textSize + MOST_REPEATED) {}

    Value convert(const YAML::Node& node) {
        if (++m_depth > DEEPEST_NESTING || ++m_size > m_largestSize)
            throw DataError(concat("YAML too large at line ", node.Mark().line + 1));
        Value value = convertNode(node);
        // A throw skips this line, which does no harm because it ends the whole walk and the
        // Converter with it.
        --m_depth;
        return value;
    }

private:
    Value convertNode(const YAML::Node& node) {
        switch (node.Type()) {
        case YAML::NodeType::Scalar:
            // yaml-cpp gives an unquoted scalar without a tag of its own the tag "?". A quoted "5"
            // has another tag and stays a text.
            return node.Tag() == "?" ? plainScalar(letters(node)) : Value(letters(node));
        case YAML::NodeType::Sequence: {
            Value::List list;
            for (const YAML::Node& element : node)
                list.push_back(convert(element));
            return list;
        }
        case YAML::NodeType::Map: {
            std::vector<ValueMap::Entry> entries;
            for (const auto& entry : node)
                entries.emplace_back(letters(entry.first), convert(entry.second));
            return ValueMap(std::move(entries));
        }
        default:
            return {};
        }
    }

    const std::string& letters(const YAML::Node& scalar) {
        // An alias leads here again at each use, so its letters count each time.
        m_size += scalar.Scalar().size();
        return scalar.Scalar();
    }

    static Value plainScalar(const std::string& text) {
        if (text == "true")
            return true;
        if (text == "false")
            return false;
        if (text == "null" || text == "~" || text.empty())
            return {};
        if (text.starts_with("0x")) {
            std::uint64_t number = 0;
            const auto [end, error] = std::from_chars(text.data() + 2, text.data() + text.size(), number, 16);
            // "0x1F" gives 31, while "0x", "0x1G" and numbers beyond 64 bits stay texts.
            return error == std::errc() && end == text.data() + text.size() ? Value(number) : Value(text);
        }
        // Words stay texts, so that a file called "infinity" or "nan" isn't read as a number.
        double number = 0;
        // from_chars refuses a leading plus, so it is stepped over.
        const char* begin = text.data() + (text.starts_with('+') ? 1 : 0);
        const auto [end, error] = std::from_chars(begin, text.data() + text.size(), number);
        const bool isNumber = error == std::errc() && end == text.data() + text.size() &&
                              text.find_first_not_of("+-.0123456789eE") == std::string::npos;
        return isNumber ? Value(number) : Value(text);
    }

    std::size_t m_largestSize;
    int m_depth = 0;
    std::size_t m_size = 0;
};

} // namespace

Value readYaml(std::string_view text) {
    try {
        return Converter(text.size()).convert(YAML::Load(std::string(text)));
    } catch (const YAML::Exception& fault) {
        // yaml-cpp counts lines and columns from 0.
        throw DataError(
            concat("no YAML at line ", fault.mark.line + 1, ", column ", fault.mark.column + 1, ": ", fault.msg));
    }
}

} // namespace quintfell
