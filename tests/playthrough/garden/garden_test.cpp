#include "tests/playthrough/cats/cat_story.h"

namespace quintfell {

using Garden = CatStory;

TEST_F(Garden, AMenuFollowsItsCatWhenTheGroundIsDragged) {
    start();
    const Target cat = widget(HomeItemType::debug_cat, 3);
    tap(cat);
    step("selected");
    const Point before = placeOf(cat);
    const Point menu = placeOf("Merge");

    // The ground is dragged to the side where the cat is, so that the menu doesn't change to the cat's other side.
    const double way = before.x < menu.x ? -60 : 60;
    drag({480, 110}, {480 + way, 140});
    step("dragged");
    EXPECT_NEAR(placeOf("Merge").x, menu.x + way, 1);
    EXPECT_NEAR(placeOf("Merge").y, menu.y, 1);

    tapAt({480, 110});
    seeNo(window("window_cat_menu"));
}

TEST_F(Garden, ATapOnATimerIsOneOnItsOwner) {
    const Target timer = picture("ui_icon_clock").in("window_widget_timer");
    start();
    scrollTo(timer);
    tap(timer);
    see(containing("Injured."));
    tapAt({480, 110});

    tap(widget(HomeItemType::debug_incubator));
    tap("New cat");
    tap("Hatch");
    seeNo(window("window_incubator"));
    tap(timer.near(widget(HomeItemType::debug_incubator)));
    see("Skip the wait?");
}

TEST_F(Garden, MoreCatsThanItHasPlacesAreAllWithinReach) {
    constexpr int CROWD = 26;
    keepCats(std::vector<rules::Cat>(CROWD, {.level = 2}));
    start();
    step("crowd");
    for (int i = 0; i < CROWD; ++i) {
        tap(cat(i));
        see("Merge");
        tapAt({480, 110});
        seeNo(window("window_cat_menu"));
    }
    step("last");
}

} // namespace quintfell
