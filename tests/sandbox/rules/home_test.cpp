// Tests what a player can do at home.

#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "tests/sandbox/rules/rules_fixture.h"

namespace quintfell::rules {

namespace {

// Adds to the fixture what the cases at home share: short cuts that change the home directly
// through `arrange`, and helpers that play by actions as a client would. `workOn` uses both kinds
// to finish quests.
class HomeRules : public RulesTest {
protected:
    // Reads a cat back from what the client was sent, so that it can be compared with a computed
    // one. The item must be a cat, since the named values are taken for granted.
    static Cat catOf(const MsgItems::Item& item) {
        Cat read{*named(item.num(), "species"), item.num1(), *named(item.num(), "expNum")};
        for (std::size_t skill = 0; skill < read.skills.size(); ++skill)
            read.skills[skill] = *named(item.num(), SKILL_KEYS[skill]);
        return read;
    }

    void setCats(const std::vector<Cat>& cats) {
        arrange([&](Turn& turn) {
            for (const Item* item : turn.home.all(debug_cat))
                turn.home.remove(*item);
            for (const Cat& one : cats)
                addCat(turn, one);
        });
    }

    void set(const char* goodsName, std::int32_t num) {
        arrange([&](Turn& turn) { turn.set(goodsName, num); });
    }

    // The construction must be at work: without a timer there is no value and `value()` throws.
    // The notices of the collecting remain in `notices` for the caller.
    void waitAndCollect(Type construction) {
        wait(secondsLeft(the(construction)).value());
        act(construction, Collect);
    }

    // Returns the merged cat that the client predicts.
    Cat predicted(const Cat& first, const Cat& second) const {
        // Experience is merged as totals, because the experience within a level can't be compared
        // across levels. The new level follows from the merged total, and what exceeds the start
        // of that level becomes the cat's `exp`.
        const int total =
            gamec.catMergeExp(gamec.catTotalExp(first.level, first.exp), gamec.catTotalExp(second.level, second.exp));
        Cat result{.level = gamec.catLevelFromTotalExp(total)};
        result.exp = total - gamec.catTotalExp(result.level, 0);
        for (std::size_t skill = 0; skill < result.skills.size(); ++skill)
            result.skills[skill] = gamec.catMergeSkill(first.skills[skill], second.skills[skill]);
        // The level decides how many skills may stay, and the species is looked up from the skills
        // that are left. So the cut has to come after the level and before the species.
        result.skills = Gamec::truncateSkills(result.skills, gamec.skillsNumAllowed(result.level));
        result.species = gamec.indexOfMergedCatSpecies(result.level, result.skills);
        return result;
    }

    // Merges two cats of the lowest grade that has two. Hatches a cat if there is no such grade.
    void mergeOrHatch() {
        for (const std::int32_t grade : {1, 2, 3}) {
            std::vector<std::int32_t> able = idsOf(debug_cat);
            // A cat counts only when its `bit` is set, which an injured one lacks.
            std::erase_if(able, [&](auto id) { return !items[id].bit() || named(items[id].num(), "grade") != grade; });
            // When the merge is refused, the loop goes on to the next grade. The cat hatched in
            // the end adds to the supply for a later call.
            if (able.size() >= 2 && act(debug_incubator, Default, {able[0], able[1]}) == Notices{MergeStarted})
                return waitAndCollect(debug_incubator);
        }
        hatch();
    }

    void hatch() {
        ASSERT_EQ(act(debug_incubator, Activate), Notices{});
        waitAndCollect(debug_incubator);
    }

    void raidWithLuck() {
        arrange([](Turn& turn) {
            startRaid(turn, 7);
            turn.player.raid->exp = 1; // as after a successful theft
            closeRaid(turn, RaidCloseReason::ByUI);
        });
    }

    // Does the simplest thing that brings a quest of this style nearer to its end.
    void workOn(const std::string& style) {
        const auto skilled = [&] {
            std::vector<std::int32_t> ids = idsOf(debug_cat);
            // Of equal cats the first is taken, so training goes on with the same cat as soon as
            // one is ahead. The dereference needs at least one cat at home.
            return *std::ranges::max_element(ids, {}, [&](auto id) { return catOf(items[id]).skills[0]; });
        };
        const std::map<std::string, std::function<void()>> ways{
            {"conf_quest_cure", [&] { act(debug_commonInjuryMedicine, Activate, {.receiver = cat(2).id()}); }},
            {"conf_quest_learn", [&] { act(cat(0).id(), LearnSkill, {}); }},
            {"conf_quest_train", [&] { act(skilled(), UpgradeSkill, {}); }},
            {"conf_quest_merge", [&] { mergeOrHatch(); }},
            {"conf_quest_hatch", [&] { hatch(); }},
            {"conf_quest_upgrade", [&] { act(debug_souls, Upgrade), wait(20); }},
            {"conf_quest_tool", [&] { act(debug_toolFactory, Activate), waitAndCollect(debug_toolFactory); }},
            {"conf_quest_raid", [&] { raidWithLuck(); }},
            {"conf_quest_boss", [&] { act(debug_boss, Activate); }},
            {"conf_quest_skip",
             [&] { act(debug_incubator, Activate), act(debug_incubator, SkipTimer), act(debug_incubator, Collect); }},
            {"conf_quest_collection",
             [&] { act(debug_collectionBuilder, Default, {0}), act(debug_collectionBuilder, Default, {1}); }},
        };
        // `at` throws for a style without an entry, so a new kind of quest fails loudly until a
        // way is added above.
        ways.at(style)();
    }
};

} // namespace

TEST_F(HomeRules, TheQuestsOfAFreshHomePayForEachOtherTwiceRound) {
    const std::int64_t start = now;
    // Looks the quest up afresh at each use, because collecting replaces it with one of another
    // id.
    const auto quest = [&]() -> const MsgItems::Item& { return the(debug_questCollectFish); };
    const int chain = numbers("quests.chain").size();
    // Counts the chain once in full and once without as many quests as `quests.again` says. With a
    // chain of 10 and 2 for `quests.again`, that would be 18 quests.
    for (int done = 0; done < 2 * chain - numbers("quests.again").integer(); ++done) {
        const std::int32_t id = quest().id();
        const std::string style = descriptors.at(quest().type()).chooseResource("style", {quest().state(), 0}).value();
        SCOPED_TRACE(concat(done, ' ', style));
        EXPECT_TRUE(quest().bit());
        act(id, MarkRead, {});
        EXPECT_FALSE(quest().bit());
        // Six tries bound the loop, so a quest that makes no progress fails the assertion below
        // instead of hanging.
        for (int tries = 0; tries < 6 && quest().num1() < quest().num2(); ++tries)
            workOn(style);
        ASSERT_EQ(named(quest().flag(), "isCompleted"), true);

        const std::string rewarded = nameOfGoods(*named(quest().num(), "rewardType0")).value();
        // The reward and the amount held have to be read before `Collect`, because the next quest
        // then takes this one's place.
        const std::int32_t promised = game->player(playerId).held(rewarded) + *named(quest().num(), "rewardNum0");
        act(id, Collect, {});
        EXPECT_GE(game->player(playerId).held(rewarded), promised); // more if the player has also reached a new level
        ASSERT_NE(quest().id(), id);
    }
    // `now` counts milliseconds of simulated time, so both rounds together must take less than 15
    // minutes of waiting.
    EXPECT_LT(now - start, 15 * 60'000);
}

TEST_F(HomeRules, ARefusalChangesNothingAndSaysWhatIsMissing) {
    // Must be set before the new player comes, since it bears on the home that this player gets.
    // The cats below are told apart only by their places in that home.
    game->newcomersAreGrown = true;
    comeAsNewPlayer();
    const auto id = [&](Type type) { return the(type).id(); };
    const std::int32_t royal = cat(0).id(), fine = cat(1).id(), alsoFine = cat(2).id(), inComa = cat(3).id(),
                       untaught = cat(4).id(), injured = cat(5).id(), kitten = cat(6).id();
    // Each case names the goods to be set to 0, or null if the amounts are to stay. Where no
    // notices are given, the refusal has to be silent.
    const struct {
        const char* lacking;
        std::int32_t item;
        ActionChoice choice;
        Arguments arguments;
        Notices notices;
    } cases[] = {
        {"souls", id(debug_incubator), Activate, {}, {NotEnoughSouls}},
        {"souls", id(debug_incubator), Default, {fine, alsoFine}, {NotEnoughSouls}},
        {"stars", id(debug_incubator), Upgrade, {}, {NotEnoughStars}},
        {"stars", royal, UpgradeSkill, {0}, {NotEnoughStars}},
        {"fish", id(debug_toolFactory), Activate, {0}, {NotEnoughFish}},
        {"fish", id(debug_collectionBuilder), Default, {0}, {NotEnoughFish}},
        {"coins", id(debug_comaMedicine), BuyAndActivate, {.receiver = inComa}, {NotEnoughCoins}},
        {"tonic", id(debug_premiumInjuryMedicine), Activate, {.receiver = injured}},
        {"thimble", id(debug_collectionBuilder), Default, {0}},
        {nullptr, id(debug_incubator), Default, {fine, fine}},
        {nullptr, id(debug_incubator), Default, {fine, royal}},
        {nullptr, id(debug_incubator), Default, {fine, inComa}},
        {nullptr, id(debug_incubator), Default, {fine, id(debug_fish)}},
        {nullptr, id(debug_incubator), Collect},
        {nullptr, id(debug_incubator), SkipTimer},
        {nullptr, id(debug_toolFactory), Upgrade},
        {nullptr, id(debug_toolFactory), Activate, {-1}},
        {nullptr, id(debug_collectionBuilder), Default, {3}},
        {nullptr, id(debug_comaMedicine), Activate, {.receiver = injured}},
        {nullptr, id(debug_commonInjuryMedicine), BuyAndActivate, {.receiver = royal}},
        {nullptr, id(debug_energy), Default},
        {nullptr, id(debug_questCollectFish), Collect},
        {nullptr, id(debug_fish), Steal},
        {nullptr, kitten, LearnSkill, {0}},
        {nullptr, untaught, LearnSkill, {4}},
        {nullptr, royal, LearnSkill, {0}},
        {nullptr, royal, UpgradeSkill, {2}},
        {nullptr, 9999, Activate},
    };
    for (const auto& refused : cases) {
        SCOPED_TRACE(&refused - cases);
        // A copy, put back after the case, so that goods set to 0 don't decide the cases that
        // follow.
        const ByName<std::int32_t> goods = game->player(playerId).goods;
        if (refused.lacking)
            set(refused.lacking, 0);
        // Taken after the goods are set to 0, so that a difference can only come from the refused
        // action.
        const std::string before = home();
        EXPECT_EQ(act(refused.item, refused.choice, refused.arguments), refused.notices);
        EXPECT_EQ(home(), before);
        arrange([&](Turn& turn) { turn.player.goods = goods; });
    }
}

TEST_F(HomeRules, TheMergedCatIsTheOneThatTheClientPredicts) {
    const SkillLevels skills[] = {{}, {3, 0, 2, 0}, {1, 4, 2, 0}, {2, 2, 2, 2}, {0, 0, 0, 5}, {0, 3, 0, 3}};
    std::vector<Cat> cats;
    // Nine levels with six sets of skills make 54 cats, hence 2916 ordered pairs. The experience
    // is spread but stays below ten times the level: the ninth cat has level 2 and 8 * 7 % 20 =
    // 16.
    for (std::int32_t level = 1; level < 10; ++level)
        for (const SkillLevels& some : skills)
            cats.push_back({0, level, static_cast<std::int32_t>(cats.size() * 7 % (10 * level)), some});
    for (const Cat& first : cats)
        for (const Cat& second : cats)
            ASSERT_EQ(Cat::merged(first, second), predicted(first, second)) << first.level << ' ' << second.level;

    const Cat first{4, 6, 31, {0, 3, 1, 0}}, second{5, 5, 2, {0, 2, 0, 4}};
    // The third cat takes no part. It is what remains while the merge runs, and it puts the
    // newborn at index 1.
    setCats({first, second, {}});
    const std::vector<std::int32_t> ids = idsOf(debug_cat);
    const std::int32_t souls = shown(debug_souls);
    EXPECT_EQ(act(debug_incubator, Default, {ids[0], ids[1]}), Notices{MergeStarted});
    EXPECT_EQ(std::tuple(notices[0].arg1(), notices[0].arg2(), notices[0].arg3()),
              std::tuple(the(debug_incubator).id(), ids[0], ids[1]));
    EXPECT_EQ(idsOf(debug_cat), std::vector{ids[2]});
    EXPECT_EQ(shown(debug_souls), souls - gamec.mergePriceSouls(6, 5));
    waitAndCollect(debug_incubator);
    EXPECT_EQ(notices.at(0).arg1(), cat(1).id());
    EXPECT_EQ(catOf(cat(1)), predicted(first, second));
    EXPECT_EQ(named(cat(1).num(), "grade"), 3);
}

TEST_F(HomeRules, TheIncubatorKeepsTheNumberOfCatsWithinItsLimits) {
    // One cat short of the limit for merging, and below exactly at the limit for hatching, so both
    // borders are tried from the refused side.
    setCats(std::vector<Cat>(gamec.minCatsNumToMerge() - 1));
    EXPECT_EQ(act(debug_incubator, Default, {cat(0).id(), cat(1).id()}), Notices{TooFewCatsToMerge});
    setCats(std::vector<Cat>(gamec.maxCatsNum()));
    EXPECT_EQ(act(debug_incubator, Activate), Notices{TooManyCatsToIncubate});
}

TEST_F(HomeRules, AProductionIsPaidOnceEndsUnaskedAndIsCollectedOnce) {
    // Worked out before the first start, with one price taken off. Three starts follow, one at
    // rest, one at work and one with the cat waiting to be collected, and only the first may cost
    // souls.
    const std::int32_t left = shown(debug_souls) - *named(the(debug_incubator).num(), "soulsForCat");
    const auto seconds = static_cast<std::int64_t>(*named(the(debug_incubator).long_(), "duration") / 1000);
    act(debug_incubator, Activate);
    act(debug_incubator, Activate);
    wait(seconds - 1);
    EXPECT_TRUE(heard.empty());
    // With the last second the server speaks up by itself. From then on, `active` without a timer
    // means a finished product that waits for `Collect`.
    wait(1);
    EXPECT_TRUE(is(debug_incubator, "active"));
    EXPECT_FALSE(secondsLeft(the(debug_incubator)));
    act(debug_incubator, Activate);
    EXPECT_EQ(shown(debug_souls), left);
    EXPECT_EQ(act(debug_incubator, Collect), Notices{CatBorn});
    EXPECT_EQ(act(debug_incubator, Collect), Notices{});
    EXPECT_EQ(cat(4).num1(), named(the(debug_incubator).num(), "catLevel"));
}

TEST_F(HomeRules, LevelsOpenTheFactoryAndUpgrades) {
    EXPECT_TRUE(is(debug_toolFactory, "disabled"));
    EXPECT_FALSE(is(debug_incubator, "isUpgradeEnabled"));
    const std::string before = home();
    act(debug_toolFactory, Activate);
    act(debug_incubator, Upgrade);
    EXPECT_EQ(home(), before);

    set("exp", 57);
    // With 57 experience the player rises from level 1 to 3, with a notice for each level gained.
    EXPECT_EQ(noticed(), Notices(2, PlayerLevelUp));
    EXPECT_EQ(heardOne<MsgClient::UserInfo>()->additional(0).num(0), 3);
    EXPECT_EQ(std::pair(the(debug_playerLevel).num2(), the(debug_playerLevel).num3()), std::pair(7, 50UL));
    EXPECT_TRUE(is(debug_incubator, "isUpgradeEnabled"));
    EXPECT_FALSE(is(debug_toolFactory, "disabled"));

    const std::int32_t fish = shown(debug_fish), coins = shown(debug_coins);
    act(debug_toolFactory, Activate, {1});
    act(debug_toolFactory, SkipTimer);
    EXPECT_EQ(shown(debug_fish), fish - config.tool_factory_recipe(1).price().num());
    EXPECT_EQ(shown(debug_coins), coins - *named(the(debug_toolFactory).num(), "coinsToSkipTimer"));
    EXPECT_EQ(act(debug_toolFactory, Collect), Notices{ItemProduced});
    EXPECT_EQ(notices[0].arg2(), config.tool_factory_recipe(1).product_type());
    EXPECT_EQ(game->player(playerId).held("claws"), 3 + 1);
}

TEST_F(HomeRules, AnUpgradeMakesRoomForSoulsAndIsSkippedAtThePriceShown) {
    EXPECT_LT(shown(debug_souls), named(the(debug_souls).num(), "max"));
    const std::int32_t room = *named(the(debug_souls).num(), "maxNext");
    act(debug_souls, Upgrade);
    EXPECT_TRUE(is(debug_souls, "isUpgrading"));
    // The price depends on the time left. No time passes before the two skips, so one coin less is
    // refused and the exact price leaves 0.
    const int price = gamec.constructionUpgradeBoostPrice(1000.0 * double(*secondsLeft(the(debug_souls))));
    set("coins", price - 1);
    EXPECT_EQ(act(debug_souls, SkipTimer), Notices{NotEnoughCoins});
    set("coins", price);
    EXPECT_EQ(act(debug_souls, SkipTimer), Notices{UpgradeComplete});
    EXPECT_FALSE(is(debug_souls, "isUpgrading") || is(debug_souls, "active"));
    EXPECT_EQ(shown(debug_coins), 0);
    EXPECT_EQ(named(the(debug_souls).num(), "max"), room);

    // Experience and fish for another upgrade, which is also the last one, as `hasUpgrades` shows
    // in the end.
    arrange([](Turn& turn) { turn.give({{"exp", 500}, {"fish", 500}}); });
    act(debug_souls, Upgrade);
    wait(60);
    EXPECT_EQ(noticed(), Notices{UpgradeComplete});
    EXPECT_FALSE(is(debug_souls, "hasUpgrades"));
}

TEST_F(HomeRules, MedicinesHelpByDegreesAndOnlyInjuriesHealByThemselves) {
    const Arguments patient{.receiver = cat(2).id()};
    EXPECT_FALSE(cat(2).bit());
    EXPECT_EQ(act(debug_commonInjuryMedicine, Activate, patient), Notices{InjuryTherapy});
    // `flag1` tells whether the cat is healed. The first dose still leaves 120 seconds to wait,
    // and the second one ends them.
    EXPECT_FALSE(notices[0].flag1());
    EXPECT_EQ(secondsLeft(cat(2)), 120);
    const std::int32_t fish = shown(debug_fish);
    act(debug_commonInjuryMedicine, BuyAndActivate, patient);
    EXPECT_TRUE(notices.at(0).flag1() && cat(2).bit() && !secondsLeft(cat(2)));
    EXPECT_EQ(shown(debug_fish), fish - *named(the(debug_commonInjuryMedicine).num(), "priceNum"));
    // A medicine that is bought and given at once is paid in fish and doesn't touch the one in
    // stock.
    EXPECT_EQ(shown(debug_commonInjuryMedicine), 1);

    arrange([](Turn& turn) {
        setHealth(turn, *turn.home.all(debug_cat)[0], HomeCatState::Injured);
        setHealth(turn, *turn.home.all(debug_cat)[2], HomeCatState::InComa);
    });
    // Long enough for the injury to end by itself, which sets `num2` to 0. The coma stays at 2
    // until its medicine is given.
    wait(10'000);
    EXPECT_EQ(std::pair(cat(0).num2(), cat(2).num2()), std::pair(0, 2));
    EXPECT_EQ(act(debug_comaMedicine, BuyAndActivate, patient), Notices{ComaTherapy});
    EXPECT_EQ(cat(2).num2(), 0);
}

TEST_F(HomeRules, TheFirstSkillIsFreeAndTrainingCostsThePriceShown) {
    // Read before the learning, so that the last check also proves the first skill free: only the
    // price of the one training may be missing.
    const std::int32_t stars = shown(debug_stars);
    EXPECT_EQ(named(cat(0).flag(), "isReadyToLearnFirstSkill"), true);
    EXPECT_EQ(named(cat(3).flag(), "isSkillable"), false);
    act(cat(0).id(), LearnSkill, {2});
    EXPECT_EQ(named(cat(0).flag(), "isReadyToLearnFirstSkill"), false);
    const std::int32_t price = *named(cat(0).num(), "skillUpgradePriceStars");
    act(cat(0).id(), UpgradeSkill, {2});
    EXPECT_EQ(catOf(cat(0)).skills, (SkillLevels{0, 0, 2, 0}));
    EXPECT_EQ(shown(debug_stars), stars - price);
}

TEST_F(HomeRules, EnergyComesBackByItselfOrForCoins) {
    set("energy", 0);
    // At 30 seconds a point, 65 seconds give 2 points and 5 seconds toward the third.
    wait(65);
    EXPECT_EQ(shown(debug_energy), 2);
    const std::int32_t coins = shown(debug_coins);
    act(debug_energy, Default);
    EXPECT_EQ(shown(debug_energy), the(debug_energy).num2());
    EXPECT_FALSE(secondsLeft(the(debug_energy)));
    EXPECT_EQ(shown(debug_coins), coins - *named(the(debug_energy).num(), "refillPriceCoins"));
}

TEST_F(HomeRules, ACollectionTakesAndGivesWhatItsRecipeSays) {
    const MsgConfig::ProtoCollectionRecipe recipe = config.collection_recipe(2);
    // Sets five more than needed of each ingredient, so that a remainder of 5 shows that exactly
    // the recipe's amount was taken.
    for (const auto& piece : recipe.ingredient())
        set(nameOfGoods(piece.packed_type())->c_str(), piece.num() + 5);
    const std::int32_t fish = shown(debug_fish);
    EXPECT_EQ(act(debug_collectionBuilder, Default, {2}), Notices{CollectionBuilt});
    std::vector<std::int32_t> promised;
    // The notice lists its results as pairs of type and amount, first both main results and then
    // the extra one.
    for (const auto& result : {recipe.main_result(0), recipe.main_result(1), recipe.extra_result()})
        promised.insert(promised.end(), {result.packed_type(), result.num()});
    EXPECT_EQ(std::vector(notices[0].args().begin(), notices[0].args().end()), promised);
    EXPECT_EQ(notices[0].arg1(), 2);
    EXPECT_EQ(named(the(debug_collectionTailor).num(), "num2"), 5);
    EXPECT_EQ(shown(debug_fish), fish + recipe.main_result(0).num());
    EXPECT_EQ(shown(debug_comaMedicine), 1);
}

} // namespace quintfell::rules
