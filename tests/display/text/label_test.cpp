/*
 * Checks how Label and BitmapLabel get their text and size, and what they do when a font or
 * picture is wrong or comes late. Label is measured with a real font, so its widths are compared
 * with each other. BitmapLabel takes its letters from pictures of known size, found through a
 * finder that the tests set and take back, so its bounds and columns can be given exactly.
 */
#include "core/events/events_queue.h"
#include "core/serialization/archive.h"
#include "core/serialization/read_file.h"
#include "display/text/bitmap_label.h"
#include "graphics/tree_painter.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/test_resources.h"

#include <cstdlib>

namespace quintfell {

using testing::Contains;

namespace {

// Adds a font. It reaches the device through a cache, which must not be the cache of the user who runs the tests.
void addFont() {
    // The folder is static, so it stays until the program ends, and later calls set the same path.
    // The variable must be set before the font is added.
    static const TemporaryFolder cache;
    setenv("XDG_CACHE_HOME", cache.path().c_str(), 1);
    TestResources::asset("font_default", "font", readFile("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"),
                         ValueMap{{"name", "DejaVu Sans"}});
}

// Returns a font of plain pictures: "1" is 10 wide and 20 high, "2" is 12 by 15 and moved to the left.
std::shared_ptr<BitmapLabelFont> digits() {
    const auto plain = [](int width, int height) {
        return Bitmap{width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width * height * 4), 255)};
    };
    TestResources::picture("digits_1", plain(10, 20));
    TestResources::picture("digits_2", plain(12, 15), ValueMap{{"dx", -1}});
    TestResources::pending("digits_euro");
    TestResources::description("digits", ValueMap{{"alphabet", Value::List{
                                                                   ValueMap{{"char", "1"}, {"res", "digits_1"}},
                                                                   ValueMap{{"char", "2"}, {"res", "digits_2"}},
                                                                   ValueMap{{"char", "\u20AC"}, {"res", "digits_euro"}},
                                                                   ValueMap{{"char", "4"}, {"res", "digits_none"}},
                                                               }}});
    return std::make_shared<BitmapLabelFont>("digits");
}

} // namespace

TEST(Label, ShowsTheFirstOfItsTextsAndFollowsIt) {
    addFont();
    TestResources::text("texts_long", "a long text");
    const ValueMap box{{"width", 200}, {"height", 30}, {"autowidth", true}};
    // The texts are taken by value, because the common box is added to them.
    const auto widthWith = [&](ValueMap texts) {
        for (const auto& [key, value] : box)
            texts.set(key, value);
        return Label::create(Archive(texts))->bounds().width;
    };
    const double wide = widthWith({{"text", "a long text"}});
    EXPECT_GT(wide, widthWith({{"text", "short"}}));
    // "res" goes before "text" when both are given.
    EXPECT_EQ(widthWith({{"res", "texts_long"}, {"text", "short"}}), wide);
    EXPECT_EQ(widthWith({}), 4);

    ValueMap description = box;
    description.set("res", "texts_changing");
    TestResources::pending("texts_changing");
    const auto label = Label::create(Archive(description));
    int layouts = 0;
    const Subscription updated = label->setOnResUpdateCallBack([&] { ++layouts; });
    EXPECT_EQ(label->bounds().width, 4);
    TestResources::text("texts_changing", "a long text");
    EXPECT_EQ(label->bounds().width, wide);
    // The same text again must not cause another layout, so the count stays at 1.
    TestResources::text("texts_changing", "a long text");
    EXPECT_EQ(layouts, 1);
}

TEST(Label, SaysWhatItsDescriptionLacks) {
    addFont();
    TestResources::description("font_nameless", ValueMap());
    TestResources::pending("font_late");
    const struct {
        ValueMap description;
        std::vector<std::string> lines;
    } cases[] = {
        {{{"width", 100}, {"autosize", true}}, {}},
        {{{"width", 100}}, {"E Not specified width or height in Label.create(ar)"}},
        {{{"width", 1}, {"height", 1}, {"fontref", "font_nameless"}},
         {"E [Label] no font is specified for fontref: font_nameless"}},
        {{{"width", 1}, {"height", 1}, {"fontref", "font_late"}}, {"E [Label] fontref is not available:font_late"}},
    };
    for (const auto& [description, lines] : cases) {
        Log log;
        const auto label = Label::create(Archive(description));
        EXPECT_EQ(log.take(), lines);
        // A label is made in spite of the errors, and has some height.
        EXPECT_GE(label->bounds().height, 4);
    }
}

TEST(BitmapLabel, PlacesAlignsAndTintsItsLetters) {
    // The finder is shared by all bitmap labels, so it is taken back at the end of the test. This
    // one gives the same font for whatever name it is asked.
    BitmapLabelFont::setFinder([font = digits()](std::string_view) { return font; });
    // With a spacing of 2 the "2" would start at 12, but its dx of -1 moves it to 11, and it ends
    // at 23. The width is 10 + 2 + 12 = 24. Letters that the font lacks take no room and no
    // spacing. Centred in 41, the "1" starts at 31 / 2, rounded down to 15. A maxWidth of 5 halves
    // it in both directions. At the bottom of 30 it covers rows 10 to 30, so row 5 is empty.
    const struct {
        const char* text;
        ValueMap description;
        Rectangle bounds;
        std::vector<int> shown; // the columns that the letters cover
    } cases[] = {
        {"12", {}, {0, 0, 24, 20}, {0, 10, 11, 23}},
        {"?1?", {{"x", 3}, {"y", 1}}, {3, 1, 10, 20}, {3, 13}},
        {"1", {{"width", 41}, {"align", "center"}}, {0, 0, 41, 20}, {15, 25}},
        {"1", {{"width", 41}, {"align", "right"}}, {0, 0, 41, 20}, {31, 41}},
        {"12", {{"maxWidth", 24}}, {0, 0, 24, 20}, {0, 10, 11, 23}},
        {"1", {{"maxWidth", 5}}, {0, 0, 5, 10}, {0, 5}},
        {"1", {{"height", 30}}, {0, 0, 10, 30}, {0, 10}},
        {"1", {{"height", 30}, {"valign", "bottom"}}, {0, 0, 10, 30}, {}},
        {"1", {{"alpha", 0}}, {0, 0, 10, 20}, {}},
        {"", {}, {0, 0, 0, 0}, {}},
    };
    // Copies the case, because its description is completed below.
    for (auto [text, description, bounds, shown] : cases) {
        description.set("spacing", 2);
        description.set("color", 0xFF0000);
        const auto label = BitmapLabel::createWithText(Archive(description), text);
        // Must change nothing: the expected bounds are those of the first text, not of a "2".
        label->updateHtml("<b>2</b>");
        EXPECT_EQ(label->bounds(), bounds) << text;

        const Bitmap bitmap = drawToBitmap(label->node(), 50, 30);
        // Holds the columns where row 5 changes between empty and covered. An odd number of edges
        // means that a letter is open, so a covered column adds an edge when the number is even,
        // and an empty one when it is odd.
        std::vector<int> edges;
        for (int x = 0; x < bitmap.width; ++x)
            if ((bitmap.at(x, 5)[3] != 0) != (edges.size() % 2 == 1))
                edges.push_back(x);
        EXPECT_EQ(edges, shown) << text;
        EXPECT_EQ(pixelAt(bitmap, shown.empty() ? 0 : shown[0], 5), Pixel{shown.empty() ? 0 : 0xFF0000FF});
    }
    BitmapLabelFont::setFinder(nullptr);
}

TEST(BitmapLabel, ShowsPicturesThatComeLater) {
    Log log;
    BitmapLabelFont::setFinder([font = digits()](std::string_view name) { return name == "digits" ? font : nullptr; });
    EXPECT_THAT(log.take(), Contains("E [BitmapLabelFont][Can't load frame for 4 ]"));
    const auto label = BitmapLabel::createWithText(Archive(ValueMap{{"font", "digits"}}), "1\u20AC");
    // The label's bounds are read after the queue has run, here and when the picture has come.
    EventsQueue::instance().processAll();
    EXPECT_EQ(label->bounds().width, 10);
    int layouts = 0;
    const Subscription updated = label->setOnResUpdateCallBack([&] { ++layouts; });
    TestResources::picture("digits_euro", Bitmap::transparent(5, 5));
    EventsQueue::instance().processAll();
    // The late sign adds its 5 to the 10 of the "1". No spacing is given here.
    EXPECT_EQ(label->bounds().width, 15);
    EXPECT_EQ(layouts, 1);

    EXPECT_EQ(BitmapLabel::createWithText(Archive(ValueMap{{"font", "unknown"}}), "1")->bounds(), Rectangle());
    BitmapLabelFont::setFinder(nullptr);
}

} // namespace quintfell
