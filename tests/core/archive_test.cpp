#include "core/reports/error_handler.h"
#include "core/serialization/archive.h"
#include "core/serialization/yaml.h"

#include <gmock/gmock.h>

namespace quintfell {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

Archive archive(std::string_view yaml) {
    return Archive(readYaml(yaml));
}

// Collects the texts of the errors that are reported during its lifetime.
struct Errors {
    Errors() {
        ErrorHandler::setupErrorHandler([this](const ErrorHandler::Report& report) { texts.push_back(report.text); });
    }
    ~Errors() { ErrorHandler::setupErrorHandler(nullptr); }

    std::vector<std::string> texts;
};

} // namespace

TEST(Archive, AnswersForEveryKindOfValue) {
    const Archive node = archive("{number: 7.9, no: false, word: auto, list: [1], map: {a: 1}, none: ~, "
                                 "size: ^size, flag: ^flag, items: ^items, word2: ^word}")
                             .with("^size", 5)
                             .with("^flag", true)
                             .with("^items", Value::List{1, 2})
                             .with("^word", "hello");
    struct {
        const char* key;
        double number;
        bool boolean;
        std::size_t listSize;
        const char* text;
    } const cases[] = {
        {"missing", 100, true, 0, "otherwise"}, {"number", 7.9, true, 0, "7.9"}, {"no", 0, false, 0, "false"},
        {"word", 0, true, 0, "auto"},           {"list", 0, true, 1, "1"},       {"map", 0, true, 0, "[map]"},
        {"none", 0, true, 0, "null"},           {"size", 5, true, 0, "5"},       {"flag", 0, true, 0, "true"},
        {"items", 0, true, 2, "1,2"},           {"word2", 0, true, 0, "hello"},
    };
    const Value::List three(3);
    for (const auto& [key, number, boolean, listSize, text] : cases) {
        EXPECT_EQ(node.getNumber(key, 100), number) << key;
        EXPECT_EQ(node.getInteger(key, 100), static_cast<int>(number)) << key;
        EXPECT_EQ(node.getBool(key, true), boolean) << key;
        EXPECT_EQ(node.getArray(key).size(), listSize) << key;
        EXPECT_EQ(node.getArray(key, three).size(), listSize == 0 ? 3 : listSize) << key;
        EXPECT_EQ(node.getString(key, "otherwise"), text) << key;
    }
    EXPECT_TRUE(node.hasKey("none"));
    EXPECT_FALSE(node.hasKey("^size"));
    EXPECT_EQ(node.getIdentifier("size"), "^size");
}

TEST(Archive, ReplacesTheEndOfATextFromItsFirstCaret) {
    const Archive context = Archive().with("^index", 3).with("plain", "p");
    const std::pair<const char*, const char*> cases[] = {
        {"^index", "3"},
        {"item_^index", "item_3"},
        {"item_^index_b", "item_^index_b"},
        {"^other", "^other"},
        {"plain", "p"},
        {"a_plain", "a_plain"},
        {"a^b^index", "a^b^index"},
        {"^index^index", "^index^index"},
    };
    for (const auto& [text, replaced] : cases)
        EXPECT_EQ(context.getArchive(ValueMap{{"key", text}}).getString("key"), replaced);
    EXPECT_EQ(context.getString("missing", "^index"), "^index");
}

TEST(Archive, KeepsItsOwnContext) {
    const Archive node = archive("{child: {text: button_^index}, children: [{text: ^index}, 5]}");
    std::vector<Archive> copies;
    copies.reserve(3);
    for (int i = 0; i < 3; ++i)
        copies.push_back(node.with("^index", i).getDesc("child"));
    EXPECT_EQ(copies[0].getString("text"), "button_0");
    EXPECT_EQ(copies[2].getString("text"), "button_2");
    EXPECT_EQ(node.getDesc("child").getString("text"), "button_^index");

    const std::vector<Archive> children = node.with("^index", 7).getDescs("children");
    ASSERT_EQ(children.size(), 2);
    EXPECT_EQ(children[0].getString("text"), "7");
    EXPECT_FALSE(children[1].hasKey("text"));
    EXPECT_EQ(node.with("^index", 7).getDesc("children").getDesc("0").getString("text"), "7");
    EXPECT_EQ(node.with("^index", 7).getDesc("missing").getContextValue("^index").number(), 7);
    EXPECT_THAT(node.with("b", 7).enumerateKeys(), ElementsAre("b", "child", "children"));
    EXPECT_THAT(node.getDesc("children").enumerateKeys(), ElementsAre("0", "1"));
}

TEST(Archive, TakesAWholeMapIntoItsContext) {
    const Archive archive = Archive(ValueMap{{"a", "^a"}, {"b", "^b"}, {"c", "^c"}}).with("^a", 1).with("^b", 1);
    const Archive extended = archive.with(ValueMap{{"^b", 2}, {"^c", 3}});
    EXPECT_EQ(extended.getString("a") + extended.getString("b") + extended.getString("c"), "123");
    EXPECT_EQ(archive.getString("b"), "1");
}

TEST(Archive, CarriesLiveObjects) {
    struct World : Referable {};
    auto world = std::make_unique<World>();
    const Archive node = Archive().with("$ctx", Value::live(*world));
    EXPECT_EQ(node.getContextValue("$ctx").live<World>(), world.get());
    EXPECT_EQ(node.getContextValue("other").live<World>(), nullptr);
    world.reset();
    EXPECT_EQ(node.getContextValue("$ctx").live<World>(), nullptr);
}

TEST(Archive, ReadsShapes) {
    const Archive node =
        archive("{place: {x: 1, y: 2, width: 3, height: 4}, double: {scale: 2, scaleX: 3, alpha: 0.5}}");
    EXPECT_EQ(node.getPoint("place"), (Point{1, 2}));
    EXPECT_EQ(node.getRectangle("place"), (Rectangle{1, 2, 3, 4}));
    EXPECT_EQ(node.getTransform("double"), Transform({3, 0, 0, 2, 0, 0}, 0.5));
    EXPECT_EQ(node.getTransform("missing"), Transform());
}

TEST(Archive, CreatesTheObjectThatItsTypeNames) {
    struct Named : Creatable, ISerializable {
        void serialize(const Archive& description) override { name = description.getString("name"); }
        std::string name;
    };
    struct Other : Creatable {};
    Errors errors;
    TypeFactory::instance().add<Named>("test/named");
    const Archive node = archive("{a: {type: test/^kind, name: cat}, b: {type: test/unknown}, c: {name: cat}}");
    const Archive named = node.with("^kind", "named");
    EXPECT_EQ(named.getObject<Named>("a")->name, "cat");
    EXPECT_EQ(named.getDesc("c").createClass<Named>()->name, "cat");
    EXPECT_EQ(named.getObject<Other>("a"), nullptr);
    EXPECT_EQ(named.getObject<Named>("c"), nullptr);
    EXPECT_THAT(errors.texts, IsEmpty());

    EXPECT_EQ(named.getObject<Named>("b"), nullptr);
    TypeFactory::instance().add("test/named", [](const Archive&) { return std::make_unique<Other>(); });
    EXPECT_THAT(errors.texts, ElementsAre(HasSubstr("Undefine class name in TypeFactory: test/unknown"),
                                          HasSubstr("Duplicate name in factory: test/named")));
    EXPECT_NE(named.getObject<Other>("a"), nullptr) << "the later one counts";
}

} // namespace quintfell
