#include "display/text/text_source.h"
#include "tests/support/ui_stage.h"
#include "ui/text/text_source_date.h"
#include "ui/text/text_source_replace.h"
#include "ui/text/time_format.h"

namespace quintfell {

using UITextTest = UIStage;

TEST_F(UITextTest, DurationsAreCutOffToTheirUnits) {
    TestResources::text("text_minutes", "{0} min");
    TestResources::text("text_hours", "{0} h");
    const std::string_view oneUnit = "singleunit, templateMinutes: text_minutes, templateHours: text_hours";
    const struct {
        std::string_view type;
        double milliseconds;
        std::string_view text;
    } cases[] = {
        {"hhmmss", 3'723'999, "01:02:03"},
        {"hhmmss", 100 * 86'400'000.0 + 61'000, "2400:01:01"},
        {"mmss", 5'400'000, "90:00"},
        {"mmss", -61'000, "-01:01"},
        {"hhmm", 3'659'999, "01:00"},
        {"compact", 9'000, "9"},
        {"compact", 309'000, "5:09"},
        {"compact", 3'600'000, "01:00:00"},
        {oneUnit, 59'999, "<1 min"},
        {oneUnit, 60'000, "1 min"},
        {oneUnit, 3'600'000, "1 h"},
        {"part, part: day", 100 * 86'400'000.0, "100"},
        {"part, part: hour", 93'784'000, "02"},
        {"part, part: min", 93'784'000, "03"},
        {"part, part: sec", 93'784'000, "04"},
        {"part", 0, "unknown time format"},
    };
    for (const auto& [type, milliseconds, text] : cases) {
        const auto format = Archive(readYaml(concat("{type: time/", type, "}"))).createObject<ITimeFormat>();
        EXPECT_EQ(format->format(milliseconds), text) << type;
        EXPECT_EQ(format->empty() == "--:--", type == "hhmm" || type == "mmss") << type;
    }
}

TEST_F(UITextTest, ADescriptionNamesALiteralOrAResource) {
    TestResources::text("text_greeting", "Hello");
    for (const auto& [type, text, isHtml] : {std::tuple{"strloc", "Hello", false},
                                             {"strlochtml", "Hello", true},
                                             {"string", "text_greeting", false},
                                             {"stringhtml", "text_greeting", true}}) {
        const Archive description(readYaml(concat("{resource: text_greeting, type: sourcetext/", type, "}")));
        const auto source = description.createObject<ITextSource>();
        EXPECT_EQ(source->text(), text) << type;
        EXPECT_EQ(source->isHtml(), isHtml) << type;
    }
}

TEST_F(UITextTest, PlaceholdersFollowTheirValuesAndTheTemplate) {
    TestResources::text("text_owner", "{who} and {who}");
    const auto who = std::make_shared<TextSourceString>(std::nullopt);
    TextSourceReplace source("text_owner");
    source.addReplaces({{"{who}", who}, {"{n}", std::make_shared<TextSourceString>("3")}});
    int changes = 0;
    const Subscription listener = source.setUpdateCallback([&] { ++changes; });
    EXPECT_FALSE(source.available());

    who->update("{n} cats");
    EXPECT_EQ(source.text(), "3 cats and {who}");
    EXPECT_EQ(changes, 1);

    source.beginUpdate();
    source.beginUpdate();
    who->update("Tom");
    TestResources::text("text_owner", "{who}!");
    source.endUpdate();
    EXPECT_EQ(changes, 1);
    source.endUpdate();
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(source.text(), "Tom!");

    TestResources::text("text_greeted", "Hello {who}");
    source.safeUpdate("text_greeted");
    EXPECT_EQ(changes, 3);
    EXPECT_EQ(source.text(), "Hello Tom");
}

TEST_F(UITextTest, DatesAreWrittenInThePlayersLocale) {
    std::tm local{.tm_min = 7, .tm_hour = 15, .tm_mday = 9, .tm_mon = 2, .tm_year = 121, .tm_isdst = -1};
    const std::int64_t time = std::mktime(&local) * std::int64_t{1000};
    DateFormat::setLocale("de-DE");
    EXPECT_EQ(DateFormat::formatShortDateAndTime(time), "09.03.21, 15:07");
    EXPECT_EQ(DateFormat::formatShortTime(time), "15:07");

    DateFormat::setLocale("en-US");
    TextSourceDate date(std::nullopt);
    EXPECT_FALSE(date.available());
    std::string shown;
    const Subscription listener = date.setUpdateCallback([&] { shown = date.text(); });
    date.safeUpdate(time);
    EXPECT_EQ(shown, "3/9/21");
}

} // namespace quintfell
