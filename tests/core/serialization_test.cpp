// Tests what is read from JSON, YAML and AMF3, also from damaged data.

#include "core/serialization/amf3.h"
#include "core/serialization/json.h"
#include "core/serialization/object_utils.h"
#include "core/serialization/read_file.h"
#include "core/serialization/replace_file.h"
#include "core/serialization/yaml.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "tests/support/bend_and_cut.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <cerrno>
#include <csignal>
#include <iterator>
#include <system_error>

namespace quintfell {

namespace {

using testing::HasSubstr;
using testing::Not;

// Returns a value that contains every kind of data that all three formats can hold.
Value everything() {
    // The text needs escaping and holds a two-byte letter, and 1e300 can't be written as an
    // integer. The inner map repeats a name and a text from outside it, which a format with
    // references, such as AMF3, may write as references. Bytes are left out because JSON writes
    // them as null.
    return ValueMap{
        {"none", nullptr},
        {"yes", true},
        {"whole", -7},
        {"real", 0.25},
        {"large", 1e300},
        {"text", "ü \"quoted\"\n"},
        {"list", Value::List{1, "two", Value::List{}, ValueMap{}}},
        {"map", ValueMap{{"whole", 7}, {"again", "ü \"quoted\"\n"}}},
    };
}

// Hands back the message of the DataError so that a test can look for a position in it. Exceptions
// of other types pass through and fail the test.
std::string faultOf(Value (*read)(std::string_view), std::string_view text) {
    try {
        read(text);
    } catch (const DataError& fault) {
        return fault.what();
    }
    return "none";
}

// Returns the text of so many lists, each inside the one before.
std::string nested(int depth) {
    // Round brackets are needed here, because braces would make a text of two characters. A depth
    // of 2 gives "[[]]", which is valid in both JSON and YAML.
    return std::string(depth, '[') + std::string(depth, ']');
}

} // namespace

TEST(Json, ReadsWhatItWrites) {
    EXPECT_EQ(readJson(writeJson(everything())), everything());
    EXPECT_EQ(readJson(writeJson(everything(), 2)), everything());
    // Names come out sorted, whatever order they were given in, and bytes turn into null, so they
    // can't be read back.
    EXPECT_EQ(writeJson(ValueMap{{"b", 1}, {"a", Value::Numbers{1, 0.5}}, {"c", Value::Bytes{1}}}),
              R"({"a":[1,0.5],"b":1,"c":null})");
    EXPECT_EQ(readJson(R"({"a": 1, "a": 2})"), Value(ValueMap{{"a", 2}})) << "the last of equal keys counts";
}

TEST(Json, RefusesDamagedTextWithoutQuotingIt) {
    const std::string text = writeJson(everything());
    // The reader's remaining bytes are taken as one text, so readJson sees exactly what bendAndCut
    // left of it.
    bendAndCut({text.begin(), text.end()}, [](ByteReader& in) { readJson(in.letters(in.remaining())); });
    const std::string fault = faultOf(readJson, R"({"token": "secret" 5})");
    // Positions count from one: the brace is byte 1, "token" with its quotes is 2 to 8, "secret"
    // is 11 to 18, and the unexpected 5 is byte 20.
    EXPECT_THAT(fault, HasSubstr("byte 20"));
    EXPECT_THAT(fault, Not(HasSubstr("secret")));
    // The length is given because a view made from the literal alone would end at the zero byte
    // and hold just a valid 5.
    EXPECT_THROW(readJson(std::string_view("5\0x", 3)), DataError);
    EXPECT_NO_THROW(readJson(nested(100)));
    // The depth limit lies somewhere above 100. Text beyond it must end in a DataError and not in
    // an exhausted stack.
    EXPECT_THROW(readJson(nested(1'000'000)), DataError);
}

TEST(Yaml, PlainScalarsAreWhatTheyLookLike) {
    const Value value = readYaml(R"(
numbers: [5, -0.5, 1e3, +2, 0x1F, .5]
words: [nan, infinity, 1.2.3, 0xyz, 5 cats, "5", '5', !!str 5, yes]
booleans: [true, false]
nothing: [null, ~, ""]
empty:
shared: &id {a: 1}
again: *id
)");
    // A leading plus, a hexadecimal number and a missing zero before the point are all accepted,
    // so 0x1F is 31 and .5 is 0.5.
    EXPECT_EQ(value["numbers"], Value(Value::List{5, -0.5, 1000, 2, 31, 0.5}));
    // What merely resembles a number stays text, and so do nan, infinity and yes. Quotes or the
    // tag !!str turn even a plain 5 into text.
    EXPECT_EQ(value["words"], Value(Value::List{"nan", "infinity", "1.2.3", "0xyz", "5 cats", "5", "5", "5", "yes"}));
    EXPECT_EQ(value["booleans"], Value(Value::List{true, false}));
    // A plain null and ~ mean none, but a quoted empty text remains a text.
    EXPECT_EQ(value["nothing"], Value(Value::List{nullptr, nullptr, ""}));
    EXPECT_TRUE(value["empty"].isNone());
    EXPECT_EQ(value["again"]["a"].number(), 1);
}

TEST(Yaml, RefusesDamagedTextAndSaysWhere) {
    // The sample has a list, both kinds of quotes, an escape, an anchor with its alias, and a tag,
    // so that damage can strike each of them.
    const std::string text = "{a: [1, \"x\\n\", 'y'], b: &n {c: ~}, d: *n, e: !!str 5}";
    bendAndCut({text.begin(), text.end()}, [](ByteReader& in) {
        // An empty text is a valid YAML document and raises nothing, so the fault is raised by
        // hand when the cut leaves nothing. JSON needs no such exception.
        if (in.remaining() == 0)
            in.fail("nothing, which is a fine document");
        readYaml(in.letters(in.remaining()));
    });
    EXPECT_THAT(faultOf(readYaml, "a: 1\nb: [1, 2\n"), HasSubstr("line 3"));
    EXPECT_THROW(readYaml(nested(100'000)), DataError);

    // A few lines that stand for a lot of data, because each line doubles the one before
    const auto doubling = [](int lines) {
        // With three lines, a1 holds a0 twice and a2 holds a1 twice, so a2 stands for four x. In
        // general the last of n lines stands for 2^(n-1) of them.
        std::string aliases = "a0: &a0 [x]\n";
        for (int i = 1; i < lines; ++i)
            aliases += concat("a", i, ": &a", i, " [*a", i - 1, ", *a", i - 1, "]\n");
        return aliases;
    };
    EXPECT_NO_THROW(readYaml(doubling(10)));
    // The last of 18 lines stands for 131072 x, against 512 with 10 lines. The text itself is
    // short, so the limit has to count what the aliases expand to.
    EXPECT_THROW(readYaml(doubling(18)), DataError);
    EXPECT_NO_THROW(readYaml(std::string(300'000, 'x'))) << "what is written out may be long";
}

TEST(Amf3, ReadsWhatItWrites) {
    // The edges lie on both sides of where an AMF3 integer grows by a byte: 127, 16383 and
    // 2097151. From 268435456 up and from -268435457 down, a number no longer fits the 29 bits and
    // has to be written as a double.
    const Value value = ValueMap{
        {"everything", everything()},
        {"bytes", Value::Bytes{0, 255}},
        {"numbers", Value::Numbers{1, 0.5, -3}},
        {"edges", Value::List{127, 128, 16383, 16384, 2097151, 2097152, 268435455, 268435456, -1, -268435456,
                              -268435457, -0.0, 4294967295}},
    };
    EXPECT_EQ(readAmf3(writeAmf3(value)), value);
    // Minus zero equals zero in a comparison, so a lost sign would go unnoticed without asking for
    // it.
    EXPECT_TRUE(std::signbit(readAmf3(writeAmf3(-0.0)).number()));

    Value::Bytes integers;
    // The last number is beyond the 29 bits of a single AMF3 integer, but has to survive in a list
    // of integers.
    const std::int32_t three[] = {1, -2, 2147483647};
    writeAmf3Integers(three, integers);
    EXPECT_EQ(readAmf3(integers), Value(Value::Numbers{1, -2, 2147483647}));
}

TEST(Amf3, ReadsWhatOthersWrite) {
    // The expected values show what is given up: class names vanish, a date becomes a plain
    // number, and a list with a named entry becomes a map in which positions are names, such as
    // "0". An object inside itself is read as none at that place.
    const std::pair<Value::Bytes, Value> cases[] = {
        // An object with one fixed member, and one that refers to the class and the texts of the first
        {{0x09, 0x05, 0x01, 0x0A, 0x13, 0x05, 'C', 'a', 0x03, 'x', 0x04, 0x05, 0x0A, 0x01, 0x06, 0x02},
         Value::List{ValueMap{{"x", 5}}, ValueMap{{"x", "x"}}}},
        // An array with a named entry
        {{0x09, 0x03, 0x03, 'n', 0x03, 0x01, 0x04, 0x07}, ValueMap{{"0", 7}, {"n", true}}},
        // A date, and a reference to it
        {{0x09, 0x05, 0x01, 0x08, 0x01, 0x40, 0x14, 0, 0, 0, 0, 0, 0, 0x08, 0x02}, Value::List{5, 5}},
        // An object that holds itself
        {{0x0A, 0x0B, 0x01, 0x03, 'm', 0x0A, 0x00, 0x01}, ValueMap{{"m", nullptr}}},
        {{0x0E, 0x03, 0x00, 0xFF, 0xFF, 0xFF, 0xFF}, Value::Numbers{4294967295}},
        {{0x10, 0x05, 0x00, 0x01, 0x01, 0x03}, Value::List{nullptr, true}},
        {{0x0B, 0x07, '<', 'a', '>'}, "<a>"},
    };
    for (const auto& [data, value] : cases)
        EXPECT_EQ(readAmf3(data), value) << value.toText();
}

TEST(Amf3, RefusesDamagedData) {
    const Value value =
        ValueMap{{"everything", everything()}, {"numbers", Value::Numbers{1, 2}}, {"b", Value::Bytes{1}}};
    bendAndCut(writeAmf3(value), [](ByteReader& in) { readAmf3(in); });

    // Nested lists that each claim a hundred thousand elements. Reserving memory for them would take too much.
    Value::Bytes claims;
    for (int i = 0; i < 100; ++i)
        claims.insert(claims.end(), {0x09, 0x8C, 0x9A, 0x41, 0x01});
    // The filling leaves 100,500 bytes after the claims, so no claim exceeds the data that follows
    // it. Only together, at ten million elements, do they ask for too much.
    claims.resize(101'000, 0x01);
    EXPECT_THROW(readAmf3(claims), DataError);

    // One long name that is referred to again and again
    Value::Bytes names = {0x0A, 0x0B, 0x01, 0x84, 0x80, 0x01};
    names.resize(names.size() + 32768, 'x');
    names.push_back(0x01);
    // Each round adds two bytes that name the 32768 letters again. If every use were copied,
    // 20,000 bytes would grow into 327,680,000 letters.
    for (int i = 0; i < 10'000; ++i)
        names.insert(names.end(), {0x00, 0x01});
    names.push_back(0x01);
    EXPECT_THROW(readAmf3(names), DataError);

    // In memory, a value takes many times the single byte that it may have in the data.
    EXPECT_THROW(readAmf3(writeAmf3(Value::List(2'100'000))), DataError);
}

TEST(Amf3, AReferenceCountsForAllThatItNames) {
    // Returns a list of lists, each of which holds the one before it "times" times.
    const auto chain = [](std::uint8_t lists, std::uint8_t times) {
        // Writes seven bits per byte, the high ones first, with the top bit of the first byte
        // saying that another follows: 257 becomes 0x82, 0x01. Two bytes suffice up to 16383.
        const auto number = [](int n) { return Value::Bytes{std::uint8_t(0x80 | n >> 7), std::uint8_t(n & 0x7F)}; };
        Value::Bytes data;
        const auto add = [&](std::initializer_list<Value::Bytes> pieces) {
            for (const Value::Bytes& piece : pieces)
                data.insert(data.end(), piece.begin(), piece.end());
        };
        // An odd number announces a list written out here, with its length in the upper bits. The
        // outer list gets index 0 among the references, and the empty list written right after it
        // gets index 1.
        add({{0x09}, number(lists * 2 + 1), {0x01, 0x09, 0x01, 0x01}});
        for (int list = 1; list < lists; ++list) {
            add({{0x09}, number(times * 2 + 1), {0x01}});
            for (int i = 0; i < times; ++i)
                add({{0x09}, number(list * 2)});
        }
        return data;
    };
    EXPECT_EQ(readAmf3(chain(127, 1)).list().size(), 127);
    // With the outer list, 127 lists nest 128 levels deep and 128 lists nest 129, which is too
    // many, although the data itself is only two levels deep.
    EXPECT_THROW(readAmf3(chain(128, 1)), DataError);
    EXPECT_EQ(readAmf3(chain(10, 2)).list().size(), 10);
    // The last of ten lists stands for 1023 lists, and the last of thirty for 1,073,741,823. The
    // depth is only 31 here, so the refusal comes from the amount.
    EXPECT_THROW(readAmf3(chain(30, 2)), DataError);
}

TEST(Value, AListAsTextKeepsItsEmptyElements) {
    EXPECT_EQ(Value(Value::List{"", "a", 5}).toText(), ",a,5");
}

TEST(ObjectUtils, WhatIsMissingOrNoneGivesTheDefault) {
    const Value object = readJson(R"({"price": {"value": 5, "none": null}, "none": null})");
    const std::pair<const char*, double> cases[] = {
        {"price.value", 5}, {"price.none", 7}, {"price.other", 7}, {"none.value", 7}, {"price.value.deeper", 7}};
    // A path that leads on from a number, as in price.value.deeper, gives the default and not an
    // error.
    for (const auto& [path, number] : cases)
        EXPECT_EQ(ObjectUtils::getByPathOrElse(object, path, 7), Value(number)) << path;
    EXPECT_EQ(ObjectUtils::getOrElse(object, "none", 7), Value(7));
    EXPECT_EQ(ObjectUtils::getOrElse(nullptr, "any", 7), Value(7));

    // The second object wins where names are equal. None counts as an empty object beside a map,
    // but two of them stay none.
    const Value both = ObjectUtils::safeConcat(ValueMap{{"a", 1}, {"b", 1}}, ValueMap{{"b", 2}, {"c", 2}});
    EXPECT_EQ(both, Value(ValueMap{{"a", 1}, {"b", 2}, {"c", 2}}));
    EXPECT_EQ(ObjectUtils::safeConcat(nullptr, ValueMap()), Value(ValueMap()));
    EXPECT_TRUE(ObjectUtils::safeConcat(nullptr, nullptr).isNone());
}

// The system writes the first part without an error, and refuses only the rest.
TEST(ReplaceFile, ADiskThatTakesOnlyAPartLeavesTheOldFileAndSaysWhy) {
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.path() / "kept";
    replaceFile(file, "old");
    // The default action of this signal would end the process. When it is ignored, the write fails
    // with EFBIG.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit former{};
    getrlimit(RLIMIT_FSIZE, &former);
    // Only the soft limit drops, because an ordinary process couldn't raise the hard one again. Of
    // the 150 bytes, 100 still fit.
    const rlimit narrow{100, former.rlim_max};
    setrlimit(RLIMIT_FSIZE, &narrow);
    std::error_code fault;
    try {
        replaceFile(file, std::string(150, 'x'));
    } catch (const std::system_error& error) {
        fault = error.code();
    }
    // The limit applies to the whole process, so it is lifted before any check can fail and before
    // other files are written.
    setrlimit(RLIMIT_FSIZE, &former);
    EXPECT_EQ(fault.value(), EFBIG);
    EXPECT_EQ(textOf(readFile(file)), "old");
    // A single entry in the folder means that no half-written file stayed beside the old one.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path()), {}), 1);
}

} // namespace quintfell
