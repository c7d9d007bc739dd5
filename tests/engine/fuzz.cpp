#include "tests/fuzz.h"

#include "engine/animator.h"
#include "engine/art.h"
#include "engine/prefs.h"
#include "engine/sound.h"
#include "engine/text_rendering.h"
#include "engine/touch.h"
#include "tests/engine/canvas.h"
#include "tests/zipped.h"

namespace {
using Fuzz = Canvas;

const std::string layout =
    "Body panel 300x200 0,20 board clip fade 0..1 0.2s\n"
    "  Grid grid cell 40x20 across 3 scale 1.5 turn 10\n"
    "    0_A..2_A button 40x20 card =label1 \"x\\n[FF0000]あ\" letters 20 #12 #FFFFFF outlined\n"
    "  List list 100x100 down cell 90x20 order 2\n"
    "    Bar row 90x20 🐺 fill 0.5 move 0,-3..0,0 1s loop after 1s +X\n"
    "  \"A name\" input 99x30 limit 3 secret layer UI\n";

const std::string clips =
    "Idle 1.6s State=0 loop\n"
    "  Body scale 0:1,1 0.8:1.03,0.96 1.6:1,1\n"
    "Attack 0.7s State=3 then Idle\n"
    "  Body move 0:0,0 0.15:-20,0 0.7:0,0\n"
    "  Body turn 0:0 0.3:-15\n"
    "  at 0.3..0.5s Hit \"0,3\" times Hits\n"
    "  at 0.6s picture Body wolf if Far=0\n"
    "  at 0s hide Body\n";

std::string sound() {
    using namespace std::string_literals;
    return "RIFF\x2C\0\0\0WAVEfmt \x10\0\0\0\1\0\2\0\x44\xAC\0\0\x10\xB1\2\0\4\0\x10\0data\x08\0\0\0"
           "aabbccdd"s;
}
}

TEST_F(Fuzz, Bundles) {
    Screen::resolution(16, 16);
    render();
    const auto picture = *Assets::read("shot.png");
    const auto bundle = zipped({{"a.layout", layout}, {"a.clips", clips}, {"a.bytes", "plain"}, {"a.png", picture}});
    fuzz({bundle}, [](const std::string& bytes) {
        if (const auto opened = Bundle::open(bytes)) {
            opened->get<Object>("a");
            opened->get<Clips>("a");
            opened->get<std::string>("a");
            opened->get<Image>("a");
        }
    });
    fuzz(
        {picture}, [](const std::string& bytes) { Image::read(bytes); }, 500);
    ASSERT_TRUE(SoundClip::read(sound()));
    fuzz({sound()}, SoundClip::read);
    const auto music = Assets::read("Sound/Main.ogg")->substr(0, 20000);
    ASSERT_TRUE(SoundClip::read(music));
    fuzz({music}, SoundClip::read, 300);
}

// Shows and touches the readable rest of each damaged layout.
TEST_F(Fuzz, Layouts) {
    show("");
    fuzz(
        {layout},
        [](const std::string& text) {
            auto& window = Layout::read("any", text).object->copy(at("Camera"));
            Touch::down(0, pixel({}));
            Touch::move(0, pixel({0, 30}));
            Touch::up(0, pixel({}));
            frames(1);
            Screen::draw();
            window.destroy();
        },
        600);
}

TEST_F(Fuzz, Clips) {
    show("Figure\n  Body picture 10x10 card");
    auto& animator = at("Figure").add<Animator>();
    ASSERT_TRUE(Clips::read(clips).faults.empty());
    fuzz({clips}, [&](const std::string& text) {
        const auto read = std::make_shared<Clips>(Clips::read(text));
        animator.clips(read);
        for (auto& state : read->states) {
            animator.play(state.name);
            for (float secs : {0.f, 0.4f, 2.f, 0.1f}) World::step(secs);
        }
    });
}

// Names and chat lines come from other players.
TEST_F(Fuzz, Texts) {
    fuzz(
        {"A [FF7D42]hero[-] 「勇者」です。\n🧝‍♀️ 🇯🇵 กำลังโหลด"},
        [](const std::string& text) {
            TextRendering::draw(text, {.fontSize = 16, .smallest = 15, .width = 60, .height = 40});
            TextRendering::cut(text, 16, 60);
        },
        300);
}

TEST_F(Fuzz, Backgrounds) {
    fuzz({"sky 102030 0 405060 100\ndisc FFE29A80 900,200 60\noval 203040 100,700 300x90\nshape 102030 M0 0 L9 9 Z\n"},
         Art::checkBackground);
}

TEST_F(Fuzz, Figures) {
    fuzz({"<svg viewBox=\"0 0 9 9\">\n<view id=\"face\" viewBox=\"1 1 5 5\"/><!-- > -->\n<defs/>\n"
          "<g id=\"arm\" transform-origin=\"5 4\"><g from=\"5\"><path d=\"M0 0 C1 2 3 4 9 9 Z\" "
          "fill=\"#123456\"/></g></g>\n</svg>\n"},
         [](const std::string& svg) {
             Figure::check(svg);
             Figure::atRank(svg, 4);
             Figure::limbs(svg);
             Figure::draw(svg, "arm", 20, 30, 1);
         });
}

TEST_F(Fuzz, Preferences) {
    const auto save = Assets::saveFolder();
    int turn = 0;
    fuzz(
        {R"({"whole": 3, "real": 0.5, "text": "A\u00f1", "deep": [[{}]]})"},
        [&](const std::string& text) {
            Assets::setFolders(BUILD "/content", save / std::to_string(++turn % 2));  // makes Prefs read the file
            Assets::write("preferences.json", text);
            Prefs::get("whole", 0);
            Prefs::get("real", 0.f);
            Prefs::get("text", "");
            Prefs::set("whole", turn);
            ASSERT_EQ(Prefs::get("whole", 0), turn);
        },
        500);
}
