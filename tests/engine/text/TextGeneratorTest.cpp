/*
 * Lays out text in the sample font and checks the vertices, characters and lines that come of it,
 * and also Markup and Font, on which the layout rests. Each UTF-16 unit owns four vertices from
 * its index times four on, even if it belongs to a tag or is a blank; what is not drawn has no
 * area. The helpers read the result of the last Lay, so that call comes first. Each test loads the
 * font anew and makes it the default, by which the generator finds it.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/text/Markup.h"
#include "engine/text/TextGenerator.h"
#include "tests/engine/text/SampleFont.h"

namespace engine {
namespace {

class TextTest : public testing::Test {
protected:
    TextTest() {
        Font::SetDefault(&font);
        settings.size = 20;
        settings.extents = {200, 100};
        // The pivot is the origin of the room: with 0, 0 it reaches from 0 to 200 to the right and
        // from 0 to 100 upwards.
        settings.pivot = {0, 0};
    }
    ~TextTest() override {
        DestroyNow(&font);
        DeletePending();
    }

    // Keeps the text, as Unit and Seen compare its letters with the vertices. The result is the
    // one generator of the fixture, so the next call changes it.
    const TextGenerator& Lay(std::u16string_view units) {
        text = units;
        generator.Populate(text, settings);
        return generator;
    }

    /// The corners of a unit, as a rectangle.
    Rect Quad(std::size_t unit) const {
        // The corners go round from the upper left over the upper right and lower right to the
        // lower left, so 3 and 1 span the rectangle and the other two are checked against them.
        const UiVertex* corners = &generator.Vertices()[unit * 4];
        const Vector3 from = corners[3].position;
        const Vector3 size = corners[1].position - from;
        EXPECT_EQ(corners[0].position, from + Vector3(0, size.y, 0));
        EXPECT_EQ(corners[2].position, from + Vector3(size.x, 0, 0));
        return {from.x, from.y, size.x, size.y};
    }
    /// Where a letter is seen in the text.
    std::size_t Unit(char16_t letter) const {
        // Letters within tags have no width and are passed over, such as the c of "color". The
        // letter has to be seen somewhere, for the search has no other end.
        std::size_t unit = text.find(letter);
        while (Quad(unit).width == 0) unit = text.find(letter, unit + 1);
        return unit;
    }
    /// The units that have area.
    std::u16string Seen(std::u16string_view units) {
        Lay(units);
        std::u16string seen;
        for (std::size_t i = 0; i < text.size(); ++i) {
            if (Quad(i).width > 0 && Quad(i).height > 0) seen += text[i];
        }
        return seen;
    }

    /// How much ink the texture holds where a unit takes its picture from.
    float Ink(std::size_t unit) {
        const UiVertex* corners = &generator.Vertices()[unit * 4];
        const Texture& texture = font.GlyphTexture();
        // uv0 is a fraction of the texture: 0.25 of 512 pixels is pixel 128. Rounding finds it
        // even where the product falls just short of a whole number.
        const auto pixel = [](float part, int size) {
            return ToInt(std::round(part * static_cast<float>(size)));
        };
        float ink = 0;
        for (int y = pixel(corners[3].uv0.y, texture.Height());
             y < pixel(corners[1].uv0.y, texture.Height()); ++y) {
            for (int x = pixel(corners[3].uv0.x, texture.Width());
                 x < pixel(corners[1].uv0.x, texture.Width()); ++x) {
                ink += texture.GetPixel(x, y).a;
            }
        }
        return ink;
    }

    // Loaded before the constructor's body hands it to SetDefault. Although it is a reference, the
    // fixture owns it, and its destructor destroys it.
    Font& font = LoadSampleFont();
    TextSettings settings;
    TextGenerator generator;
    std::u16string text;  // that was laid out last
};

TEST_F(TextTest, EveryUnitHasFourVerticesAndOnlyLettersAreSeen) {
    std::u16string deep;
    // 3000 tags that are not closed: nesting may neither hide the letter after them nor exhaust
    // the stack.
    for (int i = 0; i < 1000; ++i) deep += u"<b><color=#f00><size=30>";
    const std::u16string half(1, char16_t{0xD83D});
    // A letter of several units is drawn at its first one: of a surrogate pair just the first half
    // is seen, and of an e with accents just the e.
    const struct {
        std::u16string text;
        std::u16string seen;
    } cases[] = {
        {u"", u""},
        {u"a b\tc\r\nd", u"abcd"},
        {u"<b>a</b><i>b</i><size=9>c</size><color=#11223344>灯</color>", u"abc灯"},
        {u"\xD83D\xDE00!", half + u"!"},                     // a pair is one letter
        {u"\xDE00" + half + u"a", u"\xDE00" + half + u"a"},  // halves are letters of their own
        {half, half},
        {u"a\u200Bb\uFEFF", u"ab"},
        {u"xe\u0301e\u0302\u0301か\u3099", u"xeeか"},  // with what is composed of them
        {u"<color=nothing>a</size></color></color>b<size=", u"ab<size="},
        {u"1 < 2 <c> <quad", u"1<2<c><quad"},
        {deep + u"x", u"x"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.text.substr(0, 40)));
        // A known tag is hidden even if its colour is nonsense or it closes nothing. Unknown tags,
        // and those without an end, are shown as text.
        EXPECT_EQ(Seen(c.text), c.seen);
        EXPECT_EQ(generator.Vertices().size(), c.text.size() * 4);
        // One more than there are units, for the cursor behind the last letter.
        EXPECT_EQ(generator.Characters().size(), c.text.size() + 1);
        EXPECT_FALSE(generator.Lines().empty());
    }
    settings.richText = false;
    EXPECT_EQ(Seen(u"<b>a</b>"), u"<b>a</b>");
}

TEST_F(TextTest, MarkupChangesTheLettersWithinIt) {
    settings.color = {1, 1, 1, 0.5f};
    Lay(u"a<color=#FF000080>b<color=#00F>c</color>d</color>e");
    const auto color = [&](char16_t letter) {
        return generator.Vertices()[Unit(letter) * 4].color;
    };
    // Half of 255 is 127.5, rounded to 128.
    EXPECT_EQ(color(u'a').a, 128);
    EXPECT_EQ(color(u'b').g, 0);
    // The tag's 80 is hexadecimal for 128, and half of it is 64.
    EXPECT_EQ(color(u'b').a, 64);  // the text fades with all its parts
    EXPECT_EQ(color(u'c').r, 0);
    // Three digits are the short form, so F stands for FF.
    EXPECT_EQ(color(u'c').b, 255);
    // Closing the inner colour brings back the red around it, and closing that the white of the
    // settings.
    EXPECT_EQ(color(u'd').r, 255);
    EXPECT_EQ(color(u'd').b, 0);
    EXPECT_EQ(color(u'e').b, 255);

    Lay(u"a<size=40>a</size><b>a</b>");
    // Units count the tags as well: the size tag fills 1 to 9, so the second a is unit 10, and the
    // bold one is unit 21.
    EXPECT_NEAR(Quad(10).height, Quad(0).height * 2, 4);
    EXPECT_GT(Ink(21), Ink(0) * 1.1f);
    // The base line is one.
    EXPECT_NEAR(Quad(10).y, Quad(0).y, 1);
}

TEST_F(TextTest, EscapedTextIsShownAsItIsWithinMarkup) {
    settings.extents = {2000, 100};
    for (const std::string name : {"<b></b>", "</color>", "<<size=9>>", "[item:1]", "a<", "Zoë"}) {
        // The closing tag follows the name directly, so a name that ends with an opening bracket
        // must not run into it.
        EXPECT_EQ(Seen(ToUtf16("<color=#F00>" + Markup::Escape(name) + "</color>")), ToUtf16(name));
    }
    EXPECT_EQ(Markup::Escape("[item:1]").find("[item:"), std::string::npos) << "nor a chat tag";
    // Each control character becomes one blank, so the tab and the delete character leave two at
    // the end.
    EXPECT_EQ(Markup::Escape("Ann\nIlva:\t\x7F"), "Ann Ilva:  ") << "nor another line";
}

TEST_F(TextTest, BoxKeepsRoomAtTheFirstUnitOfItsTag) {
    const std::u16string text = u"a<quad name=smile size=40 width=1.5 />b";
    Lay(text);
    const Rect box = Quad(1);
    // The width is a factor of the size: 40 * 1.5 = 60.
    EXPECT_FLOAT_EQ(box.width, 60);
    EXPECT_FLOAT_EQ(box.height, 40);
    // Neighbours may overlap by up to 2, as the picture of a letter can reach a little beyond its
    // advance.
    EXPECT_GE(box.x, Quad(0).x + Quad(0).width - 2);
    EXPECT_GE(Quad(text.size() - 1).x, box.x + box.width - 2);
    EXPECT_GE(generator.Lines()[0].height, 40);
    EXPECT_EQ(generator.Vertices()[4].color.a, 0);  // it is not painted
}

// Links are found by the vertices from the first unit of their markup to the last: where one lies
// left of all before it, the link has gone on to another line.
TEST_F(TextTest, TagsStandWithWhatTheyEnclose) {
    // Counts the pieces of a link: it starts with the first vertex and adds one for each vertex
    // further left than all before. Vertices of tags count too, so a tag that was left at the
    // start of the room would show up as one piece too many.
    const auto pieces = [&](std::u16string_view before, std::u16string_view link) {
        Lay(std::u16string(before) + std::u16string(link) + u" next");
        int count = 1;
        float left = generator.Vertices()[before.size() * 4].position.x;
        for (std::size_t i = before.size() * 4; i < (before.size() + link.size()) * 4; ++i) {
            const float x = generator.Vertices()[i].position.x;
            if (x >= left) continue;
            ++count;
            left = x;
        }
        return count;
    };
    // Room for "next" and two Chinese letters, with 5 to spare, but not for a third.
    settings.extents.x = TextGenerator::PreferredWidth(u"next灯笼", settings) + 5;
    for (const std::u16string link : {u"灯笼", u"<b>灯笼</b>", u"<color=#fff><i>jj</i></color>"}) {
        SCOPED_TRACE(testing::PrintToString(link));
        EXPECT_EQ(pieces(u"", link), 1);
        EXPECT_EQ(pieces(u"next", link), 1);
        EXPECT_EQ(pieces(u"next灯笼", link), 1);  // all of it in the next line
    }
    // Two of the four letters still fit behind "next", and the other two go to the next line.
    EXPECT_EQ(pieces(u"next", u"<b>灯笼守护</b>"), 2);

    settings.extents.x = TextGenerator::PreferredWidth(u"next", settings);
    Lay(u"next <b>link</b> next");
    ASSERT_EQ(generator.Lines().size(), 3u);
    // The opening tag, units 5 to 7, goes down with the word it encloses and does not stay behind
    // the blank.
    EXPECT_EQ(generator.Lines()[1].firstUnit, 5);
    EXPECT_EQ(generator.Lines()[2].firstUnit, 17);
    EXPECT_EQ(generator.Characters()[5].cursor, generator.Characters()[8].cursor);
    // The closing tag begins at unit 12 and stays in the line of the last letter, unit 11.
    EXPECT_EQ(generator.Characters()[12].cursor.y, generator.Characters()[11].cursor.y);
}

TEST_F(TextTest, LinesBreakWhereReadersExpectIt) {
    // Makes the room just wide enough for "widest" and cuts the text where the lines begin. Each
    // piece reaches to the first unit of the next line, so blanks and line breaks belong to the
    // line they end.
    const auto lines = [&](std::u16string_view text, std::u16string_view widest) {
        settings.extents.x = TextGenerator::PreferredWidth(widest, settings);
        Lay(text);
        std::vector<std::u16string> pieces;
        for (std::size_t i = 0; i < generator.Lines().size(); ++i) {
            const auto begin = static_cast<std::size_t>(generator.Lines()[i].firstUnit);
            const std::size_t end =
                i + 1 < generator.Lines().size()
                    ? static_cast<std::size_t>(generator.Lines()[i + 1].firstUnit)
                    : text.size();
            pieces.emplace_back(text.substr(begin, end - begin));
        }
        return pieces;
    };
    using Pieces = std::vector<std::u16string>;
    // Spaces hang over the end of the line.
    EXPECT_EQ(lines(u"one two   three", u"one two"), (Pieces{u"one two   ", u"three"}));
    EXPECT_EQ(lines(u"灯笼守护者", u"灯笼守"), (Pieces{u"灯笼守", u"护者"}));
    // A comma may not begin a line, so the letter before it goes down as well and leaves two in
    // the first line.
    EXPECT_EQ(lines(u"灯笼守，护者", u"灯笼守"), (Pieces{u"灯笼", u"守，护", u"者"}));
    // "Keep" would fit, but a word stays whole while there is a place to break before it.
    EXPECT_EQ(lines(u"灯笼Keeper", u"灯笼Keep"), (Pieces{u"灯笼", u"Keeper"}));
    // The word has no such place and is wider than the room, so it breaks after as many letters as
    // fit: 3, 3 and 2.
    EXPECT_EQ(lines(u"wwwwwwww", u"www"), (Pieces{u"www", u"www", u"ww"}));
    // A line break at the end opens one more line, which is empty.
    EXPECT_EQ(lines(u"a\n\nb\n", u"a"), (Pieces{u"a\n", u"\n", u"b\n", u""}));
    EXPECT_EQ(lines(u"a no\u00A0gap", u"a no ga"), (Pieces{u"a ", u"no\u00A0gap"}));
    EXPECT_EQ(lines(u"play\u200Bground", u"playgrou"), (Pieces{u"play\u200B", u"ground"}));
    // Only a line without any better place breaks at a no-break space, rather than in a word.
    EXPECT_EQ(lines(u"no\u00A0break", u"no brea"), (Pieces{u"no\u00A0", u"break"}));
    settings.wrap = false;
    EXPECT_EQ(lines(u"one two three", u"one"), (Pieces{u"one two three"}));
}

TEST_F(TextTest, PreferredSizeIsWhatTheTextNeeds) {
    const std::u16string text = u"The keeper, 守护者, <b>waits</b> at the <size=31>bridge</size>";
    // With factors such as 1.37 the sizes do not come out as whole pixels, and a small rounding
    // error could push the last word into a second line.
    for (const float pixels : {1.0f, 1.37f, 0.6f, 2.0f}) {
        SCOPED_TRACE(pixels);
        settings.pixelsPerUnit = pixels;
        // From the second round on, extents still holds the narrow room of the round before, which
        // must not matter here.
        const float width = TextGenerator::PreferredWidth(text, settings);
        settings.extents.x = width;
        EXPECT_EQ(Lay(text).Lines().size(), 1u);
        const float height = TextGenerator::PreferredHeight(text, settings);
        EXPECT_FLOAT_EQ(height, generator.Lines()[0].height);
        // One unit less has to break the line, or the width would have been more than the text
        // needs.
        settings.extents.x = width - 1;
        EXPECT_EQ(Lay(text).Lines().size(), 2u);
        EXPECT_GT(TextGenerator::PreferredHeight(text, settings), height);
    }
}

TEST_F(TextTest, TextStandsWhereTheAnchorSays) {
    // The origin is the middle of the upper edge: the room reaches from -100 to 100 and from 0
    // down to -100.
    settings.pivot = {0.5f, 1};
    for (int anchor = 0; anchor < 9; ++anchor) {
        SCOPED_TRACE(anchor);
        // The remainder by three is the column and the quotient the row: 5 is the right column of
        // the middle row. So part gives 1 across and 0.5 down, the share of the free room before
        // the text.
        settings.anchor = static_cast<TextAnchor>(anchor);
        Lay(u"MM\nM");
        const float width = generator.Lines()[0].width;
        const float height = generator.Lines()[0].height * 2;
        const auto part = [](int third) { return static_cast<float>(third) / 2; };
        EXPECT_NEAR(generator.Characters()[0].cursor.x, -100 + (200 - width) * part(anchor % 3), 1);
        EXPECT_NEAR(generator.Lines()[0].top, -(100 - height) * part(anchor / 3), 1);
        EXPECT_NEAR(generator.Lines()[1].top, generator.Lines()[0].top - height / 2, 0.01f);
    }
}

TEST_F(TextTest, TooMuchTextIsCutOrMadeSmaller) {
    const std::u16string text = u"one two three four five six seven eight nine ten eleven twelve";
    settings.extents = {80, 50};
    settings.cutHeight = true;
    Lay(text);
    EXPECT_EQ(generator.Lines().size(), 2u);
    EXPECT_EQ(generator.Vertices().size(), text.size() * 4);
    // What was cut off keeps its vertices, but they have no area.
    EXPECT_EQ(Quad(text.size() - 1).width, 0);
    settings.extents.y = 5;
    // The first line stays even in a room that is lower than it.
    EXPECT_EQ(Lay(text).Lines().size(), 1u);

    settings.cutHeight = false;
    settings.bestFit = true;
    settings.bestFitMin = 5;
    settings.extents = {80, 50};
    Lay(text);
    const auto bottom = [&] {
        return generator.Lines().back().top - generator.Lines().back().height;
    };
    EXPECT_GE(bottom(), 0);
    EXPECT_LT(bottom(), 15);  // nearly all room is used
    Lay(u"Remarkable");       // no word is broken to make it larger
    EXPECT_EQ(generator.Lines().size(), 1u);

    // At 0 the size of the settings is the largest allowed.
    settings.bestFitMax = 0;  // from its own size on
    const auto heightOf = [&](std::u16string_view units) { return Lay(units).Lines()[0].height; };
    const float height = heightOf(u"One");
    EXPECT_FLOAT_EQ(height, TextGenerator::PreferredHeight(u"One", settings));
    // At size 20 the word is wider than 80, so it shrinks, while "One" keeps its size.
    EXPECT_LT(heightOf(u"Remarkable"), height);
    const std::u16string marked = u"<size=18>Remarkable</size>";
    EXPECT_LT(heightOf(marked), TextGenerator::PreferredHeight(marked, settings));
    // A smallest size above the text's own 20 must not enlarge it.
    settings.bestFitMin = 30;  // never larger than its own
    EXPECT_FLOAT_EQ(heightOf(u"One"), height);
}

TEST_F(TextTest, WhatDoesNotFitEndsWithDots) {
    settings.ellipsis = true;
    const std::u16string text = u"The lanterns of the marsh";
    Lay(u".");
    const float dot = Quad(0).width;
    const float whole = TextGenerator::PreferredWidth(text, settings);
    // A fifth of the size, here 4: a text that is too wide by this much is still shown whole, and
    // from 5 on it gets dots.
    const float slack = static_cast<float>(settings.size) / 5;
    const struct {
        const char* name;
        bool wrap;
        Vector2 room;
        std::size_t lines;
        bool isWhole;
    } cases[] = {
        {"all of it fits", false, {whole, 30}, 1, true},
        {"a little longer than on another screen", false, {whole - slack, 30}, 1, true},
        {"a little too long", false, {whole - slack - 1, 30}, 1, false},
        {"two words that only just share a line", true, {whole - slack, 30}, 1, true},
        {"far too long", false, {whole / 2, 30}, 1, false},
        {"lines that fit", true, {whole / 2 + 9, 100}, 2, true},
        {"too many lines", true, {whole / 2 + 9, 30}, 1, false},
        {"no room at all", true, {1, 1}, 1, false},
        {"a word that is too long", true, {whole / 5, 100}, 4, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        settings.wrap = each.wrap;
        settings.extents = each.room;
        Lay(text);
        EXPECT_EQ(generator.Lines().size(), each.lines);
        std::size_t last = text.size() - 1;
        while (Quad(last).width == 0) --last;
        // The dots have no vertices of their own but take those of units of the text, so the last
        // three that are seen must be dots. Their width is compared with that of the dot measured
        // above.
        const bool hasDots = Quad(last).width == dot && Quad(last - 2).width == dot;
        // Exactly one of the two must hold: dots at the end or the whole text.
        EXPECT_NE(hasDots, each.isWhole);
        const float room = each.room.x + (each.isWhole ? slack : 0);
        if (room > 1) EXPECT_LE(generator.Lines().back().width, room + 0.1f);
    }
}

TEST_F(TextTest, GlyphsSurviveANewTexture) {
    // Static, as the delegate takes a plain function, which cannot capture a local variable.
    static int rebuilt;
    rebuilt = 0;
    Font::textureRebuilt.Add(Delegate<void(Font*)>::To<+[](Font*) { ++rebuilt; }>());
    Lay(u"Q灯");
    const float ink = Ink(1);
    EXPECT_GT(ink, 20);
    // More than any texture holds.
    for (char32_t letter = 0x4E00; letter < 0x5400; ++letter) {
        // A new frame for each letter, since within one frame the texture is rebuilt at most once,
        // as the end of this test checks.
        Time::NextFrame();
        const int before = rebuilt;
        font.Get(letter, 90);
        if (rebuilt == before) continue;
        // A rebuild moves the pictures, so the old vertices point to wrong places until the text
        // is laid out again. The same amount of ink then shows that the letter was drawn anew.
        Lay(u"Q灯");
        ASSERT_FLOAT_EQ(Ink(1), ink) << rebuilt;
    }
    EXPECT_GT(rebuilt, 4);

    // One text that asks for too much does not keep all others busy.
    rebuilt = 0;
    // Another size, so none of the 1536 letters is in the texture yet, and all of them are asked
    // for within one frame.
    for (char32_t letter = 0x4E00; letter < 0x5400; ++letter) font.Get(letter, 91);
    EXPECT_LE(rebuilt, 1);
    // The event is shared by all fonts, and the next test must not be counted.
    Font::textureRebuilt.Clear();
}

TEST_F(TextTest, ABoxStandsForAMissingLetter) {
    Font& small = LoadFont("tests/engine/text/OnlyA.otf");
    EXPECT_GT(small.Advance(U'A', 20), 5);
    // Advance tells with 0 that the letter is missing, while Get gives a box to draw.
    EXPECT_EQ(small.Advance(U'灯', 20), 0);
    EXPECT_GT(small.Get(U'灯', 20).quad.width, 5);  // a box tells that something is missing
    // A wide blank is missing as well, but it leaves room instead of a box.
    EXPECT_GT(small.Get(U'\u3000', 20).advance, 0);
    EXPECT_EQ(small.Get(U'\u3000', 20).quad.width, 0);
    // The word joiner and the no-break space show nothing, so the font need not have them.
    EXPECT_TRUE(small.CanDraw("A\u2060 A\u00A0"));
    EXPECT_FALSE(small.CanDraw("A灯"));
    EXPECT_TRUE(font.CanDraw("Zoe\u0308")) << "the letter with its accent is there";
    EXPECT_FALSE(font.CanDraw("Zo\u20DD"));
    DestroyNow(&small);

    const LogCapture log;
    EXPECT_EQ(Font::FromFile("none", SharedBytes("no font")), nullptr);
}

TEST_F(TextTest, EmojiCanBeReplaced) {
    using Parts = std::vector<std::string>;
    const struct {
        const char* text;
        Parts parts;
    } cases[] = {{"", {""}},
                 {"★ Zoë", {"★ Zoë"}},
                 {"Hi 🙂!", {"Hi ", "🙂", "!"}},
                 {"a👍🏽👩\u200D❤\uFE0F\u200D👨b", {"a", "👍", "", "👩", "b"}},
                 {"❤\uFE0F\u200D🔥\n", {"", "❤", "\n"}},
                 {"🇩🇪🏴\U000E0067\U000E0062\U000E0065\U000E006E\U000E0067\U000E007F1\uFE0F⃣",
                  {"", "🇩", "", "🏴", "1\uFE0F", "\u20E3", ""}},
                 {"\U0001FAFF\u200D♂\uFE0F new", {"", "\U0001FAFF", " new"}}};
    // The parts take turns, text at even places and emoji at odd ones, so an empty text stands
    // before an emoji at the start and between two neighbours. An emoji is named by its first code
    // point; skin colour, joined signs and the second half of a flag are dropped. With a key cap
    // the digit stays in the text, and the cap itself is the emoji.
    for (const auto& c : cases) EXPECT_EQ(font.SplitAtEmoji(c.text), c.parts) << c.text;
}

TEST_F(TextTest, NothingIsDrawnWithoutAFont) {
    Lay(u"Hello");
    Font::SetDefault(nullptr);
    EXPECT_EQ(Seen(u"Hello"), u"");
    // The five units keep their four vertices each, so code that counts on them still works
    // without a font.
    EXPECT_EQ(generator.Vertices().size(), 20u);
}

}  // namespace
}  // namespace engine
