#include <numeric>

#include "engine/art.h"
#include "engine/literal.h"
#include "engine/text_rendering.h"
#include "engine/touch.h"
#include "tests/engine/canvas.h"

using Drawing = Canvas;
using Labels = Canvas;

TEST_F(Drawing, PlacesAndDrawingOrderFollowTheLayout) {
    const std::string red = " picture 100x100 white #FF0000 ", blue = " picture 100x100 white #0000FF ";
    const struct {
        std::string why, layout;
        vec2 place;
        std::string colour;
    } cases[] = {
        {"y must point up", "A" + red + "0,100", {0, 100}, "FF0000"},
        {"a picture must end at its box", "A" + red + "0,100", {0, 48}, "000000"},
        {"places must be relative to the parent", "P 100,0 scale 0.5\n  A" + red + "100,0", {170, 0}, "FF0000"},
        {"a later object must cover an earlier one", "A" + red + "\nB" + blue, {}, "0000FF"},
        {"a child must cover its parent", "A" + red + "\n  B" + blue, {}, "0000FF"},
        {"an object with a smaller z must cover one with a larger z", "A" + red + "0,0,-1\nB" + blue, {}, "FF0000"},
        {"a panel with a higher order must cover a later object", "A" + red + "order 1\nB" + blue, {}, "FF0000"},
        {"the order of cameras must count more than that of panels",
         "C camera view 200 order 1\n  A" + red + "\nB" + blue + "order 9",
         {},
         "FF0000"},
        {"a camera must show only its layers",
         "C camera view 200 sees UI\n  A" + red + "layer UI\n  B" + blue,
         {},
         "FF0000"},
        {"a hidden object must hide its children", "P hidden\n  A" + red, {}, "000000"},
        {"the alpha of an object must apply to its children", "P alpha 0.5\n  A" + red, {}, "800000"},
        {"a large translucent colour must fill its box",
         "P alpha 0.5\n  A picture 300x300 white #FF0000",
         {145, -145},
         "800000"},
        {"a large translucent colour must end at its box",
         "P alpha 0.5\n  A picture 300x300 white #FF0000",
         {155, 0},
         "000000"},
        {"a picture must be visible inside of a clip", "P 40x40 clip\n  A" + red, {15, 0}, "FF0000"},
        {"a picture must be invisible outside of a clip", "P 40x40 clip\n  A" + red, {25, 0}, "000000"},
        {"nested clips must both apply", "P 40x40 clip\n  Q 90x90 clip\n    A" + red, {25, 0}, "000000"},
        {"fill must begin at the left", "A" + red + "fill 0.3", {-25, 0}, "FF0000"},
        {"fill must end at its fraction", "A" + red + "fill 0.3", {-15, 0}, "000000"},
        {"fill must also apply to pictures from look.txt", "A picture 100x100 badge fill 0.3", {-15, 0}, "000000"},
        {"a picture must be rotated", "A picture 200x20 white turn 90", {0, 80}, "FFFFFF"},
        {"a long rotated picture must be drawn up to its end",
         "A picture 900x100 speed_lines/FF0000 turn 90",
         {40, 150},
         "FF0000"},
        {"a long rotated picture must not be drawn beyond its end",
         "A picture 900x100 speed_lines/FF0000 60,-300 turn 90",
         {106, 155},
         "000000"},
        {"a slanted colour beyond the screen must be filled",
         "A picture 5000x100 white #FF0000 turn 45",
         {60, 0},
         "FF0000"},
        {"a slanted colour beyond the screen must end at its edge",
         "A picture 5000x100 white #FF0000 turn 45",
         {80, 0},
         "000000"},
        {"a vast picture with transparent edges must be filled up to its fraction",
         "A picture 1280x1280 speed_lines/FF0000 fill 0.45",
         {-70, 130},
         "FFE098"},
        {"a vast picture with transparent edges must not be filled any further",
         "A picture 1280x1280 speed_lines/FF0000 fill 0.45",
         {-60, 130},
         "000000"},
        {"a mirrored picture with transparent edges must stay in its box",
         "A picture 200x200 strike/FF0000 mirrored",
         {-45, 7},
         "FF0000"},
        {"fill must count from the edge of the box, not of what is visible",
         "A picture 200x200 strike/FF0000 fill 0.4",
         {-25, 7},
         "FFF8E8"},
        {"a badge must have its colour", "A picture 200x200 badge", {}, "D83840"},
        {"a badge must have a rim", "A picture 200x200 badge", {99, 0}, "FFFFFF"},
        {"a badge must have round corners", "A picture 200x200 badge", {-99, 99}, "000000"},
        {"an unknown name must show a grey tile", "A picture 200x200 no_such_picture", {-80, 80}, "A0A0B0"},
        {"a wide picture of a background must show the middle of its sky",
         "A picture 400x100 far_peaks/FF0000/0000FF/00FF00/00FF00",
         {-100, 45},
         "D00030"},
        {"a picture larger than any texture must stay within its box",
         "A picture 900000x100 no_such_picture",
         {0, 150},
         "000000"},
        {"a picture far larger than the screen must be drawn", "A picture 200x200 badge scale 2000", {}, "D83840"},
    };
    for (auto& one : cases) {
        show(one.layout);
        EXPECT_EQ(colourAt(one.place), one.colour) << one.why;
    }
}

TEST_F(Drawing, PressedButtonsShrinkWithWhatLiesOnThem) {
    const std::string button = "  A button 200x200 white #FF0000", mark = "picture 20x20 85,0 white #0000FF";
    const std::pair<std::string, std::string> cases[] = {
        {"Row\n" + button + "\n    B " + mark, "FF0000"},
        {"Row 200x200\n" + button + "\n  B " + mark, "FF0000"},
        {"Row 300x200\n" + button + "\n  B " + mark, "0000FF"},  // its parent is larger, so B isn't part of the button
    };
    for (auto& [layout, colour] : cases) {
        show(layout);
        at("Row/A").onClick([] {});
        EXPECT_EQ(colourAt({93, 0}), "0000FF");
        Touch::down(0, pixel({}));
        frames(1);
        EXPECT_EQ(colourAt({93, 0}), colour) << layout;
        Touch::up(0, pixel({}));
        frames(1);
    }
}

TEST_F(Drawing, CachedPicturesFollowEveryChange) {
    show("A picture 100x100 badge\nL label 300x60 0,150 \"one\"");
    const std::function<void()> changes[] = {
        [] { at<Picture>("A").name("card"); },
        [] { at("A").size(120, 80); },
        [] { at("A").scale(1.5f); },
        [] { at<Picture>("A").name("🐺"); },
        [] { at<Picture>("A").part(0, 0, 0.5f, 0.5f); },
        [] { at<Label>("L").text("two"); },
        [] { at<Label>("L").fontSize(40); },
        [] { at<Label>("L").align(Align::left); },
        [] { at<Label>("L").tint(Colour::hex(0xFF0000)); },
        [] { at<Label>("L").outlined(); },
    };
    auto before = render().pixels;
    for (auto& change : changes) {
        change();
        EXPECT_FALSE(std::exchange(before, render().pixels) == render().pixels)
            << "the drawing must follow change number " << &change - changes;
    }
}

TEST_F(Drawing, OnlyEmptyBarsLookEmpty) {
    show("A picture 100x10 bar_green");
    at<Picture>("A").fill(0);
    EXPECT_EQ(colourAt({-47, 0}), "000000");
    at<Picture>("A").fill(0.002f);
    EXPECT_NE(colourAt({-47, 0}), "000000");
}

TEST_F(Drawing, PicturesThatGrowFromNothingStayInTheirBox) {
    show("A picture 100x100 🍲");
    for (const float scale : {0.f, 0.f, 0.002f, 0.002f, 0.03f, 0.2f}) {
        at("A").scale(scale);
        EXPECT_EQ(colourAt({70, -70}), "000000") << scale;
    }
}

// The first scale comes twice, since clips often start with a frame without motion.
TEST_F(Drawing, GrowingPicturesAreNotStretchedFromASmallTexture) {
    show("A picture 100x100 badge");
    const auto image = std::make_shared<const Image>(8, 8);
    at<Picture>("A").image(image);
    const auto before = image.use_count();
    for (const float scale : {0.3f, 0.3f, 0.6f, 0.9f}) {
        at("A").scale(scale);
        Screen::draw();
    }
    EXPECT_EQ(image.use_count(), before + 1);  // each texture made from the image holds a reference
}

TEST_F(Drawing, SlowlyGrowingVastPicturesAreNotRedrawn) {
    show("A picture 800x800 badge");
    const auto image = std::make_shared<const Image>(8, 8);
    at<Picture>("A").image(image);
    for (int i = 0; i < 50; ++i) {
        at("A").scale(1 + 0.002f * i);
        Screen::draw();
    }
    EXPECT_LT(image.use_count(), 5);  // each texture holds a reference
}

// While the camera is close for less than 3 seconds, the old texture is only stretched.
TEST_F(Drawing, LandscapesAreRedrawnOnlyAfterACloseUp) {
    show("A");
    auto& camera = World::create("Main Camera").add<Camera>();
    camera.size = 200;
    auto& land = World::create("Land");
    land.size(800, 800);
    const auto image = std::make_shared<const Image>(8, 8);
    land.add<Picture>().image(image);
    const auto texturesAfter = [&](int seconds) {
        for (int i = 0; i <= seconds * 30; ++i) {
            frames(1);
            Screen::draw();
        }
        return image.use_count();  // each texture holds a reference
    };
    const auto before = texturesAfter(0);
    camera.size = 100;
    EXPECT_EQ(texturesAfter(2), before);
    EXPECT_EQ(texturesAfter(2), before + 1);
}

TEST_F(Drawing, EmojiHaveNoDarkRim) {
    const auto drawn = Art::draw("🟨", 60, 60, 1).image;
    int rim = 0;
    for (const auto pixel : drawn.pixels)
        if (const auto alpha = pixel >> 24; alpha > 30 && alpha < 225) {
            ++rim;
            EXPECT_GT(pixel >> 16 & 255, 200u) << std::hex << pixel;
        }
    EXPECT_GT(rim, 20);
}

TEST_F(Drawing, EmojiAndTheirNamesShowTheSameDrawing) {
    const auto pixelsOf = [](const char* name) { return Art::draw(name, 100, 100, 1).image.pixels; };
    EXPECT_EQ(pixelsOf("🌲"), pixelsOf("pine"));
    EXPECT_EQ(pixelsOf("emblem_7"), pixelsOf("pine"));
    EXPECT_EQ(pixelsOf("13002"), pixelsOf("bow"));  // "13002" stands for 🏹, whose drawing is "bow"
    EXPECT_NE(pixelsOf("bow"), pixelsOf("pine"));
    EXPECT_NE(pixelsOf("🟨"), pixelsOf("🟩"));  // an emoji without a drawing shows itself
}

TEST_F(Drawing, DrawingsTakeTheColourOfTheirLight) {
    const auto plain = Art::draw("pine", 100, 100, 1).image, dim = Art::draw("🌲/FF8000", 100, 100, 1).image;
    ASSERT_EQ(plain.pixels.size(), dim.pixels.size());
    for (std::size_t i = 0; i < plain.pixels.size(); ++i) {
        const auto part = [&](const Image& of, int at) { return of.pixels[i] >> at & 255; };
        ASSERT_EQ(part(dim, 24), part(plain, 24));
        ASSERT_EQ(part(dim, 16), part(plain, 16));
        ASSERT_EQ(part(dim, 8), part(plain, 8) * 128 / 255);
        ASSERT_EQ(part(dim, 0), 0u);
    }
}

TEST_F(Drawing, SmallFiguresShowOnlyTheirFace) {
    const auto looksLike = [](const char* part, int pixels, float unit) {
        return Art::draw("gard", pixels, pixels, unit).image.pixels ==
               Art::draw(std::string("gard/") + part, pixels, pixels, unit).image.pixels;
    };
    EXPECT_TRUE(looksLike("face", 60, 1));
    EXPECT_TRUE(looksLike("face", 120, 2));  // a screen with twice the resolution has no more room
    EXPECT_TRUE(looksLike("whole", 120, 1));
    EXPECT_FALSE(looksLike("face", 120, 1));
}

TEST_F(Drawing, FiguresWearWhatTheirDrawingHasForTheirRank) {
    EXPECT_EQ(Figure::atRank(R"(<svg><g>1<g from="6"><g>2</g></g>3<g from="5">4</g></g></svg>)", 5),
              R"(<svg><g>13<g from="5">4</g></g></svg>)");
    const auto pixelsOf = [](const std::string& name) { return Art::draw(name, 100, 100, 1).image.pixels; };
    for (const std::string part : {"", "/face", "/head"}) {
        EXPECT_TRUE(pixelsOf("leaf/4" + part) == pixelsOf("leaf" + part)) << part;
        EXPECT_TRUE(pixelsOf("leaf/5" + part) != pixelsOf("leaf" + part)) << part;
        EXPECT_TRUE(pixelsOf("leaf/6" + part) != pixelsOf("leaf/5" + part)) << part;
    }
    EXPECT_TRUE(pixelsOf("10106") == pixelsOf("leaf/6")) << "the icon numbers of soldiers end in their rank";
}

TEST_F(Drawing, MovingFiguresStayInOnePiece) {
    const auto differ = [](const Image& a, const Image& b) {  // returns the number of different pixels
        const auto far = [](auto one, auto other) {
            return std::abs(int(one >> 8 & 255) - int(other >> 8 & 255)) > 100;
        };
        return std::inner_product(a.pixels.begin(), a.pixels.end(), b.pixels.begin(), 0, std::plus(), far);
    };
    for (const std::string how : {"", " #FFC040", " alpha 0.5"}) {
        show("A picture 300x300 gard" + how);
        const auto still = render();
        show("A puppet 300x300 gard" + how);
        EXPECT_EQ(differ(render(), still), 0) << how;
        at("A/head").turn(0.15f);  // now each limb is drawn separately
        EXPECT_LT(differ(render(), still), 1000) << how;
        at("A/head").turn(25);
        // A translucent figure is drawn as one picture, in which the head doesn't turn.
        EXPECT_EQ(differ(render(), still) > 2000, how != " alpha 0.5") << how;
    }
}

TEST_F(Drawing, ChangedFiguresMoveTheirNewLimbs) {
    const auto turnHead = [&] {
        frames(1);
        at("A/head").turn(25);
        return render().pixels;
    };
    show("A puppet 300x300 kon");
    const auto kon = turnHead();
    show("A puppet 200x200 gard");
    at<Puppet>("A").name("kon");
    at("A").size(300, 300);
    EXPECT_TRUE(turnHead() == kon);
}

TEST_F(Drawing, FiguresFlashInTheirOwnColours) {
    const auto brightness = [&](float flash, float nod) {
        at<Puppet>("A").flash = flash;
        at("A/head").turn(nod);
        const auto image = render();
        return std::accumulate(image.pixels.begin(), image.pixels.end(), 0.,
                               [](double sum, auto pixel) { return sum + (pixel >> 8 & 255); });
    };
    for (auto* layout : {"A puppet 300x300 kon", "A puppet 900x900 kon turn 10"})
        for (const float nod : {0, 25}) {  // drawn as one picture, and as separate limbs
            show(layout);
            const double still = brightness(0, nod);
            EXPECT_GT(brightness(1, nod), still * 1.2) << "a flash must brighten " << layout << ", nodding by " << nod;
            EXPECT_EQ(brightness(0, nod), still)
                << "after a flash, the colours must return in " << layout << ", nodding by " << nod;
        }
}

TEST_F(Drawing, SquashedPicturesStaySquashedAtRest) {
    const auto width = [&] {
        const auto image = render();
        int first = image.width, last = 0;
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x)
                if (image.at(x, y) != image.at(0, 0)) first = std::min(first, x), last = std::max(last, x);
        return last - first;
    };
    for (auto* layout : {"P\n  A puppet 300x300 kon", "P\n  A puppet 300x300 kon turn 4"}) {
        show(layout);
        const int whole = width();
        at("P").scale(vec3(1, 0.6f, 1));
        for (int frame = 0; frame < 3; ++frame)
            EXPECT_NEAR(width(), whole, 0.04 * whole)
                << "a squashed figure must keep its width: " << layout << ", frame " << frame;
    }
}

TEST_F(Drawing, LargePicturesAreThinSeenFromTheSide) {
    show("P turn 30\n  A picture 900x900 glow/FF0000");
    at("P/A").scale(vec3(0.002f, 1, 1));
    const auto image = render();
    EXPECT_LT(std::ranges::count_if(image.pixels, [](auto pixel) { return pixel << 8 > 0; }), 900);
}

// Without a graphics card, the painter rotates large pictures itself, pixel by pixel.
TEST_F(Drawing, LargeRotatedPicturesEndAtTheirEdges) {
    const auto white = std::make_shared<Image>(8, 8);
    std::ranges::fill(white->pixels, 0xFFFFFFFF);
    for (const glm::ivec2 screen : {glm::ivec2(400, 400), {333, 517}})
        for (const vec2 size : {vec2(901, 7), {7, 901}, {701, 499}})
            for (const vec2 place : {vec2(0), {190, -8}, {-400, 300}})
                for (const float angle : {0.3f, 45.f, 135.7f, 270.f}) {
                    show("A picture 1x1");
                    Screen::resolution(screen.x, screen.y);
                    at<Picture>("A").image(white);
                    at("A").size(size.x, size.y);
                    at("A").place(place.x, place.y);
                    at("A").turn(angle);
                    Screen::draw();
                    const auto image = Screen::pixels();
                    const float unit = screen.y / 400.f, turn = glm::radians(angle);
                    int wrong = 0;  // pixels that are lit outside of the picture, or dark inside
                    for (int y = 0; y < image.height; ++y)
                        for (int x = 0; x < image.width; ++x) {
                            const vec2 away = vec2(x + 0.5f - screen.x / 2.f, screen.y / 2.f - y - 0.5f) / unit - place;
                            const vec2 own(away.x * std::cos(turn) + away.y * std::sin(turn),
                                           away.y * std::cos(turn) - away.x * std::sin(turn));
                            const vec2 room = (size / 2.f - glm::abs(own)) * unit;
                            const float inside = std::min(room.x, room.y);  // pixels
                            const bool lit = (image.at(x, y) & 255) > 127;
                            wrong += std::abs(inside) > 1.5f && lit != (inside > 0);
                        }
                    EXPECT_EQ(wrong, 0) << "wrong pixels at the edges of a picture of " << size.x << "x" << size.y
                                        << " at " << place.x << "," << place.y << ", rotated by " << angle
                                        << " degrees, on a screen of " << screen.x << "x" << screen.y;
                }
}

TEST_F(Drawing, LightsFadeOutWithoutSteps) {
    const auto drawn = Art::draw("glow/FF0000", 200, 200, 1).image;
    int before = drawn.at(100, 100) >> 24;
    EXPECT_GT(before, 150);
    for (int x = 101; x < 200; ++x) {
        const int alpha = drawn.at(x, 100) >> 24;
        EXPECT_LE(alpha, before) << x;
        EXPECT_GE(alpha, before - 6) << x;
        before = alpha;
    }
    EXPECT_LT(before, 6);
}

TEST_F(Drawing, LightTintsTheWorldButNotTheInterface) {
    show("A picture 50x50 -100,0 white");
    auto& camera = World::create("Main Camera").add<Camera>();
    camera.size = 200;
    auto& figure = World::create("Figure");
    figure.size(50, 50);
    figure.add<Picture>().name("white");
    World::light(Colour::hex(0xFF8000));
    EXPECT_EQ(colourAt({0, 0}), "FF8000");
    EXPECT_EQ(colourAt({-100, 0}), "FFFFFF");
}

TEST_F(Drawing, AnchorsStayAtTheSidesOfAnyScreen) {
    show("Anchor-BottomRight anchor");
    EXPECT_EQ(at("Anchor-BottomRight").place(), vec3(200, -200, 0));
    Screen::resolution(800, 400);
    frames(1);
    EXPECT_EQ(at("Anchor-BottomRight").place(), vec3(400, -200, 0));
}

// A wide letter is as wide as it is high: five of them fill a line here.
TEST_F(Labels, WrapAtTheWidthOfTheirBox) {
    const struct {
        const char* text;
        int lines;
    } cases[] = {
        {"あいうえお", 1},
        {"あいうえおか", 2},
        {"あいうえお。かきくけ", 3},  // no line begins with a full stop
        {"あいうえ「かきくけ」", 3},  // no line ends with an opening quote
        {"a\nb\n\nc", 4},
        {"hero hero", 1},
        {"a heroine a heroine", 2},
        {"heroes heroes heroes", 3},
        {"[FF7D42]あいう[-]えお[00ff00]", 1},
        {"[FF7D4]あいう", 2},  // not a colour code
        {"🐺🐺🐺🐺🐺🐺", 2},
    };
    show("L label 100x0 letters 20");
    auto& label = at<Label>("L");
    for (auto& [text, lines] : cases) {
        label.text(text);
        EXPECT_EQ(std::lround(label.textSize().y / 26), lines) << text;
        EXPECT_LE(label.textSize().x, 106) << text;  // a space may stand beyond the end
    }
}

// Ten letters fit on a line. `longest` is the number of letters on the longest line.
TEST_F(Labels, BreakBetweenPhrasesIntoEvenLines) {
    show("L label 200x0 letters 20");
    auto& label = at<Label>("L");
    for (auto& [text, longest] : {std::pair("だんだん大きくなります", 7),  // だんだん|大きくなります
                                  {"報酬をすべて受け取ります", 6},         // 報酬をすべて|受け取ります
                                  {"いつもお客が来るので忙しい", 7},       // いつもお客が|来るので忙しい
                                  {"長長、20%アップします", 8},            // 長長、|20%アップします
                                  {"長長長長長長長長長長長長", 6}}) {
        label.text(text);
        EXPECT_EQ(std::lround(label.textSize().x / 20), longest) << text;
    }
}

TEST_F(Labels, ShowTypedLettersInTheirFinalPlace) {
    show("L label 100x90 letters 20 left");
    const std::string whole = "■■■ ■■■ ■■■";  // on three lines
    const std::size_t square = whole.find(' ') / 3;
    const auto visibleSquares = [&](std::size_t end) {
        at<Label>("L").type(whole, end);
        std::string places;
        for (vec2 place : {vec2{-40, 26}, {-20, 26}, {-40, 0}, {-20, 0}, {-40, -26}})
            places += colourAt(place) == "000000" ? '-' : '#';
        return places;
    };
    EXPECT_EQ(visibleSquares(square), "#----");
    EXPECT_EQ(visibleSquares(4 * square + 1), "###--");
    EXPECT_EQ(visibleSquares(whole.size()), "#####");
}

TEST_F(Labels, DoNotCutOffTheEndOfALongLine) {
    const std::string line = "This part of the game is still to be built, and so is a lot of it";
    for (float letters = 15; letters <= 40; ++letters) {
        const auto image = TextRendering::draw(line, {.fontSize = letters}).image;
        bool touchesTheEdge = false;
        for (int y = 0; y < image.height; ++y) touchesTheEdge |= image.at(image.width - 1, y) >> 24 != 0;
        EXPECT_FALSE(touchesTheEdge) << letters;
    }
}

TEST_F(Labels, AvoidASingleWordOnTheLastLine) {
    const TextRendering::Style box{.fontSize = 20, .align = Align::left, .width = 400};
    const std::string line = "Each level makes the next fight a little shorter";
    EXPECT_LT(TextRendering::measure(line + ".", box).x, TextRendering::measure(line, box).x);
    EXPECT_EQ(TextRendering::measure(line + ".", box).y, TextRendering::measure(line, box).y);
}

TEST_F(Labels, ShrinkIntoTheirBoxButStayReadable) {
    show("L label 100x24 letters 20 \"あいうえおか\"");
    auto& label = at<Label>("L");
    EXPECT_EQ(label.textSize().x, 6 * 16);
    label.text("あいうえおかきくけこ");
    EXPECT_FLOAT_EQ(label.textSize().y, 2 * 15 * 1.3f);
    EXPECT_EQ(label.cutAt(65), "あいう");
    EXPECT_TRUE(TextRendering::fits("あいうえおか", {.fontSize = 20, .smallest = 15.00001f, .width = 90, .height = 24}))
        << "a text must fit despite a rounding error in the smallest size";
    // The labels of distant objects are tiny, but their font size must not shrink to 0.
    const TextRendering::Style afar{
        .fontSize = 1.2f, .smallest = 0.9f, .align = Align::centre, .width = 12, .height = 1};
    EXPECT_GT(TextRendering::measure("a b c d e f g h i j k l m n o p q r s t u v w x y z", afar).y, 0);
    label.text(std::string(30, 'm'));
    EXPECT_LE(label.textSize().x, 100) << "a long word without blanks must be broken to fit its box";
    label.text("[FF0000]あ\nい");
    EXPECT_EQ(label.cutAt(500), "[FF0000]あ");
}

// A server may send huge texts. Without a limit, each would stop the game for hours.
TEST_F(Labels, LayOutHugeTextsQuickly) {
    for (const std::string letter : {"W", "\u0301", "\n"}) {
        std::string text;
        while (text.size() < 4 << 20) text += letter;
        EXPECT_LT(TextRendering::draw(text, {.fontSize = 16, .width = 600}).image.height, 15000);
        EXPECT_LE(TextRendering::measure(TextRendering::cut(text, 16, 60), {.fontSize = 16}).x, 60);
    }
}

TEST_F(Labels, ColourWhatFollowsAColourCode) {
    show("L label 200x60 letters 40 #FFFFF0 \"■[FF0000]■[0000ff]■[-]■[-][-]■\"");
    std::string colours;
    for (float x : {-80, -40, 0, 40, 80}) colours += colourAt({x, 0}) + " ";
    EXPECT_EQ(colours, "FFFFF0 FF0000 0000FF FF0000 FFFFF0 ");
}

TEST_F(Labels, SoftenStrongColoursOnDarkBackgrounds) {
    show("L label 200x60 letters 40 \"[FF0000]■[00FF00]■\"");
    EXPECT_EQ(colourAt({-20, 0}), "FF8878");
    EXPECT_EQ(colourAt({20, 0}), "B8F080");
}

TEST_F(Labels, ShowNumbersInThePlainFontEvenInTitles) {
    for (auto* text : {"+7", "[B9F27C]+7", "4[DF8042]/5", "×", "120|"})  // in a text field, "|" is the cursor
        EXPECT_EQ(TextRendering::draw(text, {.fontSize = 30, .title = true}).image.pixels,
                  TextRendering::draw(text, {.fontSize = 30}).image.pixels)
            << text;
}

TEST_F(Labels, ShowLiteralTextAsTyped) {
    const auto sizeOf = [](const std::string& text) { return TextRendering::measure(text, {}); };
    for (std::string code : {"[FF0000]", "[-]", "[[00ff00]"}) {
        EXPECT_GT(sizeOf(literal(code)).x, sizeOf(code).x + 10) << code;
    }
    EXPECT_GT(sizeOf("[" + literal("FACADE") + "]").x, sizeOf("FACADE").x)
        << "a literal text must not become a colour code between the brackets of another text";
    EXPECT_EQ(sizeOf(literal("FACADE")), sizeOf("FACADE"));
    EXPECT_EQ(literal("[Guild] a\r\nb\tc\u0085d\u2028é"), "[Guild] a  b c d é");
}

TEST_F(Labels, SuitTheColourOfTheirBackground) {
    show("A picture 100x100 white\n  L label 90x60 letters 40 \"■\"");
    EXPECT_EQ(colourAt({}), "403830");
    show("A picture 100x100 white\n  L label 90x60 letters 40 outlined \"■\"");
    EXPECT_EQ(colourAt({}), "FFF8E8")
        << "an outlined label must stay light on a light ground, since its outline is dark";
    show("P panel 100x20 0,90 clip\n  A picture 100x300 0,-90 white\nL label 90x60 letters 40 \"■\"");
    EXPECT_EQ(colourAt({}), "FFF8E8") << "a picture that is clipped away must not count as the label's ground";
    show("P panel 100x100 clip\n  A picture 100x300 0,-90 white\n    L label 90x60 0,34 letters 40 \"■\"");
    EXPECT_EQ(colourAt({0, -47}), "403830")
        << "a label that the panel's edge cuts must still take the colour for its ground";
}

TEST_F(Labels, FollowTheLanguageAndKeepTheirOwnSize) {
    std::string language = "old";
    Label::setTextSource([&](int) { return std::pair(language, 30); });
    show("Plain label #1\nSmall label #1 small\nList\n  Bar row #1");
    language = "new";
    for (auto* name : {"Plain", "Small"}) at<Label>(name).refreshText();
    EXPECT_EQ(at<Label>("Small").text(), "new");
    EXPECT_EQ(at<Label>("Small").fontSize(), 18);
    EXPECT_EQ(at<Label>("Plain").fontSize(), 30);
    EXPECT_EQ(at("List").rowTemplate()->copy(at("List")).get<Label>()->text(), "new");
    Label::setTextSource({});
}

// All letters that a font lacks look the same.
TEST_F(Labels, HaveTheLettersOfAllLanguages) {
    for (auto [one, other] : {std::pair("ก", "ข"), {"다", "음"}, {"Ả", "Ệ"}})
        EXPECT_NE(TextRendering::draw(one, {}).image.pixels, TextRendering::draw(other, {}).image.pixels) << one;
}

using Mirrors = Canvas;
TEST_F(Mirrors, FlipPicturesAndTheirRotation) {
    // The left half of each picture is white. Mirroring moves it to the right.
    const std::pair<const char*, vec2> cases[] = {{"A\n  B", {-40, 0}},
                                                  {"A mirrored\n  B", {40, 0}},
                                                  {"A mirrored\n  B mirrored", {-40, 0}},
                                                  {"A\n  B turn 45", {-30, -30}},
                                                  {"A mirrored\n  B turn 45", {30, -30}}};
    for (auto& [tree, white] : cases) {
        show(tree + std::string(" 120x20 white fill 1/2"));
        EXPECT_EQ(colourAt(white), "FFFFFF") << tree;
        EXPECT_NE(colourAt(-white), "FFFFFF") << tree;
    }
}

TEST_F(Mirrors, StayMirroredWhenTheirParentChanges) {
    show("A\n  B\nC 10,0 mirrored");
    at("A/B").scale({-2, 1, 1});
    at("A/B").moveTo(at("C"), Keep::world);
    EXPECT_NEAR(at("C/B").world()[0].x, -2, 1e-4);
}
