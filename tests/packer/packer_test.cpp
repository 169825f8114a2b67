#include "core/serialization/amf3.h"
#include "core/text/concat.h"
#include "tests/packer/content_folder.h"
#include "tools/packer/picture_files.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;
using testing::HasSubstr;

static std::string svg(const std::string& viewBox, const std::string& inside) {
    return concat("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"", viewBox, "\">", inside, "</svg>");
}

static Bitmap pageOf(const ContentFolder& content, const std::string& picture) {
    const Value::Bytes png = content.fileOf(content.description(picture)["atlas"].text());
    return readPng({"", "", "", "", {png.begin(), png.end()}});
}

static std::vector<int> colorAt(const Bitmap& page, const Value& frame, int x, int y) {
    const std::uint8_t* pixel =
        page.at(static_cast<int>(frame["frameX"].number()) + x, static_cast<int>(frame["frameY"].number()) + y);
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

TEST(Packer, CutsTheMarginOffAPictureAndTellsWhereItWas) {
    const std::string dot = svg("-5 -5 20 10", "<rect class='red' x='1' y='-2' width='4' height='3'/>");
    ContentFolder content(
        {{"ui/icon/dot.svg", dot}, {"fine/dot.svg", dot}, {"ui/icon/_.yaml", "dot: {color: 0xff00ff}"}});
    content.pack();

    EXPECT_EQ(content.description("ui_icon_dot")["color"], 0xff00ff);
    const Value frame = content.description("ui_icon_dot")["frames"].list().at(0);
    EXPECT_EQ(frame["boundX"], -5);
    EXPECT_EQ(frame["boundWidth"], 20);
    EXPECT_EQ(frame["dx"], 1);
    EXPECT_EQ(frame["dy"], -2);
    EXPECT_EQ(frame["frameWidth"], 4);
    EXPECT_EQ(frame["frameHeight"], 3);

    const Value& source = content.index()["origRes"]["ui_icon_dot"];
    EXPECT_EQ(source, Value(ValueMap{{"l", Value::List{"common"}}, {"n", ""}, {"p", "ui/icon/dot.svg"}}));

    const Bitmap page = pageOf(content, "ui_icon_dot");
    EXPECT_THAT(colorAt(page, frame, 0, 0), ElementsAre(255, 0, 0, 255));
    EXPECT_THAT(colorAt(page, frame, -1, 3), ElementsAre(255, 0, 0, 255)) << "the border goes on outside";
    EXPECT_EQ(content.packOf("ui_page1")["size"]["width"], page.width);
    EXPECT_EQ(content.packOf("ui_page1")["preload"], true);

    const Value fine = content.description("fine_dot")["frames"].list().at(0);
    EXPECT_EQ(fine["scale"], 2);
    EXPECT_EQ(fine["frameWidth"], 40) << "stretched over its bound, so nothing may be missing";
}

TEST(Packer, DrawsAPictureAgainInEachOfItsSizes) {
    ContentFolder content({{"ui/dot.svg", svg("-10 -5 20 10", "<rect x='-10' y='-5' width='20' height='10'/>")},
                           {"ui/_.yaml", "dot: {sizes: [40]}"}});
    content.pack();

    const Value plain = content.description("ui_dot")["frames"].list().at(0);
    const Value large = content.description("ui_dot_40")["frames"].list().at(0);
    EXPECT_EQ(plain["boundWidth"], 20);
    for (const char* key : {"boundX", "boundY", "boundWidth", "boundHeight", "dx", "dy", "frameWidth", "frameHeight"})
        EXPECT_EQ(large[key].number(), 2 * plain[key].number()) << key;
    EXPECT_EQ(large["scale"], plain["scale"]);
}

TEST(Packer, CutsPanelsLettersAndFramesOutOfOneDrawing) {
    ContentFolder content(
        {{"ui/panel.svg", svg("0 0 30 20", "<rect class='red' width='30' height='20'/>")},
         {"ui/bar.svg", svg("0 0 30 20", "<rect class='red' width='30' height='20'/>")},
         {"ui/digits.svg", svg("0 0 20 20", "<g id='letter'><text y='15' font-size='16'>@</text></g>")},
         {"ui/turn.svg", svg("0 0 9 9", "<g id='frame1'><rect width='3' height='3'/></g><g id='frame2'><rect x='5' "
                                        "width='2' height='2'/></g>")},
         {"ui/_.yaml", "panel: {slices: {left: 4, top: 5, right: 6, bottom: 7}, horizontal: stretch}\n"
                       "bar: {slices: {left: 4, right: 6}}\n"
                       "digits: {letters: '1m%'}"}});
    content.pack();

    EXPECT_EQ(content.description("ui_panel")["br"], "ui_panel_br");
    EXPECT_EQ(content.description("ui_panel")["horizontal"], "stretch");
    const Value centre = content.description("ui_panel_mc")["frames"].list().at(0);
    EXPECT_EQ(centre["boundWidth"], 20);
    EXPECT_EQ(centre["boundHeight"], 8);
    EXPECT_EQ(content.description("ui_bar")["c"], "ui_bar_c");

    const Value::List alphabet = content.description("ui_digits")["alphabet"].list();
    ASSERT_EQ(alphabet.size(), 3u);
    EXPECT_EQ(alphabet[2]["char"], "%");
    const auto widthOf = [&](const Value& letter) {
        return content.description(letter["res"].text())["frames"].list().at(0)["boundWidth"].number();
    };
    EXPECT_GT(widthOf(alphabet[1]), widthOf(alphabet[0])) << "m is wider than 1";

    EXPECT_EQ(content.description("ui_turn")["frames"].list().size(), 2u);
    EXPECT_EQ(content.description("ui_turn")["frames"].list().at(1)["dx"], 5);
}

TEST(Packer, ADrawingThatTheGameDrawsGoesIntoALibraryWithItsStyles) {
    ContentFolder content({{"ui/fly.svg", svg("0 0 9 9", "<g id='frame1'/><g id='frame2'/>")},
                           {"ui/_.yaml", "fly: {kind: clip, color: 0xff00ff}"}});
    content.pack();
    const Value clip = readAmf3(content.fileOf("ui_fly"))["Embeds_common"]["ui_fly"];
    EXPECT_EQ(clip["kind"], "clip");
    EXPECT_EQ(clip["scale"], 1);
    const Value::Bytes& drawing = clip["data"].bytes();
    EXPECT_THAT(std::string(drawing.begin(), drawing.end()), HasSubstr(".red { fill: #ff0000 }"));
    EXPECT_EQ(content.description("ui_fly"), ValueMap({{"color", 0xff00ff}}));
}

TEST(Packer, WritesEachFormat) {
    const std::string picture = svg("0 0 8 8", "<rect class='red' width='8' height='8'/>");
    ContentFolder content({{"soft/a.svg", picture},
                           {"back/a.svg", picture},
                           {"boot/a.svg", picture},
                           {"texts/ui.texts.yaml", "ok: OK\nhello: {en: Hello, dev: Hi}"},
                           {"conf/timer.yaml", "period: 1000"}});
    content.pack();

    const Value::Bytes astc = content.fileOf("soft_page1");
    EXPECT_THAT(
        std::vector(astc.begin(), astc.begin() + 10),
        ElementsAre(0x13, 0xAB, 0xA1, 0x5C, 4, 4, 1, content.packOf("soft_page1")["size"]["width"].number(), 0, 0));
    const Value::Bytes webp = content.fileOf("back_page1");
    EXPECT_EQ(std::string(webp.begin() + 8, webp.begin() + 12), "WEBP");

    EXPECT_EQ(readAmf3(content.fileOf("texts_ui_hello", "dev"))["Embeds_dev"]["texts_ui_hello"], "Hi");
    EXPECT_EQ(readAmf3(content.fileOf("texts_ui_ok", "dev"))["Embeds_dev"]["texts_ui_ok"], "OK");
    EXPECT_TRUE(content.packOf("texts_ui_hello").isNone());
    EXPECT_EQ(content.index()["origRes"]["texts_ui_ok"],
              Value(ValueMap{{"l", Value::List{"dev", "en"}}, {"n", "ok"}, {"p", "texts/ui.texts.yaml"}}));
    EXPECT_EQ(content.description("conf_timer")["period"], 1000);
    EXPECT_EQ(content.packOf("boot_a")["compile"], "as");
}

TEST(Packer, PlacesThePartsOfACompositeInEachFrame) {
    ContentFolder content({{"ui/dot.svg", svg("0 0 2 2", "<rect width='2' height='2'/>")},
                           {"fx/fly.composite.yaml", "length: 4\n"
                                                     "parts:\n"
                                                     "- {picture: ui_dot, x: [[0, 0, step], [1, 5]], scale: 2}\n"
                                                     "- {slot: hat, from: 1, to: 3, delay: 1, rotation: 90}\n"
                                                     "- {picture: ui_dot, tags: [add], alpha: 0}\n"}});
    content.pack();

    const Value::Bytes record = content.animation("fx_fly");
    ByteReader reader(record);
    EXPECT_EQ(reader.i32(), 429);
    EXPECT_EQ(reader.i32(), 4);
    EXPECT_EQ(reader.u8(), 1);
    ASSERT_EQ(reader.i32(), 3);
    EXPECT_EQ(reader.text(reader.u16()), "ui_dot");
    EXPECT_EQ(reader.text(reader.u16()), "$slot$hat");
    EXPECT_EQ(reader.text(reader.u16()), "ui_dot$add");
    EXPECT_EQ(content.description("ui_dot$add")["atlas"], "ui_dot");

    const Value::Numbers placements = readAmf3(reader).numbers();
    EXPECT_THAT(readAmf3(reader).numbers(), ElementsAre(0, 9, 18, 33));
    EXPECT_THAT(std::vector(placements.begin() + 9, placements.begin() + 18), ElementsAre(1, 2, 0, 0, 2, 5, 0, 0, 0));
    EXPECT_EQ(placements[25], 1) << "the hat shows in frames 2 and 3, a frame late";
    EXPECT_NEAR(placements[27], 1, 1e-9) << "a quarter turn clockwise";
    EXPECT_EQ(reader.remaining(), 0u);
}

TEST(Packer, MovesAGroupOfPartsTogether) {
    ContentFolder content({{"ui/dot.svg", svg("0 0 2 2", "<rect width='2' height='2'/>")},
                           {"fx/walk.composites.yaml",
                            "left: {length: 1, parts: [&pair {parts: [{picture: ui_dot, x: 3}, {slot: hat, x: 1}]}]}\n"
                            "right:\n"
                            "  length: 2\n"
                            "  parts:\n"
                            "  - {x: [[0, 10, step], [1, 20]], scaleX: -1, slots: red, to: 2, parts: [*pair]}\n"}});
    content.pack();
    EXPECT_FALSE(content.animation("fx_walk_left").empty());

    const Value::Bytes record = content.animation("fx_walk_right");
    ByteReader reader(record);
    EXPECT_EQ(reader.i32(), 429);
    EXPECT_EQ(reader.i32(), 2);
    EXPECT_EQ(reader.u8(), 1);
    ASSERT_EQ(reader.i32(), 2);
    EXPECT_EQ(reader.text(reader.u16()), "ui_dot");
    EXPECT_EQ(reader.text(reader.u16()), "$slot$redhat");
    EXPECT_THAT(readAmf3(reader).numbers(), ElementsAre(1, -1, 0, 0, 1, 7, 0, 1, -1, 0, 0, 1, 9, 0, //
                                                        1, -1, 0, 0, 1, 17, 0, 1, -1, 0, 0, 1, 19, 0));
}

TEST(Packer, HangsTheLimbsOfASkeletonOnTheirJoints) {
    ContentFolder content(std::map<std::string, std::string>{
        {"cat/a/leg.svg", svg("-4 -2 8 20", "<rect class='silhouette red' y='4' width='2' height='9'/>")}});
    content.pack(); // keeps a page with the plain picture
    content.write("cat/a.skeleton.yaml", "bones: {root: {}, hip: {parent: root, y: 18}}\n"
                                         "slots: {line: {bone: hip, pictures: [leg_line]}, leg: {bone: hip}}\n"
                                         "animations:\n"
                                         "  kick:\n"
                                         "    bones: {hip: {rotate: [[0, 0], [15, 40, step], [30, 0]]}}\n"
                                         "    slots: {leg: {picture: [[0, leg], [20, none]]}}\n");
    content.pack();

    const Value::Bytes record = content.animation("cat_a");
    ByteReader reader(record);
    EXPECT_EQ(reader.i32(), 685);
    EXPECT_EQ(reader.text(reader.u16()), "cat_a");
    const Value skeleton = readAmf3(reader);
    EXPECT_EQ(reader.i32(), 2);
    EXPECT_EQ(reader.text(reader.u16()), "leg_line");

    const Value leg = skeleton["skins"]["default"]["leg"]["leg"];
    EXPECT_EQ(leg["x"], 0);
    EXPECT_EQ(leg["y"], -8) << "y points up, and the leg hangs down from its joint";
    EXPECT_EQ(leg["height"], 20);
    const Value kick = skeleton["animations"]["kick"];
    EXPECT_EQ(kick["bones"]["hip"]["rotate"].list().at(1)["time"], 0.5);
    EXPECT_EQ(kick["bones"]["hip"]["rotate"].list().at(1)["curve"], "stepped");
    EXPECT_TRUE(kick["slots"]["leg"]["attachment"].list().at(1)["name"].isNone());
    EXPECT_EQ(content.description("cat_a_kick")["duration"], 1);

    const Value limb = content.description("cat_a_leg")["frames"].list().at(0);
    EXPECT_EQ(limb["frameHeight"], 20) << "a limb keeps its margin";
}

static Value skeletonOf(const ContentFolder& content, const std::string& id) {
    const Value::Bytes record = content.animation(id);
    ByteReader reader(record);
    reader.i32();
    reader.text(reader.u16());
    return readAmf3(reader);
}

TEST(Packer, MakesASpeciesOfEachSkin) {
    const std::string coat = svg("0 0 4 4", "<rect class='fur' width='4' height='4'/>");
    ContentFolder content({{"styles.css", ".red { fill: #ff0000 } .furry { fill: #ff0000 }"},
                           {"cat/a/body.svg", coat},
                           {"cat/a/crown.svg", coat},
                           {"cat/a/nose.svg", svg("0 0 2 2", R"(<rect class="red furry" width="2" height="2"/>)")},
                           {"cat/a.skins.yaml", "plain: {colors: {fur: ff0000}}\n"
                                                "royal: {colors: {fur: 0000ff}, wears: {hat: crown}}"},
                           {"cat/a.skeleton.yaml", "bones: {body: {}}\n"
                                                   "slots: {body: {}, nose: {bone: body}, hat: {bone: body}}\n"
                                                   "animations: {sit: {length: 3}}"},
                           {"cat/anim.cats.yaml", "figure: cat_a\nhitArea: {width: 7}\nanimations: {sit: {}}"}});
    content.pack();

    const Value sit = content.description("cat_anim_sit");
    EXPECT_EQ(sit["hitArea"]["width"], 7);
    EXPECT_EQ(sit["animation"]["default"], "cat_a_sit");
    EXPECT_EQ(sit["animation"]["customs"].list().at(0),
              Value(ValueMap{{"species", "royal"}, {"resource", "cat_a_royal_sit"}}));
    EXPECT_EQ(content.description("cat_a_royal_sit")["skeleton"], "cat_a_royal");

    const Value royal = skeletonOf(content, "cat_a_royal")["skins"]["default"];
    EXPECT_EQ(royal["body"]["body"]["path"], "royal_body");
    EXPECT_EQ(royal["hat"]["crown"]["path"], "royal_crown");
    EXPECT_EQ(royal["nose"]["nose"]["path"], "nose");
    EXPECT_TRUE(skeletonOf(content, "cat_a")["skins"]["default"]["hat"].map().empty());
    EXPECT_TRUE(content.description("cat_a_plain_crown").isNone()) << "what isn't worn takes no room";

    const Value page = content.packOf("cat_page1");
    content.write("cat/a.skins.yaml",
                  "plain: {colors: {fur: 00ff00}}\nroyal: {colors: {fur: 0000ff}, wears: {hat: crown}}");
    content.pack();
    EXPECT_NE(content.packOf("cat_page1")["maxRevision"], page["maxRevision"]) << "a new colour is drawn";
}

TEST(Packer, GivesAFigureAPartWithAnimationsOfItsOwn) {
    ContentFolder content({{"cat/a/body.svg", svg("0 0 4 4", R"(<rect class="fur" width="4" height="4"/>)")},
                           {"cat/a.skins.yaml", "plain: {colors: {fur: ff0000}}\nroyal: {colors: {fur: 0000ff}}"},
                           {"cat/a.skeleton.yaml", "bones: {body: {}}\nslots: {body: {}}\n"
                                                   "animations: {puff: {bones: {body: {scale: 2}}}}"},
                           {"cat/king.skeleton.yaml", "figure: cat_a\nskin: royal\n"
                                                      "animations: {enter: {length: 3, poses: [puff]}}"}});
    content.pack();

    const Value king = skeletonOf(content, "cat_king");
    EXPECT_EQ(king["skins"]["default"]["body"]["body"]["path"], "royal_body");
    EXPECT_EQ(king["animations"]["enter"]["bones"]["body"]["scale"].list().at(0)["x"], 2);
    EXPECT_EQ(content.description("cat_king_enter")["skeleton"], "cat_king");
    EXPECT_TRUE(content.description("cat_king_puff").isNone());
}

TEST(Packer, RepeatsAPoseWhereAnAnimationHasNoKeysOfItsOwn) {
    ContentFolder content(std::map<std::string, std::string>{
        {"cat/a.skeleton.yaml", "bones: {root: {}, tail: {parent: root}}\n"
                                "poses: {wag: {bones: {tail: {rotate: [[0, 0], [3, 9], [6, 0]], scale: 2}}}}\n"
                                "animations:\n"
                                "  joy: {length: 16, poses: [wag], bones: {tail: {scale: 3}}}\n"
                                "  bow: {length: 16, bones: {root: {rotate: [[0, 9], [6, 0]]}}}"}});
    content.pack();

    const Value bones = skeletonOf(content, "cat_a")["animations"]["joy"]["bones"];
    std::string wagging;
    for (const Value& key : bones["tail"]["rotate"].list())
        wagging += concat(std::lround(key["time"].number() * 30), ":", key["angle"].toText(), " ");
    EXPECT_EQ(wagging, "0:0 3:9 6:0 9:9 12:0 15:9 ");
    EXPECT_EQ(bones["tail"]["scale"].list().at(0)["x"], 3);
    EXPECT_EQ(bones["root"]["rotate"].list().at(0)["time"], 16 / 30.0);
    const Value bow = skeletonOf(content, "cat_a")["animations"]["bow"]["bones"]["root"];
    EXPECT_EQ(bow["rotate"].list().back()["time"], 16 / 30.0);
}

TEST(Packer, HangsAnyPictureOnAFigure) {
    ContentFolder content(
        {{"ui/star.svg", svg("-2 -2 4 4", "<rect width='2' height='2'/>")},
         {"cat/a.skeleton.yaml", "bones: {root: {}}\nslots: {star: {bone: root, pictures: [ui_star]}}"}});
    content.pack();
    EXPECT_EQ(skeletonOf(content, "cat_a")["skins"]["default"]["star"]["ui_star"]["width"], 4);
    EXPECT_EQ(content.description("cat_a_ui_star")["atlas"], "ui_star") << "there the game looks for it";
}

TEST(Packer, GivesAResourceAnotherName) {
    ContentFolder content({{"cat/a.skeleton.yaml", "bones: {root: {}}\nanimations: {sit: {length: 30}}"},
                           {"fx/hop.composite.yaml", "length: 2"},
                           {"conf/timer.yaml", "period: 1000"},
                           {"names.yaml", "known_cat: cat_a_sit\nknown_hop: fx_hop\nknown_timer: conf_timer"}});
    content.pack();
    EXPECT_EQ(content.description("known_cat"),
              ValueMap({{"skeleton", "cat_a"}, {"animation", "sit"}, {"duration", 1}, {"res", "cat_a"}}))
        << "an animation, and its skeleton too";
    EXPECT_EQ(content.description("known_hop"), ValueMap({{"res", "fx_hop"}}));
    EXPECT_EQ(content.description("known_timer"), content.description("conf_timer"));
}

TEST(Packer, NamesTheFileAndLineOfAFault) {
    const std::vector<std::tuple<std::string, std::string, std::string>> cases{
        {"ui/a.svg", "<svg>\n<g>\n</svg>", "ui/a.svg:3: Start-end tags mismatch"},
        {"ui/a.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='3' height='3'/>", "ui/a.svg:1: the drawing needs"},
        {"ui/a.svg", svg("0 0 1 1", "\n<g class='red'/>\n<g class='red rde'/>"),
         "ui/a.svg:3: no style sheet has the class 'rde'"},
        {"ui/_.yaml", "\nfish: {sizes: [40]}", "ui/_.yaml:2: there is no file 'fish'"},
        {"ui/a.txt", "", "ui/a.txt: no kind of content ends in '.txt'"},
        {"conf/a.yaml", "b: 1\nc: [", "conf/a.yaml:2: "},
        {"fx/a.composite.yaml", "length: 2\nparts:\n- {picture: nobody}", "fx/a.composite.yaml:3: there is no picture"},
        {"conf/a.yaml", "color: '#ff0000'", "conf/a.yaml:1: styles.css has no colour"},
        {"fx/a.composite.yaml", "length: 2\nparts:\n- x: 1\n  why: 1", "fx/a.composite.yaml:4: unknown key 'why'"},
        {"fx/a.composite.yaml", "length: 2\nparts:\n- parts: []\n  slot: hat",
         "fx/a.composite.yaml:4: a group of parts has no slot of its own"},
        {"fx/a.composite.yaml", "length: 2\nparts:\n- x: [[0, 1], [0, 2]]",
         "fx/a.composite.yaml:3: a key must come later"},
        {"fx/a.skeleton.yaml", "bones:\n  a: {parent: b}", "fx/a.skeleton.yaml:2: bone 'b' must stand before"},
        {"fx/a.skeleton.yaml", "animations:\n  a: {poses: [b]}", "fx/a.skeleton.yaml:2: there is no pose 'b'"},
        {"fx/a.skeleton.yaml", "bones: {a: {}}\nposes: {b: {bones: {a: {rotate: [[-2, 1], [0, 3]]}}}}",
         "fx/a.skeleton.yaml:2: a key can't come before frame 0"},
        {"fx/a.skeleton.yaml", "bones: {a: {}}\nslots:\n  a: {pictures: [], color: red}", "fx/a.skeleton.yaml:3: "},
        {"fx/a.cats.yaml", "figure: cat_a\nanimations:\n  sti: {}",
         "fx/a.cats.yaml:3: there is no resource 'cat_a_sti'"},
        {"fx/a.emitter.xml", "<!-- -->\n<config/>", "fx/a.emitter.xml:2: an emitter begins with"},
        {"fx/a.emitter.xml", concat("<particleEmitterConfig a='", std::string(70'000, ' '), "'/>"),
         "fx/a.emitter.xml: a text of more than"},
        {"fx/a.synth.yaml", "voices:\n- {wave: square}", "fx/a.synth.yaml:2: a wave is"},
        {"texts/a.texts.yaml", "b: {dev: x}", "texts/a.texts.yaml:1: 'b' has no text in English"},
        {"font/a.font.yaml", "family: Nobody's Hand", "font/a.font.yaml:1: this machine has no font"},
        {"packs.yaml", "- {name: a, format: as}\n- {name: a, format: as}", "packs.yaml:2: each pack has a name"},
        {"packs.yaml", "- {name: a, format: zip}", "packs.yaml:1: unknown format 'zip'"},
        {"names.yaml", "\na: b", "names.yaml:2: there is no resource 'b'"},
    };
    for (const auto& [path, text, expected] : cases)
        EXPECT_THAT(ContentFolder(std::map<std::string, std::string>{{path, text}}).fault(), HasSubstr(expected))
            << path;

    const std::string picture = svg("0 0 1 1", "");
    ContentFolder drawnTwice({{"ui/icon/a.svg", picture}, {"ui/icon_a.svg", picture}});
    EXPECT_THAT(drawnTwice.fault(), HasSubstr("'ui_icon_a' is already drawn in"));
    ContentFolder misspelt({{"ui/a.svg", picture}, {"ui/_.yaml", "a: {size: [40]}"}});
    EXPECT_THAT(misspelt.fault(), HasSubstr("ui/_.yaml:1: unknown key 'size'"));
    ContentFolder sliced({{"ui/a.svg", svg("0 0 3 3", "")},
                          {"ui/_.yaml", "a: {slices: {left: 1, right: 1}}"},
                          {"fx/a.composite.yaml", "length: 2\nparts: [{picture: ui_a}]"}});
    EXPECT_THAT(sliced.fault(), HasSubstr("fx/a.composite.yaml:2: there is no picture 'ui_a'"));
    ContentFolder unquoted({{"ui/a.svg", picture}, {"ui/_.yaml", "a: {letters: 0123}"}});
    EXPECT_THAT(unquoted.fault(), HasSubstr("ui/_.yaml:1: letters stand in quotes"));
    ContentFolder naked({{"cat/a/b.svg", svg("0 0 1 1", "<g class='fur'/>")},
                         {"cat/a.skins.yaml", "a: {colors: {fur: ff0000}}\nb: {colors: {fru: ff0000}}"}});
    EXPECT_THAT(naked.fault(), HasSubstr("cat/a.skins.yaml:2: no drawing of this figure has the class 'fru'"));
    ContentFolder moving({{"boot/a.svg", svg("0 0 1 1", "<g id='frame1'/><g id='frame2'/>")}});
    EXPECT_THAT(moving.fault(), HasSubstr("boot/a.svg: only packs of pages"));
    ContentFolder blinking(
        {{"cat/a/eye.svg", picture},
         {"cat/a.skeleton.yaml", "bones: {eye: {}}\nslots: {eye: {}}\n"
                                 "poses: {blink: {slots: {eye: {picture: [[0, eye], [0, none]]}}}}"}});
    EXPECT_THAT(blinking.fault(), HasSubstr("cat/a.skeleton.yaml:3: a key must come later"));
    ContentFolder twice({{"conf/a.yaml", "b: 1"}, {"conf/a.texts.yaml", "b: 1"}, {"conf/a/b.yaml", "c: 1"}});
    EXPECT_THAT(twice.fault(), HasSubstr("there is another resource 'conf_a_b'"));
    ContentFolder loud(
        std::map<std::string, std::string>{{"fx/a.composite.yaml", "length: 2"}, {"fx/a.synth.yaml", "voices: [{}]"}});
    EXPECT_THAT(loud.fault(), HasSubstr("there is another resource 'fx_a'"));
}

TEST(Packer, KeepsTheRevisionOfWhatDidNotChange) {
    ContentFolder content({{"ui/a.svg", svg("0 0 8 8", "<rect width='8' height='8'/>")},
                           {"cat/a.svg", svg("0 0 8 8", "<rect width='8' height='8'/>")}});
    content.pack();
    const Value ui = content.packOf("ui_page1");
    const Value cat = content.packOf("cat_page1");
    const auto written = std::filesystem::last_write_time(content.client() / ui["filePath"].text());

    content.write("cat/a.svg", svg("0 0 8 8", "<rect width='6' height='8'/>"));
    content.pack();
    EXPECT_EQ(content.packOf("ui_page1"), ui);
    EXPECT_EQ(std::filesystem::last_write_time(content.client() / ui["filePath"].text()), written);
    EXPECT_NE(content.packOf("cat_page1")["maxRevision"], cat["maxRevision"]);
}

} // namespace quintfell
