#include "engine/layout.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/touch.h"
#include "engine/tween.h"
#include "engine/widgets.h"

namespace {
std::string faults(const Layout& layout) {
    std::string all;
    for (auto& fault : layout.faults) all += fmt::format("{}: {}\n", fault.line, fault.reason);
    return all;
}

struct Spark : Component {};
const ComponentClass<Spark> known{"Spark"};

template <class T>
const T& part(const Object& object) {
    static const T none;
    EXPECT_NE(object.get<T>(), nullptr);
    return object.get<T>() ? *object.get<T>() : none;
}
}

TEST(Layout, FactsAreRecognisedByTheirForm) {
    struct {
        const char* line;
        std::function<bool(Object&)> holds;
    } const cases[] = {
        {"720x460", [](Object& o) { return o.size() == vec2(720, 460); }},
        {"picture 10.5x20 -5,190", [](Object& o) { return o.size().x == 10.5f && o.place() == vec3(-5, 190, 0); }},
        {"0,1,-100", [](Object& o) { return o.place() == vec3(0, 1, -100); }},
        {"button card", [](Object& o) { return part<Picture>(o).name() == "card" && o.touch()->enabled == true; }},
        {"label \"Hello,\\nyou\" small left", [](Object& o) { return part<Label>(o).text() == "Hello,\nyou"; }},
        {"label #1386 letters 30", [](Object& o) { return part<Label>(o).fontSize() == 30; }},
        {"card #FFE29A", [](Object& o) { return part<Picture>(o).tint() == Colour::hex(0xFFE29A); }},
        {"card \"x\" #102030",
         [](Object& o) {
             return part<Label>(o).tint() == Colour::hex(0x102030) && part<Picture>(o).tint() == Colour();
         }},
        {"grid cell 220x270 across 4",
         [](Object& o) { return part<Grid>(o).cell.y == 270 && part<Grid>(o).perLine == 4; }},
        {"grid down 0,10", [](Object& o) { return !part<Grid>(o).across && o.place().y == 10; }},
        {"list across 2 cell 590x90",
         [](Object& o) {
             auto& list = part<ScrollView>(o);
             return !list.down && list.perLine == 2 && list.cell.x == 590;
         }},
        {"hidden quiet touch", [](Object& o) { return !o.shown() && o.touch()->quiet && o.touch()->enabled == true; }},
        {"panel order 3 clip", [](Object& o) { return part<Panel>(o).order() == 3 && part<Panel>(o).clip(); }},
        {"camera order 3 view 0.5",
         [](Object& o) { return part<Camera>(o).order == 3 && part<Camera>(o).size == 0.5f; }},
        {"scale 0.5 alpha 0.25", [](Object& o) { return o.scale() == vec3(0.5f) && o.alpha() == 0.25f; }},
        {"move 0,-300..0,0 0.5s after 2s still",
         [](Object& o) {
             auto& motion = part<Motion>(o);
             return motion.from.y == -300 && motion.to.y == 0 && motion.secs == 0.5f && motion.delay == 2 &&
                    !motion.started;
         }},
        {"fade 0..1 0.5s scale 1..2 3s loop",
         [](Object& o) {
             auto& first = part<Motion>(o);
             auto& second = dynamic_cast<Motion&>(*o.components().back());
             return first.kind == Motion::Kind::fade && first.secs == 0.5f && !first.loop &&
                    second.kind == Motion::Kind::scale && second.secs == 3 && second.loop;
         }},
        {"+Spark =label7", [](Object& o) { return o.get<Spark>() && o.parent()->child("=label7") == &o; }},
    };
    for (auto& one : cases) {
        const auto layout = Layout::read("test", "Child " + std::string(one.line));
        EXPECT_EQ(faults(layout), "") << one.line;
        EXPECT_TRUE(one.holds(*layout.object->child("Child"))) << one.line;
    }
}

TEST(Layout, IndentationDefinesTheTree) {
    const auto layout = Layout::read("ui/test",
                                     "# A comment\r\n"
                                     ".  300x200\r\n"
                                     "Grid grid\n"
                                     "  09_Help..11_Help button =button0\n"
                                     "    Name label\n"
                                     "\n"
                                     "  Bar row 10x10\n"
                                     "    Icon picture\n"
                                     "\"Main Camera\" camera\n");
    EXPECT_EQ(faults(layout), "");
    auto& top = *layout.object;
    EXPECT_EQ(top.name(), "test");
    EXPECT_EQ(top.size(), vec2(300, 200));
    EXPECT_EQ(top.children().size(), 2u);
    EXPECT_EQ(top.child("Grid")->children().size(), 3u);
    EXPECT_EQ(top.child("=button2"), top.child("Grid/11_Help"));
    EXPECT_TRUE(top.child("Grid/10_Help/Name"));
    EXPECT_TRUE(top.child("Main Camera"));
    EXPECT_TRUE(top.child("Grid")->rowTemplate("Bar")->child("Icon"));
}

TEST(Layout, FaultsNameTheirLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"A 10y20", "1: \"10y20\" is no keyword, and no valid size, place, picture or colour\n"},
        {"A\n  B 1,2,3,4", "2: \"1,2,3,4\" is no keyword, and no valid size, place, picture or colour\n"},
        {"A label letters many", "1: \"many\" is no valid value for \"letters\"\n"},
        {"A fade 0..x", "1: \"0..x\" needs a start and an end of the same form, like 0..1\n"},
        {"A \"open", "1: a closing quotation mark is missing\n"},
        {"A\n    B\n  C", "3: the indentation doesn't match any line above\n"},
        {"\tA", "1: the line contains a tab: use spaces\n"},
        {"A =label1\nB =label1", "2: =label1 is already the second name of another object\n"},
        {"0_Help..2_Hlep", "1: 0_Help..2_Hlep is no valid range of names, like 0_Help..2_Help\n"},
        {"0_A..999_A\n 0_B..999_B", "2: the layout has more than 20000 objects\n"},
    };
    for (auto& [text, expected] : cases) EXPECT_EQ(faults(Layout::read("test", text)), expected) << text;
    EXPECT_EQ(Layout::read("test", "A +NoSuchThing").unknown.size(), 1u);
}
