#include "sandbox/rules/goods.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"

namespace quintfell {

// The server sends more of a thing than fits into a window at once. The player must be able to reach all of it.
class GenerousServer : public Playthrough {
protected:
    void startWith(const std::function<void(MsgConfig::SharedConfig&)>& change) {
        startGrown();
        arrange([&](rules::Turn& turn) {
            rules::RuleBook book;
            change(book.config);
            turn.send(book.config);
        });
    }

    static void describe(const char* goods, MsgConfig::ProtoItemUnit& unit) { rules::Amount{goods, 2}.describe(unit); }
};

TEST_F(GenerousServer, TheFactoryTurnsThePagesOfItsPlans) {
    startWith([](MsgConfig::SharedConfig& config) {
        for (const char* product : {"bandage", "tonic", "smelling_salts"}) {
            MsgConfig::ProtoToolFactoryRecipe& recipe = *config.add_tool_factory_recipe();
            recipe.set_product_type(rules::packedTypeOf(product));
            describe("coins", *recipe.mutable_price());
        }
    });
    tap(widget(HomeItemType::debug_toolFactory));
    tap("Make a tool");
    see(picture("ui_icon_net_80"));
    tap(picture("ui_icon_next"));
    see(picture("ui_icon_smelling_salts_80"));
    step("second_page");
    EXPECT_FALSE(sees(picture("ui_icon_next")));
    tap(picture("ui_icon_previous"));
    see(picture("ui_icon_net_80"));
}

TEST_F(GenerousServer, ARecipeOfManyPiecesShowsThemInTwoLines) {
    startWith([](MsgConfig::SharedConfig& config) {
        for (const char* piece : {"feather", "clover", "shell"})
            describe(piece, *config.mutable_collection_recipe(0)->add_ingredient());
    });
    tap("Collections");
    step("seven_pieces");
    EXPECT_TRUE(sees(Target(picture("ui_icon_shell_80")).near("50")));
    EXPECT_TRUE(sees(Target(picture("ui_icon_yarn_80")).near("50")));
}

TEST_F(GenerousServer, TheDailyBonusShowsTheWeekOfTheDay) {
    sandbox().game.surprises = {rules::Surprise::DAILY_BONUS};
    arrange([](rules::Turn& turn) { turn.home.the(HomeItemType::debug_dailyBonus).num1 = 6; });
    startWith([](MsgConfig::SharedConfig& config) {
        for (const char* reward : {"stars", "tonic", "coins"})
            describe(reward, *config.add_daily_bonus());
    });
    see("Day 1");
    arrange([](rules::Turn& turn) { turn.home.the(HomeItemType::debug_dailyBonus).num1 = 7; });
    see("Day 10+");
    step("second_week");
    EXPECT_FALSE(sees("Day 1"));
}

TEST_F(GenerousServer, TheStarterPackTurnsThePagesOfItsGoods) {
    startWith([](MsgConfig::SharedConfig& config) {
        for (const char* goods : {"tonic", "smelling_salts", "pepper"})
            describe(goods, *config.add_starter_pack());
    });
    const Target present = widget(HomeItemType::debug_starterPack);
    scrollTo(present);
    tap(present);
    see("Tonic");
    step("starter_pack");
    EXPECT_FALSE(sees("Pepper"));
    tap(picture("ui_icon_next"));
    see("Smelling salts");
    see("Pepper");
    step("starter_pack_second_page");
}

} // namespace quintfell
