#include "tools/packer/pieces.h"

#include "core/text/concat.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <optional>
#include <sstream>

namespace quintfell {

static constexpr int DEEPEST_PIECE = 32;

// Keys that every control and window accepts. A use of a piece may have these, the piece's parameters and the keys that
// the piece itself has. Any other key is nearly always a spelling mistake.
static constexpr std::array<std::string_view, 13> COMMON_KEYS{
    "format",   "links", "visible", "enabled", "visibilityPriority", "availabilityPriority",
    "name",     "sound", "actions", "window",  "actionsOnOpen",      "actionsOnClose",
    "touchable"};

// The game only reads lists under these keys, so a single map becomes a list.
static constexpr std::array<std::string_view, 8> LISTS{
    "actions",         "actionsOnOpen", "actionsOnClose", "backButtonActions",
    "onFinishActions", "conditions",    "elements",       "links"};

static bool isCommonKey(std::string_view key) {
    return std::ranges::count(COMMON_KEYS, key) != 0;
}

// Computes a text such as "3 * 80 - 8". Returns nothing for any other text.
static std::optional<double> calculated(const std::string& text) {
    std::istringstream in(text);
    double sum = 0;
    double term = 0;
    if (!(in >> term))
        return std::nullopt;
    for (std::string sign; in >> sign;) {
        double number = 0;
        if (sign.size() > 1 || !(in >> number) || sign.find_first_of("+-*/") != 0)
            return std::nullopt;
        if (sign == "*" || sign == "/") {
            term = sign == "*" ? term * number : term / number;
            continue;
        }
        sum += term;
        term = sign == "+" ? number : -number;
    }
    return sum + term;
}

// Replaces the parameters in a description. A text that is only "$name" is replaced by the parameter's value of any
// kind. Within a longer text it is replaced by the value's text. If the parameter has no value, the whole text has none
// either. A name consists only of letters.
static Description withParameters(const Description& source, const Description& parameters) {
    const std::string& text = source.scalar.text();
    Description result = source;
    std::string filled;
    for (auto at = text.begin(); at != text.end();) {
        const auto end =
            *at == '$' ? std::find_if_not(at + 1, text.end(), [](unsigned char c) { return isalpha(c); }) : at + 1;
        if (end == at + 1) {
            filled += *at++;
            continue;
        }
        const std::string name(at + 1, end);
        const Description* parameter = parameters.find(name);
        if (!parameter)
            source.fail(concat("this piece has no parameter '", name, "'"));
        if (parameter->isNone() || name.size() + 1 == text.size())
            return *parameter;
        filled += parameter->scalar.toText();
        result.file = parameter->file;
        result.line = parameter->line;
        at = end;
    }
    const std::optional<double> number = source.isQuoted ? std::nullopt : calculated(filled);
    result.scalar = number ? Value(*number) : Value(filled);
    return result;
}

static bool isLeftOut(const Description& source, const Description& parameters) {
    const auto holds = [&](const Description& condition) {
        const Description value = withParameters(condition, parameters);
        return value.isList() ? !value.items.empty() : !value.isNone() && value.scalar != Value(false);
    };
    const Description* when = source.find("when");
    const Description* unless = source.find("unless");
    return (when && !holds(*when)) || (unless && holds(*unless));
}

Pieces::Pieces(const ContentTree& tree) {
    for (const SourceFile& file : tree.files()) {
        if (file.ending != ".pieces.yaml")
            continue;
        for (const Description& piece : Description::read(file).items) {
            for (const Description& entry : piece.items)
                if (entry.key != "needs" && entry.key != "takes" && entry.key != "is")
                    entry.fail(concat("unknown key '", entry.key, "'"));
            if (!piece.find("is"))
                piece.fail("a piece says under 'is' what it is");
            if (const auto [first, isNew] = m_pieces.emplace(piece.key, piece); !isNew)
                piece.fail(concat("the piece '", piece.key, "' is already in ", first->second.file));
        }
    }
}

Description Pieces::expand(const Description& source, const Description* parameters, int depth) const {
    if (source.kind == Description::Kind::SCALAR)
        return parameters && source.scalar.text().find('$') != std::string::npos ? withParameters(source, *parameters)
                                                                                 : source;
    if (parameters && isLeftOut(source, *parameters))
        return {};

    Description result{.kind = source.kind, .file = source.file, .line = source.line};
    for (const Description& item : source.items) {
        if (parameters && (item.key == "when" || item.key == "unless"))
            continue;
        Description expanded = expand(item, parameters, depth);
        if (expanded.isMap() && std::ranges::count(LISTS, item.key)) {
            expanded.key.clear();
            expanded = {.kind = Description::Kind::LIST, .items = {expanded}, .file = item.file, .line = item.line};
        }
        expanded.key = item.key;
        if (source.isList() && expanded.isList() && !item.isList())
            std::ranges::move(expanded.items, std::back_inserter(result.items));
        else if (!expanded.isNone() || item.isNone())
            result.items.push_back(std::move(expanded));
    }
    return result.find("piece") ? use(std::move(result), depth + 1) : result;
}

// Throws a ContentFault if a word is given where the piece's default is a number or a boolean. The game would silently
// ignore the word.
static void checkKind(const Description& given, const Description& usual) {
    const bool isWord = given.scalar.isText() && !given.scalar.text().starts_with('^');
    if (isWord && (usual.scalar.isNumber() || usual.scalar.isBool()))
        given.fail(concat("'", usual.key, "' is ", usual.scalar.isNumber() ? "a number" : "true or false", ", not '",
                          given.scalar.text(), "'"));
}

// Removes the piece's parameters from the given keys and returns them.
static Description takeParameters(const Description& piece, Description& given) {
    Description parameters;
    if (const Description* needs = piece.find("needs"))
        for (const Description& need : needs->items) {
            if (!given.find(need.scalar.text()))
                given.fail(concat("the piece '", piece.key, "' needs '", need.scalar.text(), "'"));
            parameters.items.push_back(given.take(need.scalar.text()));
        }
    if (const Description* takes = piece.find("takes"))
        for (const Description& usual : takes->items) {
            parameters.items.push_back(given.find(usual.key) ? given.take(usual.key) : usual);
            checkKind(parameters.items.back(), usual);
        }
    return parameters;
}

Description Pieces::use(Description given, int depth) const {
    const Description name = given.take("piece");
    const auto found = m_pieces.find(name.scalar.text());
    if (found == m_pieces.end())
        name.fail(concat("there is no piece '", name.scalar.toText(), "'"));
    const Description& piece = found->second;
    if (depth > DEEPEST_PIECE)
        name.fail(concat("the piece '", piece.key, "' holds itself"));

    // The parameter with the piece's own name can also be a map of keys for the piece. So a window's title, which
    // becomes the "text" of a piece "text", can be "texts_ui_ok" or "{text: texts_ui_ok, links: [...]}".
    if (const Description* own = given.find(piece.key); own && own->isMap() && !isCommonKey(piece.key))
        given.layOver(given.take(piece.key));

    const Description parameters = takeParameters(piece, given);
    Description result = expand(*piece.find("is"), &parameters, depth);
    for (const Description& entry : given.items)
        if (!result.isMap() || (!result.find(entry.key) && !isCommonKey(entry.key)))
            entry.fail(concat("the piece '", piece.key, "' takes no '", entry.key, "'"));
    if (result.isMap())
        result.layOver(std::move(given));
    return result;
}

} // namespace quintfell
