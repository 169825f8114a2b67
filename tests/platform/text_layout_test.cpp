/*
 * Checks the way of a text from tags to pixels: RichText turns tags into spans, TextLayout wraps,
 * measures and draws them, Fonts adds a font out of bytes, and RecentTexts shares layouts of equal
 * texts. Most expectations compare measures with each other, such as a wrapped text with its
 * longest word, and so need no fixed pixel counts. The fonts have to be installed, since the
 * styles name DejaVu Sans and one test reads a DejaVu file from its usual Linux path.
 */
#include "core/serialization/read_file.h"
#include "core/text/bytes.h"
#include "platform/text/fonts.h"
#include "platform/text/recent_texts.h"
#include "platform/text/text_layout.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

#include <cstdlib>

namespace quintfell {

namespace {

TextStyle style(double size = 20, std::string font = "DejaVu Sans") {
    TextStyle style;
    style.font = std::move(font);
    style.size = size;
    return style;
}

// Gives no width to wrap within, so the tests take the result as the natural width of the text.
double widthOf(const std::string& text, const TextStyle& textStyle) {
    return TextLayout({text, {}}, textStyle).bounds().width;
}

// Returns each span as "text:marks".
std::vector<std::string> spansOf(const RichText& rich) {
    std::vector<std::string> spans;
    for (const RichText::Span& span : rich.spans) {
        // Spans count bytes and exclude their end: 4 to 8 in "one two three four" gives "two :".
        std::string marks = rich.text.substr(span.begin, span.end - span.begin) + ':';
        marks += span.bold ? "b" : "";
        marks += span.italic ? "i" : "";
        marks += span.underline ? "u" : "";
        // The colour is written as a decimal number, so #0000FF becomes "#255" and #000010 becomes
        // "#16".
        marks += span.color ? "#" + std::to_string(*span.color) : "";
        marks += span.size ? "/" + std::to_string(static_cast<int>(*span.size)) : "";
        spans.push_back(marks);
    }
    return spans;
}

} // namespace

TEST(RichText, ReadsTheTagsThatItKnowsAndShowsTheRest) {
    // Closing a tag ends only its own mark, even when tags overlap: after </b> the text " four" is
    // still italic. An inner font tag without a size keeps the outer 30, and closing it brings
    // back the outer colour. Unknown tags, unknown entities and a lone & or < stay as text. The
    // bytes D7 and A9 would form one letter side by side, but with a tag between them each is
    // replaced by itself. Stray closing tags, a colour given by name and a negative size leave no
    // mark.
    const struct {
        const char* html;
        const char* text;
        // Only marked stretches are listed, so the leading "one " of the first case has no entry.
        std::vector<std::string> spans;
    } cases[] = {
        {"one <b>two <i>three</b> four</i>", "one two three four", {"two :b", "three:bi", " four:i"}},
        {"<font color='#0000FF' size=\"30\">a<FONT COLOR=#000010>b</font>c</font>d",
         "abcd",
         {"a:#255/30", "b:#16/30", "c:#255/30"}},
        {"1<br>2<BR/>3<br />4", "1\n2\n3\n4", {}},
        {"&lt;b&gt; &amp; &#65;&#x20AC; &unknown; &#0; &", "<b> & A€ &unknown; &#0; &", {}},
        {"a < b > c <img src='x'> <", "a < b > c <img src='x'> <", {}},
        {"\xFF<b>\xD7</b>\xA9", "\uFFFD\uFFFD\uFFFD", {"\uFFFD:b"}},
        {"</b></font><font color='red' size='-3'>x</font>", "x", {}},
    };
    for (const auto& [html, text, spans] : cases) {
        const RichText rich = RichText::fromHtml(html);
        EXPECT_EQ(rich.text, text);
        EXPECT_EQ(spansOf(rich), spans) << html;
    }
}

TEST(RichText, AViewOfNothingIsAnEmptyText) {
    EXPECT_EQ(RichText::fromHtml({}).text, "");
}

TEST(TextLayout, WrapsAndAlignsWithinItsWidth) {
    const std::string text = "many short words and one unbelievablylongone";
    const double longest = widthOf("unbelievablylongone", style());
    // The longest word is 10 wider than the space. WORDS lets it stick out, while ANYWHERE breaks
    // it and so needs more height.
    const double width = longest - 10;
    const Rectangle words = TextLayout({text, {}}, style(), width, TextWrap::WORDS).bounds();
    const Rectangle anywhere = TextLayout({text, {}}, style(), width, TextWrap::ANYWHERE).bounds();
    EXPECT_NEAR(words.width, longest, 0.1);
    EXPECT_LE(anywhere.width, width);
    EXPECT_GT(anywhere.height, words.height);

    TextStyle brief = style();
    // With a limit of lines the text is cut to fit, so even WORDS keeps within the width here.
    brief.lines = 1;
    const Rectangle cut = TextLayout({text, {}}, brief, width, TextWrap::WORDS).bounds();
    EXPECT_LE(cut.width, width);
    EXPECT_LT(cut.height, words.height / 2);

    TextStyle right = style();
    right.align = TextAlign::RIGHT;
    const Rectangle aligned = TextLayout({"word", {}}, right, 300, TextWrap::WORDS).bounds();
    // The bounds enclose the word and not the whole 300, so their right edge touches 300 while
    // their width stays that of the word.
    EXPECT_NEAR(aligned.right(), 300, 0.1);
    EXPECT_NEAR(aligned.width, widthOf("word", right), 0.1);
}

TEST(TextLayout, StyleChangesTheMeasures) {
    TextStyle kerned = style();
    TextStyle plain = style();
    plain.kerning = false;
    // Kerning moves A and V closer together, as their slopes fit into each other.
    EXPECT_LT(widthOf("AVAVAV", kerned), widthOf("AVAVAV", plain));

    TextStyle spaced = style();
    spaced.leading = 7;
    const double height = TextLayout({"a\nb", {}}, style()).bounds().height;
    // Two lines have one gap between them, so the leading of 7 counts once.
    EXPECT_NEAR(TextLayout({"a\nb", {}}, spaced).bounds().height, height + 7, 0.1);

    EXPECT_NEAR(widthOf("text", style(40)), 2 * widthOf("text", style(20)), 0.1);
}

TEST(TextLayout, EveryCaretIsFoundAgainAtItsPlace) {
    // The accented letters take two bytes each, and places are byte offsets: "é" is at 3 and "na"
    // at 6.
    const std::string text = "caf\u00E9 na\u00EFve\nsecond line that wraps";
    const TextLayout layout({text, {}}, style(), 150, TextWrap::WORDS);
    // The line break makes two lines, and the width of 150 splits the second once more.
    EXPECT_EQ(layout.lineCount(), 3);
    for (const char* word : {"caf", "\u00E9", "na", "second", "line", "wraps"}) {
        const std::size_t place = text.find(word);
        const Rectangle caret = layout.caretAt(place);
        // A point just right of the caret, at half its height, is nearer to this place than to the
        // next one.
        EXPECT_EQ(layout.placeAt({caret.x + 1, caret.y + caret.height / 2}), place) << word;
    }
    const std::vector<Rectangle> area = layout.areaOf(text.find("line"), text.size());
    // The range runs over the wrap, so it needs one rectangle for each of its two lines.
    ASSERT_EQ(area.size(), 2U);
    EXPECT_NEAR(area[0].x, layout.caretAt(text.find("line")).x, 0.1);
    EXPECT_NEAR(area[1].right(), layout.caretAt(text.size()).x, 0.1);
}

// No letter is cut off: the drawing has transparent pixels along all edges, and lies where the layout says.
TEST(TextLayout, DrawsWholeLettersAtEveryScale) {
    for (const double scale : {1.0, 1.5, 2.0}) {
        // These letters reach far out: the ring of the Å to the top, the tails of j, g, y and Q to
        // the bottom, and the j in many fonts to the left of its start.
        const TextLayout layout({"j\u00C5gyQ", {}}, style());
        const auto [bitmap, place] = layout.draw(scale);
        ASSERT_GT(bitmap.width, 0);
        // The place is in units of the layout and the bitmap in pixels, so the scale leads from
        // one to the other.
        EXPECT_NEAR(place.width * scale, bitmap.width, 0.001);
        // Starting from the wrong ends makes bottom - top negative if nothing is drawn, and the
        // last check fails.
        int top = bitmap.height;
        int bottom = 0;
        for (int y = 0; y < bitmap.height; ++y)
            for (int x = 0; x < bitmap.width; ++x)
                if (bitmap.at(x, y)[3] > 0) {
                    EXPECT_TRUE(x > 0 && y > 0 && x < bitmap.width - 1 && y < bitmap.height - 1);
                    top = std::min(top, y);
                    bottom = std::max(bottom, y);
                }
        EXPECT_GE(place.y + top / scale, -1);
        EXPECT_LE(place.y + bottom / scale, layout.bounds().bottom() + 1);
        EXPECT_GT(bottom - top, 20 * scale);
    }
}

TEST(TextLayout, DrawsColoursMultipliedByAlpha) {
    // The full block fills its whole cell, so the middle pixel is covered completely and shows the
    // pure colour, in the order red, green, blue, alpha.
    const RichText rich = RichText::fromHtml("<font color='#FF0000'>\u2588</font>");
    const auto [bitmap, place] = TextLayout(rich, style()).draw(1);
    const std::uint8_t* middle = bitmap.at(bitmap.width / 2, bitmap.height / 2);
    EXPECT_THAT(std::vector(middle, middle + 4), testing::ElementsAre(255, 0, 0, 255));
    EXPECT_TRUE(TextLayout({"", {}}, style()).draw(1).bitmap.pixels.empty());
}

TEST(Fonts, TextsUseAFontOutOfBytes) {
    std::string font(textOf(readFile("/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf")));

    // The font gets a new name, so that a font of the device can't be used in its place.
    const std::string oldName = "DejaVu Sans Mono";
    // Both names have 16 characters. A different length would shift everything behind the name and
    // break the offsets in the font's tables.
    const std::string newName = "Quintfell Typing";
    // Font files also hold names in UTF-16 with the high byte first, so "De" is stored as 0, 'D',
    // 0, 'e'.
    const auto wide = [](const std::string& name) {
        std::string wideName;
        for (const char sign : name)
            wideName += {'\0', sign};
        return wideName;
    };
    for (const auto& [from, to] : {std::pair(oldName, newName), std::pair(wide(oldName), wide(newName))})
        for (std::size_t at = 0; (at = font.find(from, at)) != std::string::npos; at += from.size())
            font.replace(at, from.size(), to);

    const TemporaryFolder cache;
    // Whatever goes by this variable now keeps its cache in the temporary folder instead of the
    // user's.
    setenv("XDG_CACHE_HOME", cache.path().c_str(), 1);
    const auto recentWidth = [&](const std::string& text) {
        return RecentTexts::layOut(text, style(20, newName), 0, TextWrap::NONE).bounds().width;
    };
    // An unknown font is replaced by one with letters of different widths. Once the font with
    // equal widths is added, the same two texts must be laid out anew, so a layout remembered from
    // here would fail the check below.
    EXPECT_NE(recentWidth("iii"), recentWidth("www"));
    EXPECT_TRUE(Fonts::add(bytesOf(font)));
    EXPECT_EQ(recentWidth("iii"), recentWidth("www"));
    // The line break has no letter in the font, but must not count as missing.
    EXPECT_TRUE(Fonts::covers(newName, "letters, \u00FCmlauts\n"));
    EXPECT_FALSE(Fonts::covers(newName, "letters and \u732B"));
    EXPECT_FALSE(Fonts::add(bytesOf("no font")));
}

TEST(RecentTexts, ShareTheDrawingOfAnEqualTextUntilManyOthersHaveCome) {
    const auto layOut = [](const std::string& text, double size = 20, double width = 200) {
        return RecentTexts::layOut(text, style(size), width, TextWrap::WORDS);
    };
    // Both layouts are kept to the end, so their drawings stay alive and no new drawing can get
    // the same address by chance.
    const TextLayout once = layOut("once");
    const TextLayout often = layOut("often");
    // draw() returns a reference, so equal addresses mean that the drawing is shared.
    EXPECT_EQ(&layOut("once").draw(1), &once.draw(1));
    EXPECT_NE(&layOut("once", 21).draw(1), &once.draw(1));
    EXPECT_NE(&layOut("once", 20, 20).draw(1), &once.draw(1));
    const int width = once.draw(1).bitmap.width;
    EXPECT_GT(once.draw(2).bitmap.width, width);

    // A thousand other texts push "once" out. "often" is asked for after each of them and has to
    // stay, so what counts is the last use and not the age.
    for (int i = 0; i < 1000; ++i) {
        layOut(std::to_string(i));
        layOut("often");
    }
    EXPECT_NE(&layOut("once").draw(1), &once.draw(1));
    EXPECT_EQ(&layOut("often").draw(1), &often.draw(1));
}

} // namespace quintfell
