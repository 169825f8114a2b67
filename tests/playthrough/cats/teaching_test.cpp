/*
 * Leads a cat through the skills window, from a free first skill to a training paid with stars, a
 * refusal and the way to the next cat and back.
 */
#include "tests/playthrough/cats/cat_story.h"

namespace quintfell {

using Teaching = CatStory;

TEST_F(Teaching, ACatLearnsASkillForNothingAndTrainsItForStars) {
    start();
    tap(cat(1));
    see("2/2");
    step("first skill");
    tap(Target("Learn").near("Attack"));
    see("Train");
    step("learnt");
    EXPECT_EQ(cats()[1].skills, (SkillLevels{0, 1, 0, 0}));
    EXPECT_EQ(player().held("stars"), 4);

    // The place is remembered because the loop must go on tapping there whatever the button has
    // become meanwhile.
    const Point train = placeOf("Train");
    for (int taps = 0; taps < 6; ++taps) {
        tapAt(train);
        pass(150ms);
    }
    step("trained", 100ms);
    see(Target("3").in("window_skills_learn_and_upgrade"));
    EXPECT_EQ(cats()[1].skills, (SkillLevels{0, 2, 0, 0})) << "one tap is one purchase";
    // Six quick taps buy one training for 2 of the 4 stars. The next one costs 3, so the 2 left
    // are too few.
    EXPECT_EQ(player().held("stars"), 2);
    tap("Train");
    see("Not enough stars");
    EXPECT_FALSE(sees(picture("ui_icon_done")));
    readMessage("Not enough stars");

    tap(picture("ui_icon_next"));
    see("1/2");
    see("Learn");
    hover(picture("ui_icon_skill_defense_empty"));
    see(containing("Thick fur."));
    step("other cat");

    back();
    seeNo(window("window_skills_learn_and_upgrade"));
    tap(cat(1));
    see("Skills");
    step("menu");
    tap("Skills");
    see("2/2");
    see("Train");
}

} // namespace quintfell
