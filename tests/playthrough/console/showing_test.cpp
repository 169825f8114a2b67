/*
 * Walks through the pages of a gallery window that is shown without a game, then through the
 * sample message that follows it. It checks that a tooltip stays, that the buttons of the links
 * page alter the text and bring an earlier one back, and that closing one window leads to the
 * next.
 */
#include "app/application.h"
#include "tests/playthrough/frame/playthrough.h"

namespace quintfell {

using Showing = Playthrough;

TEST_F(Showing, AnAuthorGoesThroughWindowsWithoutAGame) {
    // Both patterns are anchored at each end, so that each picks one window by its full name. They
    // must be set before the launch.
    nextLaunch().show = {"^window_gallery$", "^window_sample_message$"};
    launch();
    hover("Next");
    see(containing("A tooltip"));
    pass(3s);
    EXPECT_TRUE(sees(containing("A tooltip")));
    step("Buttons");
    for (const char* page : {"Values", "Lists", "Texts", "Motion"}) {
        tap(page);
        step(page);
    }
    tap("Links");
    for (const char* button : {"Hop", "Change", "Keep", "Change"})
        tap(button);
    see("A few words");
    tap("Recall");
    see(containing("Many more words"));
    step("links");

    back();
    see(window("window_sample_message"));
    seeNo(window("window_gallery"));
    tap("OK");
    seeNo(window("window_sample_message"));
    back();
    frames();
}

} // namespace quintfell
