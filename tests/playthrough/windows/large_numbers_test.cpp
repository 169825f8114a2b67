/*
 * Fills the configuration message and the player's goods with the largest values, then opens one
 * window after another and checks that the texts have room. inflate changes the message before it
 * is sent, so the windows opened later show these amounts and times.
 */
#include "core/console/console_events.h"
#include "core/text/concat.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/crowded_story.h"

#include <limits>

namespace quintfell {

// Checks that very large numbers fit, since a server may send any and a player may have saved for years.
class LargeNumbers : public CrowdedStory {
protected:
    static constexpr std::int32_t MOST = std::numeric_limits<std::int32_t>::max();

    // Sets all amounts and times in the message to large values.
    static void inflate(google::protobuf::Message& message) {
        // ListFields returns only fields that are set, so the message keeps its shape: nothing is
        // added, and the recursion ends where the message does.
        const google::protobuf::Reflection& fields = *message.GetReflection();
        std::vector<const google::protobuf::FieldDescriptor*> used;
        fields.ListFields(message, &used);
        for (const auto* field : used) {
            // Fields are chosen by name alone, but the setters of protobuf's reflection abort on
            // another type. Each "num" must therefore be a single int32 and each "time" a single
            // uint64.
            if (field->name() == "num")
                fields.SetInt32(&message, field, MOST);
            // 26 hours and 61 seconds in milliseconds, which the upgrade window shows as
            // "26:01:01": more than a day, with minutes and seconds that need a leading zero.
            if (field->name() == "time")
                fields.SetUInt64(&message, field, 26 * 3'600'000 + 61'000);
            if (field->cpp_type() != google::protobuf::FieldDescriptor::CPPTYPE_MESSAGE)
                continue;
            for (int at = 0; field->is_repeated() && at < fields.FieldSize(message, field); ++at)
                inflate(*fields.MutableRepeatedMessage(&message, field, at));
            if (!field->is_repeated())
                inflate(*fields.MutableMessage(&message, field));
        }
    }
};

TEST_F(LargeNumbers, TenDigitsFitWhereverAmountsAreShown) {
    startGrown();
    arrange([](rules::Turn& turn) {
        rules::RuleBook book;
        inflate(book.config);
        turn.send(book.config);
        for (const rules::Numbers& goods : rules::numbers("goods").entries())
            if (goods.key() != "exp" && goods.key() != "cat" && goods.key() != "energy")
                turn.set(goods.key(), MOST);
        // Five hours for the sixth cat. Some time passes before it is looked at, so the text to
        // find begins with "4:59:".
        turn.startTimer(*turn.home.all(HomeItemType::debug_cat)[5], 5 * 3'600'000);
    });
    see(Target("2147483647").nth(2));
    scrollTo(containing("4:59:"));
    expectRoomFor("window_hud_home");

    const std::pair<const char*, const char*> windows[] = {
        {"Collections", "window_collections"}, {"Shop", "window_shop"}, {"Lucky box", "window_lucky_box"}};
    for (const auto& [button, window] : windows) {
        tap(button);
        expectRoomFor(window);
        back();
        pass(1s);
    }
    for (const char* window : {"window_daily_bonus_main", "window_starter_pack"}) {
        EvConsoleCommand::post(concat("window ", window));
        expectRoomFor(window);
        back();
        pass(1s);
    }
    const auto open = [&](HomeItemType building) {
        scrollTo(widget(building));
        tap(widget(building));
        expectRoomFor("window_construction_menu");
    };
    open(HomeItemType::debug_souls);
    tap("Upgrade");
    see("26:01:01");
    expectRoomFor("window_upgrade");
    back();
    open(HomeItemType::debug_toolFactory);
    tap("Make a tool");
    expectRoomFor("window_factory");
    back();
    tap(widget(HomeItemType::debug_cat, 5));
    expectRoomFor("window_cat_menu");
    tap("Map");
    see("Home");
    expectRoomFor("window_hud_map");
}

} // namespace quintfell
