/*
 * Checks how numbers, ids, addresses, paths and bytes are turned into text and read back, and how
 * text is split, filled in and validated. Many tests run a table of inputs with their results
 * through one function, often with the input as the message of a failure. Readers of damaged input
 * come in two kinds: the safe parsers and tryParseJSON return a default, while those for base64
 * and URL variables throw a DataError. The JSON test also sets the process-wide error handler and
 * has to clear it again.
 */
#include "core/reports/error_handler.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/text/base64.h"
#include "core/text/hex.h"
#include "core/text/ordinal.h"
#include "core/text/path_utils.h"
#include "core/text/printable.h"
#include "core/text/string_utils.h"
#include "core/text/url_variables.h"
#include "core/text/user_id.h"
#include "core/text/utf8.h"
#include "tests/support/log.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>

namespace quintfell {

namespace {

using namespace StringUtils;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;

} // namespace

TEST(Text, PlacesAreWrittenAsPeopleSayThem) {
    // The first pair fixes the type for the others. 11 and 113 take "th" in spite of their last
    // digit, and the sign of -21 plays no part in the choice.
    for (const auto& [number, text] : {std::pair(1, "1st"),
                                       {2, "2nd"},
                                       {3, "3rd"},
                                       {4, "4th"},
                                       {11, "11th"},
                                       {30, "30th"},
                                       {42, "42nd"},
                                       {113, "113th"},
                                       {-21, "-21st"}})
        EXPECT_EQ(ordinal(number), text);
}

TEST(Text, NumbersAreWrittenAsShortAsTheyReadBack) {
    // 0.1 + 0.2 needs all 17 digits to read back as the same double. Exponents start at 1e21 and
    // below 1e-6, so 1e20 and 1e-6 are written out. Minus zero loses its sign.
    const std::pair<double, const char*> cases[] = {
        {5, "5"},           {-3, "-3"},
        {0.5, "0.5"},       {0.1 + 0.2, "0.30000000000000004"},
        {1e21, "1e+21"},    {1e20, "100000000000000000000"},
        {-0.0, "0"},        {std::nan(""), "NaN"},
        {1e-7, "1e-7"},     {-2.5e-10, "-2.5e-10"},
        {1e-6, "0.000001"}, {-1.5e-300, "-1.5e-300"},
        {1e100, "1e+100"},
    };
    for (const auto& [number, text] : cases)
        EXPECT_EQ(numberText(number), text);
    // A char is added as a letter and true as 1. Below, an empty argument still keeps its place
    // between the commas.
    EXPECT_EQ(concat("a", 'b', 1, true, 2.5, std::string("c")), "ab1true2.5c");
    EXPECT_EQ(reportInstance("Juggler", 1, "", "a"), "Juggler(1,,a)");
}

TEST(Text, NumbersAreReadFromWhatATextBeginsWith) {
    // A leading zero doesn't mean octal, and a prefix without digits gives the default. Large
    // numbers keep their low 32 bits, so 4294967296 gives 0 and 4294967295 gives -1.
    const std::pair<const char*, int> integers[] = {
        {" 42", 42},        {"-7", -7},
        {"0x1A", 26},       {"010", 10},
        {"12abc", 12},      {"+3", 3},
        {"abc", 100},       {"", 100},
        {"-", 100},         {"0x", 100},
        {"12.9", 12},       {"4294967296", 0},
        {"4294967295", -1}, {"2147483648", -2147483648},
    };
    for (const auto& [text, number] : integers)
        EXPECT_EQ(safeParseInt(text, 100), number) << text;

    // A number too large for a double becomes infinite, and one too small becomes 0. Of the names
    // only "Infinity" counts: nan and inf, which strtod would accept, give the default.
    const std::pair<const char*, double> numbers[] = {
        {" -1.5e2x", -150},
        {".5", 0.5},
        {"5.", 5},
        {"+2", 2},
        {"-Infinity", -std::numeric_limits<double>::infinity()},
        {"-1e999x", -std::numeric_limits<double>::infinity()},
        {"1e-999", 0},
        {"nan", 100},
        {"inf", 100},
        {"--5", 100},
        {"", 100},
        {"x5", 100},
    };
    for (const auto& [text, number] : numbers)
        EXPECT_EQ(safeParseNumber(text, 100), number) << text;

    EXPECT_TRUE(safeParseBoolean("TRUE", false));
    EXPECT_FALSE(safeParseBoolean("0", true));
    EXPECT_TRUE(safeParseBoolean("yes", true));
}

TEST(Text, UserIdsKeepAllTheirBits) {
    // This id is 2^64 - 2. A signed integer couldn't hold it, and a double would round it.
    EXPECT_EQ(userIdToString(userIdFromHex("FFFFFFFFFFFFFFFE")), "18446744073709551614");
    EXPECT_EQ(userIdToHex(0xFEDCBA9876543210), "fedcba9876543210");
    // The last text has 17 digits and stands for 2^64, one more than fits. It must not wrap around
    // to a valid id.
    for (const char* text : {"", "12x", "-1", "10000000000000000"})
        EXPECT_EQ(userIdToString(userIdFromHex(text)), "(null)") << text;
}

TEST(Text, IsTakenApart) {
    EXPECT_EQ(trim(" \t a b\r\n\f"), "a b");
    EXPECT_EQ(trim(" \n "), "");
    // An empty part at the end is kept, but an empty text has no parts at all, not one empty part.
    EXPECT_THAT(split("a,,b,", ','), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(split("", ','), ElementsAre());
    EXPECT_THAT(splitMultiline(" a \r\n\r\n b\n"), ElementsAre("a", "b"));
    const std::vector<std::string> pairs = {"a=1", "b", "c=", "a=2=3"};
    // An entry without an equals sign is dropped, only the first sign separates, and a later pair
    // replaces an earlier one with the same name.
    EXPECT_THAT(parseKeyValuePairs(pairs), ElementsAre(Pair("a", "2=3"), Pair("c", "")));
    EXPECT_EQ(shortName("Anna Maria"), "Anna");
    // The first word stays whole, and each later one shrinks to its capital.
    EXPECT_EQ(shortenString("selectedCatView"), "selectedCV");
}

TEST(Text, PlacesAreFilled) {
    EXPECT_EQ(substitute("{0}-{1}-{0} {2}", 5, "x"), "5-x-5 {2}");
    // The places are filled in rising order, so the {1} that came with the first text is still
    // replaced by y, while the {0} beside it comes too late and stays.
    EXPECT_EQ(substitute("{0}", std::vector<std::string>{"{1}{0}", "y"}), "y{0}");
    EXPECT_EQ(deltaToString(0), "+0");
    EXPECT_EQ(deltaToString(-4), "-4");
    EXPECT_EQ(formatUIntWithLeadingZeros(5, 7), "0000005");
    // The width is a minimum: longer numbers aren't cut.
    EXPECT_EQ(formatUIntWithLeadingZeros(123, 2), "123");
    EXPECT_EQ(formatCentsCurrency(1207), "12,07");
    EXPECT_EQ(makeDigitsPlaceholder("12:30 h"), "55:55 h");
}

TEST(Text, AddressesAndPhoneNumbersAreChecked) {
    // The valid and invalid cases differ in little: "bc" before the dot is long enough and "b"
    // isn't, a part can't start with a hyphen, and the ending takes no digit.
    const std::pair<const char*, bool> cases[] = {
        {"Some.One-x@mail.Example.org", true},
        {"a@bc.de", true},
        {"a@b.de", false},
        {"@bc.de", false},
        {"a@-c.de", false},
        {"a@bc.d1", false},
        {"a@bc@de.com", false},
        {"a b@bc.de", false},
        {"a@bcde", false},
        {"", false},
        {"a@", false},
    };
    for (const auto& [text, isValid] : cases)
        EXPECT_EQ(isValidEmail(text), isValid) << text;
    EXPECT_TRUE(isValidPhoneNumber("+49 (30) 123-45"));
    EXPECT_FALSE(isValidPhoneNumber("12x"));
    EXPECT_FALSE(isValidPhoneNumber(""));
}

TEST(Text, OnlyWholeCharactersAreTakenTogether) {
    // Apart from the plain letter, these are the lowest and the highest character that UTF-8
    // writes with two, three and four bytes.
    for (const std::string_view character :
         {"a", "\xC2\x80", "\xDF\xBF", "\xE0\xA0\x80", "\xEF\xBF\xBF", "\xF0\x90\x80\x80", "\xF4\x8F\xBF\xBF"}) {
        // The added byte could continue a character but can't start one, so taking too much would
        // show in the rest.
        const std::string text = concat(character, "\x80");
        std::string_view rest = text;
        EXPECT_EQ(takeCharacter(rest), character);
        EXPECT_EQ(rest, "\x80");
    }
    // Stray, cut, overlong and out-of-range sequences give up just one byte. A caller that loops
    // over the text therefore moves on and finds the next whole character.
    for (const std::string_view text : {"\x9B", "\xC1\x9B", "\xE0\x9B\x80", "\xE4\x9B", "\xE4\x9Bm", "\xED\xA0\x9B",
                                        "\xF0\x8F\x9B\x80", "\xF4\x9B\x80\x80", "\xF5\x9B\x80\x80", "\xFF\x9B"}) {
        std::string_view rest = text;
        EXPECT_EQ(takeCharacter(rest), text.substr(0, 1));
    }
}

TEST(Text, ATerminalGetsNothingToObey) {
    // The escape byte goes, but the harmless "[1m" after it stays. 0x9B goes both as a two-byte
    // character and as a single byte, while the line break and the invalid 0xFF remain.
    EXPECT_EQ(printable("Mür\n\x1B[1m\xC2\x9Bx\xFF\x9Bz\x7F"), "Mür\n[1mx\xFFz");
}

TEST(Text, JsonThatCantBeReadIsReportedWithoutItsSecrets) {
    std::string report;
    // The handler refers to the local report, so it has to be cleared before the test ends.
    ErrorHandler::setupErrorHandler([&](const ErrorHandler::Report& error) { report = error.text; });
    EXPECT_EQ(tryParseJSON(R"({"price": {"value": 5}})").at("price.value").number(), 5);
    EXPECT_EQ(report, "");
    EXPECT_EQ(tryParseJSON(R"({"token": "secret" x})", 7).number(), 7);
    EXPECT_THAT(report, HasSubstr("byte"));
    // The message gives the length of the text, 21 bytes here, in place of its content.
    EXPECT_THAT(report, HasSubstr("21 bytes"));
    EXPECT_THAT(report, Not(HasSubstr("secret")));
    ErrorHandler::setupErrorHandler(nullptr);

    Log log;
    // An empty text gives none and a warning in the log.
    EXPECT_TRUE(tryParseJSON("").isNone());
    EXPECT_THAT(log.take(), ElementsAre("W Empty string for JSON parse"));
}

TEST(Text, VariablesTravelInAddresses) {
    const UrlVariables variables = {{"data", R"({"a": 1})"}, {"to[0]", "ä+b&c=d%"}, {"x", ""}};
    // A space is written as %20 and a plus as %2B, so neither can be mistaken for the other. The
    // letter ä takes two escapes, one per byte.
    EXPECT_EQ(writeUrlVariables(variables), "data=%7B%22a%22%3A%201%7D&to%5B0%5D=%C3%A4%2Bb%26c%3Dd%25&x=");
    EXPECT_EQ(readUrlVariables(writeUrlVariables(variables)), variables);
    // An incomplete escape stays as it is, and the last of equal names counts.
    EXPECT_EQ(readUrlVariables("a=1+2&b=5%&a=%4"), (UrlVariables{{"a", "%4"}, {"b", "5%"}}));
    EXPECT_TRUE(readUrlVariables("").empty());
    EXPECT_THROW(readUrlVariables("a=1&b"), DataError);
}

TEST(Text, PathsAreTakenApartWhateverTheirSlashes) {
    // Only normalize() joins and turns slashes; splitParent() keeps them as they are. It cuts at
    // the last forward slash, and at a backslash only if there is none, so a/b\c has the name b\c.
    const struct {
        const char *path, *normal, *parent, *name;
    } cases[] = {
        {"/ui/button", "/ui/button", "/ui", "button"},
        {"a\\/b\\\\c/", "a/b/c/", "a\\/b\\\\c", ""},
        {"a\\b", "a/b", "a", "b"},
        {"a/b\\c", "a/b/c", "a", "b\\c"},
        {"name", "name", "", "name"},
        {"", "", "", ""},
    };
    for (const auto& [path, normal, parent, name] : cases) {
        EXPECT_EQ(PathUtils::normalize(path), normal);
        EXPECT_THAT(PathUtils::splitParent(path), Pair(parent, name));
    }
    const char* program = "http://games.example/cats/main.bin";
    // The last part of the program's address gives way to the path. The optional third argument is
    // escaped and added as v.
    EXPECT_EQ(PathUtils::makeUrlRequest(program, "a/b.txt"), "http://games.example/cats/a/b.txt");
    EXPECT_EQ(PathUtils::makeUrlRequest(program, "b.txt", "1 2"), "http://games.example/cats/b.txt?v=1%202");
}

TEST(Text, BytesAreWrittenAsBase64) {
    // The lengths cover each padding: one byte over a multiple of three gives two signs, two bytes
    // give one, and three give none.
    const std::pair<std::vector<std::uint8_t>, const char*> cases[] = {
        {{}, ""}, {{0}, "AA=="}, {{0xFB, 0xFF}, "+/8="}, {{'M', 'a', 'n'}, "TWFu"}, {{'M', 'a', 'n', 'y'}, "TWFueQ=="},
    };
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(byteArrayToBase64(bytes), text);
        EXPECT_EQ(base64ToByteArray(text), bytes);
    }
    // Refused are a length that isn't a multiple of four, a foreign character, and padding before
    // the end.
    for (const char* text : {"TWF", "TW!u", "=AAA", "A=A="})
        EXPECT_THROW(base64ToByteArray(text), DataError) << text;
    EXPECT_EQ(hexanateBuffer(std::vector<std::uint8_t>{0, 10, 255}), "00 0A FF");
}

} // namespace quintfell
