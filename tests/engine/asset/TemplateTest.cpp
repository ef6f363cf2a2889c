/*
 * Checks that ParseTemplate turns JSON text into a tree of scene objects, filling components
 * through their class descriptions. The fixture describes Book and names layer 5 before the first
 * test parses anything. Templates reach assets through a bundle opened from memory, which
 * therefore has to be open before the parsing. Two tests inspect an Instantiate copy, so that
 * references are seen to lead into the copy and not back to its source. Both unload their bundle
 * at the end, and a later case counts on Library/tale being absent.
 */
#include <gtest/gtest.h>

#include "engine/asset/Asset.h"
#include "engine/asset/Bundle.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

using namespace std::string_literals;

// Templates write these by the names given in DescribeBook, and any other name is logged as an
// error. ClassTest has a Side of its own; the unnamed namespaces keep the two types apart.
enum class Side { Left, Right };

// An element of Book::pages, there to show that a list of described structures is filled field by
// field, object references included.
struct Page {
    std::string title;
    Handle<SceneObject> panel;
};

/// What a widget calls when it is used.
struct Call {
    // A template gives this as an object path plus a component class, since one object can carry
    // several components.
    Handle<Component> target;
    std::string method;
    // Stays a Value until the call, when it is converted to what the method takes: the 3 in the
    // template reaches Turn as an int.
    Value argument;
};

// Holds one field for each way a template can fill a value: a list of structures, an enumerator,
// number lists for colour and rectangle, a plain number, an asset, a nested structure and a
// reference set through accessors.
class Book : public Component {
public:
    std::vector<Page> pages;
    Side side = Side::Left;
    Color cover;
    Rect area;
    float thickness = 1;
    Handle<TextAsset> text;
    Call onOpen;

    Book* Next() const { return next_.get(); }
    void SetNext(Book* next) { next_ = next; }

    void Turn(int count) { turned += count; }
    // Described as a property and not as a field, so a template that names it gets the error "Book
    // has no field turned".
    int turned = 0;

private:
    // Private, so the description reaches it through Next and SetNext instead of a member pointer.
    Handle<Book> next_;
};

/// The classes are described once for the process.
void DescribeBook() {
    Describe<Side>("Side").Enumerator("Left", Side::Left).Enumerator("Right", Side::Right);
    Describe<Page>("Page").Field<&Page::title>("title").Field<&Page::panel>("panel");
    Describe<Call>("Call")
        .Field<&Call::target>("target")
        .Field<&Call::method>("method")
        .Field<&Call::argument>("argument");
    // The strings are the keys that templates use and that the expected error lines quote, so
    // renaming one means changing both.
    Describe<Book>("Book")
        .Field<&Book::pages>("pages")
        .Field<&Book::side>("side")
        .Field<&Book::cover>("cover")
        .Field<&Book::area>("area")
        .Field<&Book::thickness>("thickness")
        .Field<&Book::text>("text")
        .Field<&Book::onOpen>("onOpen")
        .Field<&Book::Next, &Book::SetNext>("next")
        .Property<&Book::turned>("turned")
        .Method<&Book::Turn>("Turn");
}

class Template : public testing::Test {
protected:
    // Runs once, before the first test of the suite. Naming layer 5 is what lets "layer": "UI"
    // come out as 5.
    static void SetUpTestSuite() {
        DescribeBook();
        Layers::SetName(5, "UI");
    }
};

TEST_F(Template, FillsWhatItNames) {
    // Each name and content follows its length, low byte first, so a changed text needs a changed
    // count: "Library" has 7 characters and "once" has 4. The s suffix keeps the whole literal,
    // which would otherwise end at its first zero byte.
    Bundle* library = Bundle::OpenMemory(
        "VELT\1\0\0\0\7\0Library\1\0\0\0\4\0tale\4\0text\4\0\0\0once"s, "library");
    // The root's book refers to Panels and Panels/One, which appear only further down in the text,
    // so references cannot be resolved until the children exist.
    SceneObject* shelf = ParseTemplate(R"({
        "tag": "NPC", "layer": "UI", "static": true, "position": [1, 2, 3], "euler": [0, 90, 0],
        "components": [
            {"class": "Book", "enabled": false, "side": "Right", "cover": [1, 0.5, 0, 1],
             "area": [10, 20, 30, 40], "thickness": 2, "text": {"$asset": "Library/tale"},
             "next": {"$object": "Panels", "$component": "Book"},
             "pages": [{"title": "one", "panel": {"$object": "Panels/One"}},
                       {"title": "two", "panel": null}],
             "onOpen": {"target": {"$object": "Panels", "$component": "Book"},
                        "method": "Turn", "argument": 3}}
        ],
        "children": [
            {"name": "Panels", "scale": [2, 2, 2], "components": [{"class": "Book"}],
             "children": [{"name": "One", "active": false, "layer": 7}]}
        ]
    })",
                                       "Shelf");
    ASSERT_NE(shelf, nullptr);

    // Everything is looked at in a copy, which has to lead to its own parts.
    SceneObject& copy = Instantiate(*shelf);
    EXPECT_EQ(copy.Name(), "Shelf(Clone)");
    EXPECT_EQ(copy.Tag(), "NPC");
    EXPECT_EQ(copy.Layer(), 5);
    EXPECT_TRUE(copy.IsStatic());
    EXPECT_EQ(copy.GetTransform().LocalPosition(), Vector3(1, 2, 3));
    // A turn of 90 degrees about y swings forward onto the x axis. The angle passes through
    // floating-point trigonometry, hence the tolerance.
    EXPECT_NEAR(copy.GetTransform().Forward().x, 1, 1e-5f);
    SceneObject& panels = copy.GetTransform().FindChild("Panels")->Owner();
    SceneObject& one = panels.GetTransform().Child(0)->Owner();
    EXPECT_EQ(panels.GetTransform().LocalScale(), Vector3(2));
    EXPECT_FALSE(one.ActiveSelf());
    // One gives its layer as a number, where its root gives a name; both forms are accepted.
    EXPECT_EQ(one.Layer(), 7);

    const Book& book = *copy.Get<Book>();
    EXPECT_FALSE(book.Enabled());
    EXPECT_EQ(book.side, Side::Right);
    EXPECT_EQ(book.cover, (Color{1, 0.5f, 0, 1}));
    EXPECT_EQ(book.area, (Rect{10, 20, 30, 40}));
    EXPECT_EQ(book.thickness, 2);
    EXPECT_EQ(book.text->Bytes(), "once");
    // Compared with the book found under the copy, so a reference still pointing into shelf would
    // fail here.
    EXPECT_EQ(book.Next(), panels.Get<Book>());
    ASSERT_EQ(book.pages.size(), 2u);
    EXPECT_EQ(book.pages[0].title, "one");
    EXPECT_EQ(book.pages[0].panel.get(), &one);
    EXPECT_EQ(book.pages[1].panel, nullptr);

    // A control calls a method by its name with what the template holds for it.
    const Value argument = book.onOpen.argument;
    // Call takes a span of values; the pointer and the count 1 make one from the single argument.
    // The target is the book on Panels, whose count goes from 0 to 3.
    book.onOpen.target->GetClass().Call(book.onOpen.target.get(), book.onOpen.method,
                                        {&argument, 1});
    EXPECT_EQ(panels.Get<Book>()->turned, 3);

    DestroyNow(&copy);
    DestroyNow(shelf);
    library->Unload(true);
    DeletePending();
}

TEST_F(Template, ExtendsAnotherTemplate) {
    // The template that others extend. Its "next" path starts at its own root, so it must still
    // find Page when that root has become a child of Shelf.
    const std::string book = R"({
        "layer": "UI",
        "components": [{"class": "Book", "thickness": 2, "side": "Right",
                        "next": {"$object": "Page", "$component": "Book"}}],
        "children": [{"name": "Page", "components": [{"class": "Book", "thickness": 5}]},
                     {"name": "Mark"}]
    })";
    // The length before "template" is written in octal: \10 is 8, the number of its characters.
    std::string head = "VELT\1\0\0\0\7\0Library\1\0\0\0\4\0Book\10\0template"s;
    const auto size = static_cast<std::uint32_t>(book.size());
    // Appends the length of the content as four bytes, lowest first; a size of 300 would give 44,
    // 1, 0, 0.
    for (int shift = 0; shift < 32; shift += 8) head += static_cast<char>(size >> shift);
    Bundle* library = Bundle::OpenMemory(head + book, "library");
    // First overrides parts of what it is like, Second names an asset that does not exist, and
    // Third takes the template unchanged.
    SceneObject* shelf = ParseTemplate(R"({
        "children": [
            {"name": "First", "like": {"$asset": "Library/Book"}, "position": [0, 3, 0],
             "components": [{"class": "Book", "thickness": 7}],
             "children": [{"name": "Page", "components": [{"class": "Book", "side": "Right"}]},
                          {"name": "Note"}]},
            {"name": "Second", "like": {"$asset": "Library/Nothing"}},
            {"name": "Third", "like": {"$asset": "Library/Book"}}
        ]
    })",
                                       "Shelf");
    ASSERT_NE(shelf, nullptr);
    SceneObject& copy = Instantiate(*shelf);
    // Second is dropped whole, which moves Third to index 1.
    ASSERT_EQ(copy.GetTransform().ChildCount(), 2u) << "there is no Nothing";

    const SceneObject& first = copy.GetTransform().Child(0)->Owner();
    EXPECT_EQ(first.Name(), "First");
    EXPECT_EQ(first.Layer(), 5);
    // The extension's Book is merged into the inherited one by class. Thickness goes from 2 to 7,
    // while side, which the extension leaves out, stays Right.
    EXPECT_EQ(first.Components().size(), 2u) << "its place and one book";
    EXPECT_EQ(first.Get<Book>()->thickness, 7);
    EXPECT_EQ(first.Get<Book>()->side, Side::Right);
    // Children are matched by name: Page is merged, Mark is inherited and Note is added, which
    // makes three.
    ASSERT_EQ(first.GetTransform().ChildCount(), 3u);
    const SceneObject& page = first.GetTransform().Child(0)->Owner();
    EXPECT_EQ(first.Get<Book>()->Next(), page.Get<Book>());
    EXPECT_EQ(page.Get<Book>()->thickness, 5);
    EXPECT_EQ(page.Get<Book>()->side, Side::Right);
    // This is Third. Its 2 shows that the 7 given to First did not change the shared template.
    EXPECT_EQ(copy.GetTransform().Child(1)->Owner().Get<Book>()->thickness, 2);

    DestroyNow(&copy);
    DestroyNow(shelf);
    library->Unload(true);
    DeletePending();
}

// Puts one fault at a time into an otherwise good template and expects exactly one log line, with
// the rest of the tree still built.
TEST_F(Template, AnErrorIsLoggedOnceAndTheRestIsLoaded) {
    const struct {
        const char* fault;  // beside sound content
        const char* line;
    } cases[] = {
        {R"("layer": "Cellar")", "template Shelf, Top: layer: there is no layer Cellar"},
        {R"("layer": 32)", "template Shelf, Top: there is no layer 32 (Top)"},
        {R"("position": "here")", "template Shelf, Top: position: expected Vector3, got string"},
        {R"("colour": 1)", "template Shelf, Top: an object has no colour"},
        {R"("children": [7])", "template Shelf, Top: expected map, got number"},
        {R"("components": [{"class": "Bok"}])",
         "template Shelf, Top: there is no component class Bok (Top)"},
        {R"("components": [{"class": "Book", "sides": 1}])",
         "template Shelf, Top: Book has no field sides"},
        {R"("components": [{"class": "Book", "turned": 1}])",
         "template Shelf, Top: Book has no field turned"},
        {R"("components": [{"class": "Book", "side": "Up"}])",
         "template Shelf, Top: Book.side: there is no Side Up"},
        {R"("components": [{"class": "Book", "pages": [{"titel": "x"}]}])",
         "template Shelf, Top: Page has no field titel"},
        {R"("components": [{"class": "Book", "text": {"$asset": "Library/tale"}}])",
         "template Shelf, Top: there is no asset Library/tale"},
        {R"("components": [{"class": "Book", "pages": [{"panel": {"$object": "Down"}}]}])",
         "template Shelf, Top: there is no object Down"},
        {R"("components": [{"class": "Book", "onOpen": {"target": {"$object": "", "$component": "Book"}}}])",
         "template Shelf, Top: there is no Book on Shelf"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.fault);
        LogCapture log;
        // The fault stands between Top's name and its tag, and Next follows as a sibling. The tag
        // therefore shows that the object was read past the fault, and the child count that its
        // parent was too.
        SceneObject* shelf = ParseTemplate(std::string(R"({"children": [{"name": "Top", )") +
                                               c.fault + R"(, "tag": "sound"}, {"name": "Next"}]})",
                                           "Shelf");
        EXPECT_EQ(log.Take(), std::vector<std::string>{c.line});
        ASSERT_NE(shelf, nullptr);
        EXPECT_EQ(shelf->GetTransform().Child(0)->Owner().Tag(), "sound");
        EXPECT_EQ(shelf->GetTransform().ChildCount(), 2u);
        DestroyNow(shelf);
    }
    DeletePending();
}

// Unlike a fault inside a template, a text with no single JSON object at its top yields no tree at
// all. "[]" is valid JSON but a list, and "{}{}" has a second value after the first.
TEST_F(Template, ATextThatIsNotAJsonObjectGivesNull) {
    for (const char* text : {"", "{\"name\": }", "[]", "{}{}"}) {
        SCOPED_TRACE(text);
        LogCapture log;
        EXPECT_EQ(ParseTemplate(text, "Shelf"), nullptr);
        EXPECT_EQ(log.Take().size(), 1u);
    }
}

}  // namespace
}  // namespace engine
