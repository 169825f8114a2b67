#include "tests/support/letter_cat.h"
#include "tests/support/ui_stage.h"
#include "world/movie/movie_screen.h"

namespace quintfell {

class Movies : public UIStage {
protected:
    Movies() {
        loadLetterCat();
        describe("conf_movie_screen", "{baseSize: {x: 1024, y: 768}, fadeDuration: 3}");
        screen.emplace(game.frameItems, stage, STAGE);
        m_observer = screen->statusChanged().addObserver([this] {
            told += concat(screen->isIdle() ? "idle" : screen->subtitleId(), screen->isOnPause() ? ". " : " ");
        });
    }

    void play(int count) {
        for (int i = 0; i < count; ++i) {
            screen->tick();
            frames();
        }
    }

    // Returns how many elements are leaving, and how many are in front.
    std::pair<int, int> elements() {
        const auto& layers = stage.children().back()->children();
        return {layers[0]->children().size(), layers[2]->children().size()};
    }

    std::optional<MovieScreen> screen;
    std::string told;

private:
    Subscription m_observer;
};

TEST_F(Movies, ScenesWaitForATapAndAnElementIsCarriedOverOnce) {
    describe("test_movie", R"(scenes:
        - {subtitle: one, elements: [{appear: move_e, stand: move_i, transit: a, next: b}, {appear: move_a, stand: move_i}]}
        - {subtitle: two}
        - {subtitle: empty})");
    screen->queueMovie("test_movie");
    play(10);
    EXPECT_EQ(told, "");
    screen->activate();
    play(2);
    tap({5, 5});
    EXPECT_EQ(told, "one ");
    play(5);
    tap({5, 5});
    EXPECT_EQ(elements(), std::pair(1, 1));
    EXPECT_EQ(screen->prevSubtitleId(), "one");
    play(6);
    EXPECT_EQ(elements(), std::pair(0, 1));
    screen->resume();
    EXPECT_EQ(elements(), std::pair(1, 0));
    play(1);
    screen->resume();
    EXPECT_EQ(told, "one one. two two. empty empty. idle ");
}

TEST_F(Movies, OneWithoutScenesIsOverAtOnceAndANewOneEndsAPause) {
    describe("test_no_movie", "{}");
    describe("test_movie", "scenes: [{subtitle: one}]");
    screen->activate();
    screen->queueMovie("test_no_movie");
    screen->queueMovie("test_movie");
    play(1);
    screen->queueMovie("test_movie");
    EXPECT_EQ(told, "idle one one. one ");
    EXPECT_EQ(complaints(), std::vector<std::string>{"W [MovieScreen][queueMovie] no scenes: test_no_movie"});
}

TEST_F(Movies, BarsFillWhatTheSceneLeaves) {
    for (const auto& [size, bar] :
         {std::pair<Size, Size>{{1280, 720}, {160, 720}}, {{768, 1024}, {768, 224}}, {{1024, 768}, {0, 768}}}) {
        screen->onResize(size);
        EXPECT_EQ(globals.namedSizes().get("movie/bars"), bar);
    }
}

} // namespace quintfell
