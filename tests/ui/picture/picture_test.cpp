#include "core/serialization/json.h"
#include "sandbox/web_server/web_server.h"
#include "tests/support/allocations.h"
#include "tests/support/control_stage.h"
#include "tests/support/picture_files.h"
#include "tests/support/pixels.h"
#include "tests/support/run_until.h"

namespace quintfell {

using PictureControls = ControlStage;

TEST_F(PictureControls, AnImageShowsWhatItIsGivenAndMakesRoomForALatePicture) {
    UIControlBase& image =
        make("{type: ui/image, animation: {resource: a}}, {type: ui/image, animation: {resource: d}}");
    EXPECT_EQ(row(), "ad  ");
    image.update(readYaml("src: b"));
    image.update(readYaml("src: ''"));
    EXPECT_EQ(film(1), "bd  |");

    TestResources::pending("late_picture");
    push(image, "late_picture");
    frames();
    TestResources::picture("late_picture", letterBitmap({"xyz"}));
    EXPECT_EQ(film(1), "xyzd|");
    image.update(UIColor{0});
    EXPECT_EQ(pixelAt(drawToBitmap(stage, 1, 1), 0, 0), Pixel{0x000000FF});

    EXPECT_EQ(sizeOf(make("{type: ui/image, animation: {resource: wide}, transform: {scale: 3.4}}")), (Size{11, 4}));
}

TEST_F(PictureControls, AProgressTakesWhateverReadsAsANumber) {
    const struct {
        UIData data;
        std::string_view shown;
    } cases[] = {
        {0.25, "baaa"},
        {UIPhase{0.75}, "bbba"},
        {UIPhaseRange{0, 1}, "bbbb"},
        {std::string(" 0.25 "), "baaa"},
        {std::string(" "), "aaaa"},
        {std::string("0.25 cats"), "bbaa"},
        {std::string("nan"), "bbaa"},
        {std::nan(""), "bbaa"},
        {true, "bbbb"},
        {false, "aaaa"},
        {UIAlpha{0}, "bbaa"},
    };
    for (const auto& [data, shown] : cases) {
        make("{type: ui/progress, value: 0.5, progressbar: {background: a, center: b, width: 4, height: 1}}")
            .update(data);
        EXPECT_EQ(row(), shown) << "kind " << data.index();
    }
}

TEST_F(PictureControls, AShowcaseTakesOnePictureOutAndTheNextIn) {
    track("go_out", {1, 2});
    track("come_in", {3, 1});
    UIControlBase& showcase =
        make("{type: ui/showcase, outTransition: {resource: go_out}, inTransition: {resource: come_in}}");
    push(showcase, "a");
    push(showcase, "a");
    EXPECT_EQ(film(1), "a   |");
    push(showcase, "c");
    push(showcase, "b");
    EXPECT_EQ(film(6), " a  |  a |   b|   b| b  |b   |");
}

TEST_F(PictureControls, AShowcaseComesToRestOnTheLastText) {
    track("vanish", {1, -1});
    track("come_in", {3, 1});
    const struct {
        std::vector<const char*> texts; // pushed one frame apart, after "a"; null pushes nothing
        std::string_view shown;
    } cases[] = {
        {{""}, "    "},
        {{"", nullptr, nullptr, nullptr, "a"}, "a   "},
        {{"", nullptr, nullptr, nullptr, "b"}, "b   "},
        {{"b", "a"}, "a   "},
        {{"b", nullptr, nullptr, ""}, "    "},
        {{"b", nullptr, nullptr, "c", "b"}, "b   "},
        {{"b", nullptr, nullptr, "c"}, "c   "},
    };
    for (const char* comeIn : {"", ", inTransition: {resource: come_in}"})
        for (const auto& [texts, shown] : cases) {
            UIControlBase& showcase =
                make(concat("{type: ui/showcase, outTransition: {resource: vanish}", comeIn, "}"));
            push(showcase, "a");
            for (const char* text : texts) {
                if (text)
                    push(showcase, text);
                frames();
            }
            frames(10);
            EXPECT_EQ(row(), shown) << testing::PrintToString(texts) << comeIn;

            push(showcase, "d");
            showcase.hide();
            frames(10);
            EXPECT_EQ(row(), "    ");
        }
}

TEST_F(PictureControls, AnAvatarPlaysItsLoadingAnimationUntilThePictureIsThere) {
    track("waiting", {0, 1}, "a", true);
    const auto face = globals.avatarOptions().cache->tryRegister("face", WebPicture::decode(pngFile({255, 0, 0, 255})));
    UIControlBase& avatar =
        make("{type: ui/avatar, img: {width: 2, height: 2}, sync: {composite: waiting, transform: {x: 2}}}");
    EXPECT_EQ(film(2), "   a|  a |");
    EXPECT_EQ(sizeOf(avatar), (Size{2, 2}));

    push(avatar, "face");
    frames();
    EXPECT_EQ(pixelAt(drawToBitmap(stage, 1, 1), 0, 0), Pixel{0xFF0000FF});
    EXPECT_EQ(row().find('a'), std::string::npos);
    push(avatar, "");
    EXPECT_EQ(film(1), "   a|");
}

TEST_F(PictureControls, AnExternalImageWaitsForItsDownloadAndForEverWhenThatFails) {
    WebServer web;
    web.route("/poster", [file = pngFile({255, 0, 0, 255})](const auto&, const auto& reply) {
        reply({.body = {file.begin(), file.end()}});
    });
    UIControlBase& image = make(concat("{type: ui/externalimage, img: {width: 2, height: 1, url: '", web.url("/poster"),
                                       "'}, sync: {animation: a, transform: {x: 3}}}"));
    const auto isShown = [&] { return pixelAt(drawToBitmap(stage, 2, 1), 1, 0) == Pixel{0xFF0000FF}; };
    EXPECT_EQ(row(), "   a");
    runUntil(isShown);
    EXPECT_EQ(row().back(), ' ');

    image.update(web.url("/nowhere"));
    bool hasFailed = false;
    runUntil([&] { return hasFailed = hasFailed || !complaints().empty(); });
    EXPECT_EQ(film(1), "   a|");
    EXPECT_EQ(sizeOf(image), (Size{2, 1}));
}

// Has a skeleton whose animations a to d each show the picture of that letter for three frames.
class SkeletonControl : public ControlStage {
protected:
    SkeletonControl() {
        std::string skin;
        std::string animations;
        for (const char* letter : {"a", "b", "c", "d"}) {
            const char* comma = skin.empty() ? "" : ",";
            skin += concat(comma, '"', letter, R"(": {"width": 8, "height": 8})");
            animations += concat(comma, '"', letter, R"(": {"slots": {"s": {"attachment": [{"time": 0, "name": ")",
                                 letter, R"("}, {"time": 0.1, "name": ")", letter, "\"}]}}}");
            TestResources::picture(concat("doll_", letter), letterBitmap(Letters(8, std::string(8, *letter))));
            describe(concat("play_", letter), concat("{skeleton: doll, animation: ", letter, "}"));
        }
        const Value doll =
            readJson(concat(R"({"bones": [{"name": "root"}], "slots": [{"name": "s", "bone": "root"}],)",
                            R"("skins": {"default": {"s": {)", skin, R"(}}}, "animations": {)", animations, "}}"));
        TestResources::binary("doll", skeletonRecord("doll", doll, {"a", "b", "c", "d"}));
    }
};

TEST_F(SkeletonControl, EntersIdlesPlaysItsEffectAndLeaves) {
    UIControlBase& doll = make("{type: ui/spine, inAnimation: play_a, animation: play_d, cyclic: true, "
                               "effectAnimation: play_c, outAnimation: play_d}");
    EXPECT_EQ(sizeOf(doll), (Size{8, 8}));
    push(doll, "play_b");
    doll.hide();
    frames(5);
    doll.show();
    EXPECT_EQ(film(8, 1), "a|a|a|b|b|b|b|b|");
    doll.update(UIEffectRequest{});
    EXPECT_EQ(film(4, 1), "c|c|c|b|");
    doll.handleWindowClosing();
    doll.update(UIEffectRequest{});
    EXPECT_EQ(film(5, 1), "d|d|d|d|d|");
}

TEST_F(SkeletonControl, MayBeRemovedAfterOneRound) {
    UIControlBase& doll = make("{type: ui/spine, animation: play_a, cyclic: true, removeWhenComplete: true}");
    doll.update(UIEffectRequest{});
    doll.handleWindowClosing();
    EXPECT_EQ(film(4, 1), "a|a|a| |");
    push(doll, "play_b");
    EXPECT_EQ(film(1, 1), "b|");
}

TEST_F(PictureControls, WhatIsGivenAgainCostsNothing) {
    make("{type: ui/image}, {type: ui/showcase}, {type: ui/progress, progressbar: {center: b, width: 4, height: 1}},"
         "{type: ui/rect, rect: {mc: a}}, {type: ui/text, label: {width: 90, height: 20, autowidth: true}},"
         "{type: ui/anchor, name: the_anchor_with_a_long_name_}, {type: ui/nodetransform}, {type: ui/noderect}");
    const std::vector<UIControlBase*> controls = controlsOf(window);
    const UIData again[] = {std::string("wide"), UIColor{0x808080}, UIPhase{0.3}, UISize{5, 5}, UIAlpha{0.5}};
    int arrangements = 0;
    const Subscription counting = window->setOnResUpdateCallBack([&] { ++arrangements; });
    const auto pass = [&] {
        for (UIControlBase* control : controls)
            for (const UIData& data : again)
                control->update(data);
        frames();
    };
    pass();
    pass();
    EXPECT_EQ(countAllocations(pass), 0U);
    EXPECT_EQ(arrangements, 1);
}

} // namespace quintfell
