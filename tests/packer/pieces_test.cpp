#include "core/serialization/json.h"
#include "core/serialization/yaml.h"
#include "tests/packer/content_folder.h"

#include <gmock/gmock.h>

namespace quintfell {

static const std::map<std::string, std::string> SMALL_KIT{
    {"kit/all.pieces.yaml", R"(text:
  takes: {text: ~, color: red}
  is: {type: text, res: $text, label: {color: $color, size: 20}, links: [own]}
box:
  needs: [width]
  takes: {title: ~, look: dot, children: [], rows: 2}
  is:
    size: $width - $rows * 10
    picture: ui_$look_a
    elements: [{when: $title, piece: text, text: $title}, $children, {unless: $children, empty: true}]
pair:
  is: [1, 2]
endless:
  is: {piece: endless}
)"},
    {"ui/dot/a.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 2 2'/>"},
    {"themes/shop/texts_shop.texts.yaml", "title: Shop"}};

TEST(Pieces, AreWrittenOutWithTheirParameters) {
    const std::vector<std::pair<std::string, std::string>> cases{
        {"{piece: text}", "{type: text, label: {color: 0xff0000, size: 20}, links: [own]}"},
        {"{piece: text, color: 7, label: {size: 9}, links: [more], format: {x: 1}}",
         "{type: text, label: {color: 7, size: 9}, links: [own, more], format: {x: 1}}"},
        {"{piece: box, width: 100}", "{size: 80, picture: ui_dot_a, elements: [{empty: true}]}"},
        {"{piece: box, width: 100, rows: 3, title: texts_shop_title, children: [a, {piece: pair}, [b]]}",
         "{size: 70, picture: ui_dot_a, elements: [{type: text, res: texts_shop_title, "
         "label: {color: 0xff0000, size: 20}, links: [own]}, a, 1, 2, [b]]}"},
        {"{piece: box, width: 20, title: {links: [name], color: 1}, children: [a]}",
         "{size: 0, picture: ui_dot_a, elements: [{type: text, label: {color: 1, size: 20}, links: [own, name]}, a]}"},
        {"{links: {piece: text}}", "{links: [{type: text, label: {color: 0xff0000, size: 20}, links: [own]}]}"},
        {"{a: $b, when: ~, c: 'ui_none', group: ui_none, name: Shop_ui, d: ui_dot_^index, res: ^text, backColor: "
         "^tint}",
         "{a: $b, when: ~, c: ui_none, group: ui_none, name: Shop_ui, d: ui_dot_^index, res: ^text, backColor: ^tint}"},
    };
    ContentFolder content(SMALL_KIT);
    for (const auto& [written, expected] : cases) {
        content.write("themes/shop/window_shop.yaml", written);
        content.pack();
        EXPECT_EQ(writeJson(content.description("window_shop")), writeJson(readYaml(expected))) << written;
    }
}

TEST(Pieces, AFaultNamesTheLineThatItsAuthorWrote) {
    const std::vector<std::pair<std::string, std::string>> cases{
        {"a: 1\npiece: nobody", "window/a.yaml:2: there is no piece 'nobody'"},
        {"a:\n  piece: box", "window/a.yaml:1: the piece 'box' needs 'width'"},
        {"piece: text\ntxet: 1", "window/a.yaml:2: the piece 'text' takes no 'txet'"},
        {"piece: box\nwidth: 1\ntitle: txts_shop", "window/a.yaml:3: there is no resource 'txts_shop'"},
        {"piece: box\nwidth: 1\nlook: dash", "window/a.yaml:3: there is no resource 'ui_dash_a'"},
        {"a:\n- ui_dot_a\n- ui_dash_^index", "window/a.yaml:3: there is no resource 'ui_dash_^index'"},
        {"piece: text\ncolor: mauve", "window/a.yaml:2: styles.css has no colour 'mauve'"},
        {"a: ui_dot_a\nname: txts_shop_title", "window/a.yaml:2: there is no resource 'txts_shop_title'"},
        {"piece: box\nwidth: 1\nrows: five", "window/a.yaml:3: 'rows' is a number, not 'five'"},
        {"a: [1]\na: 2", "window/a.yaml:2: the key 'a' stands here twice"},
        {"piece: endless", "kit/all.pieces.yaml:14: the piece 'endless' holds itself"},
    };
    ContentFolder content(SMALL_KIT);
    for (const auto& [written, expected] : cases) {
        content.write("window/a.yaml", written);
        EXPECT_THAT(content.fault(), testing::StartsWith(expected));
    }
    content.write("window/a.yaml", "a: 1");
    content.write("texts/shop.texts.yaml", "title: Store");
    EXPECT_THAT(content.fault(), testing::HasSubstr("there is another resource 'texts_shop_title'"));
}

TEST(Pieces, WhatTheProgramCarriesNamesNothingOfOtherPacks) {
    ContentFolder content(SMALL_KIT);
    content.write("boot/error.yaml", "picture: ui_dot_a");
    EXPECT_THAT(content.fault(), testing::StartsWith("boot/error.yaml:1: the program carries 'boot_error'"));

    content.write("packs.yaml", "- {name: boot, format: as, holds: [boot]}\n"
                                "- {name: frames, format: atlas, inside: boot}\n"
                                "- {name: library, format: swf}\n");
    content.pack();
    EXPECT_EQ(content.packOf(content.description("ui_dot_a")["atlas"].text())["compile"], "as");
}

} // namespace quintfell
