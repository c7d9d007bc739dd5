#pragma once
#include <fmt/core.h>

#include "letters.h"
#include "object.h"

struct Image;

struct Colour {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    static constexpr Colour hex(std::uint32_t rgb, std::uint8_t a = 255) {
        return {std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb), a};
    }
    bool operator==(const Colour&) const = default;
};

class Painter;
struct Print;

// What a widget remembers of its last drawing: it is drawn anew only when something has changed.
struct Kept {
    std::weak_ptr<Print> print;
    vec2 size{0}, made{0}, zoom{0};  // of its box; pixels of a unit in the print, and in the last frame
};

// A component with a look. It fills its object's box, in the order of the tree.
class Widget : public Component {
public:
    Colour tint() const { return tint_; }
    void tint(Colour tint) { tint_ = tint; }
    virtual void draw(Painter& painter) = 0;

protected:
    void changed() { kept_.print.reset(); }
    Colour tint_;
    Kept kept_;
};

// A picture: a file of the bundle or texture folder, an emoji, a figure, or a drawn piece of the game's look.
class Picture : public Widget {
public:
    void name(std::string_view name);  // "" shows nothing
    const std::string& name() const { return name_; }
    void cell(int number);  // an icon by its number
    int cell() const { return cell_; }
    void image(std::shared_ptr<const Image> image);
    void part(float x, float y, float w, float h);  // of the picture, each 0 to 1
    void fill(float part);                          // 0 to 1, from the left
    float fill() const { return fill_; }
    void draw(Painter& painter) override;

    // Where pictures come from that are files: of the object's window, or of all. Null when there is none of the name.
    using Files = std::function<std::shared_ptr<const Image>(const Object& on, const std::string& name)>;
    static void files(Files source);

protected:
    std::unique_ptr<Component> clone() const override { return std::make_unique<Picture>(*this); }

private:
    std::string name_;
    int cell_ = -1;
    std::shared_ptr<const Image> image_;
    bool looked_ = false;  // for a file of its name
    float part_[4] = {0, 0, 1, 1};
    float fill_ = 1;
};

// A figure's picture, whose limbs are children for clips to move: "Body/arm turn 0:0 0.3:20". While it is half
// transparent it is drawn as one, at rest, since its limbs would be seen through each other.
class Puppet : public Picture {
public:
    float flash = 0;  // so much of its own light is added, up to 1

    void draw(Painter& painter) override;

protected:
    void update() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<Puppet>(*this); }

private:
    std::string figure_;  // whose limbs it has, and for which size
    vec2 box_{0};
};

enum class Align { left, centre, right };

// Text that wraps at its width, at blanks and between CJK characters, and shrinks when its box is too low for it.
// "[FF7D42]" colours what follows, "[-]" goes back. Without a tint it has the colour that fits what it stands on.
class Label : public Widget {
public:
    void say(int id);  // the text and the font size of a string id
    void sayAgain();   // in the language of now, unless another text has taken its place
    template <class... Pieces>
    requires(sizeof...(Pieces) > 0) void text(const Pieces&... pieces) {
        std::string all;
        (add(all, pieces), ...);
        said_ = 0;
        set(std::move(all));
    }
    const std::string& text() const { return text_; }
    void type(std::string_view whole, std::size_t end);  // so much of it, where it will stand in the whole
    void letters(int size);                              // the height of the type, in canvas units
    int letters() const { return letters_; }
    void align(Align align);
    void outlined(Colour rim = Colour::hex(0x141833));  // for type over a scene
    void tagged();                                      // for a few letters over a picture
    vec2 printed() const;                               // the size of the text as it stands
    std::string cutAt(float width) const;               // as much of the text as fits on one line
    void draw(Painter& painter) override;

    // Where the texts of string ids come from: text and font size.
    static void texts(std::function<std::pair<std::string, int>(int)> source);

protected:
    void awake() override { sayAgain(); }  // its template may be older than the language
    std::unique_ptr<Component> clone() const override { return std::make_unique<Label>(*this); }

private:
    // The digits of a whole number stand in groups.
    template <class Piece>
    static void add(std::string& text, const Piece& piece) {
        if constexpr (std::is_integral_v<Piece> && sizeof(Piece) > 1)
            text += grouped(static_cast<std::int64_t>(piece));
        else
            fmt::format_to(std::back_inserter(text), "{}", piece);
    }

    void set(std::string text, std::string rest = "");
    std::string text_, rest_;  // what is still to be typed has its room
    int said_ = 0;
    int letters_ = 24;
    bool ownLetters_ = false;  // told after the string id
    Align align_ = Align::centre;
    Colour rim_{0, 0, 0, 0}, ink_;
    bool tagged_ = false;
};

// A part of the screen with its own place in the drawing order; may cut what stands over its edge. The orders of panels
// in panels add up.
class Panel : public Component {
public:
    void order(int order) { order_ = order; }
    int order() const { return order_; }
    void clip(bool on) { clip_ = on; }
    bool clip() const { return clip_; }

protected:
    std::unique_ptr<Component> clone() const override { return std::make_unique<Panel>(*this); }

private:
    int order_ = 0;
    bool clip_ = false;
};

// Lays its shown children out in cells, across (row by row) or down (column by column).
class Grid : public Component {
public:
    vec2 cell{100};
    int perLine = 0;  // cells until the next line begins; 0: one line
    bool across = true, centred = true;
    void arrange();

protected:
    void start() override { arrange(); }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Grid>(*this); }
};

// A view on content that is larger than it: dragged, rolled, thrown, and never lost. Content that fits stands still.
class ScrollView : public Component {
public:
    bool down = true;                                // else it scrolls across
    vec2 cell{0};                                    // the room of one row
    int perLine = 1;                                 // rows side by side
    Object& content() const;                         // what moves: its first child
    void extent(float length) { extent_ = length; }  // how long the content is; the view may not leave it
    float extent() const { return extent_; }
    float offset() const { return offset_; }  // how far it has been scrolled from the start
    void offset(float offset);
    void toStart() { offset(0); }
    void intoView(float from, float to);  // scrolls as little as shows this part
    void springTo(float offset);
    void middle(int line);  // shows this line in the middle, and from now on comes to rest only with one there
    int middle() const;     // the line that is there now
    void onMove(std::function<void()> f) { moved_ = std::move(f); }
    void onlyIf(std::function<bool()> f) { allowed_ = std::move(f); }  // may the player scroll now?
    bool isDragging() const { return held_; }
    bool stop();         // true: it was too fast for a tap on a row
    float room() const;  // how far it can be scrolled

protected:
    void awake() override;
    void update() override;
    void wasHidden() override { stop(); }
    std::unique_ptr<Component> clone() const override { return std::make_unique<ScrollView>(*this); }

private:
    bool movable() const { return room() > 0 && (!allowed_ || allowed_()); }
    void move(float to);
    float rest(int line) const;  // how far it is scrolled with this line in the middle
    float extent_ = 0, offset_ = 0, speed_ = 0;
    bool held_ = false, lineRests_ = false;
    std::optional<float> target_;
    std::function<void()> moved_;
    std::function<bool()> allowed_;
};

// One line that the player types. Its label's own text is the hint as long as nothing has been typed.
class TextInput : public Component {
public:
    const std::string& value() const { return value_; }
    void value(std::string text);
    void limit(int characters) { limit_ = characters; }  // 0: none
    void secret(bool on) { secret_ = on; }
    void onSubmit(std::function<void()> f) { submit_ = std::move(f); }
    void focus();
    void leave();
    static TextInput* focused();
    void type(std::string_view text);  // at the end, as if typed
    void erase();
    void submit();

protected:
    void awake() override;
    void update() override;
    void wasHidden() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<TextInput>(*this); }

private:
    void print();
    std::string value_, hint_;
    int limit_ = 0;
    bool secret_ = false;
    std::function<void()> submit_;
};

// Holds its object to a side of what its camera shows: "anchor" on a layout line, named Anchor-TopLeft and so on.
class Anchor : public Component {
protected:
    void awake() override;
    void lateUpdate() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<Anchor>(*this); }

private:
    void settle();
    vec2 side_{};  // of the screen: 1,1 is its upper right corner
};
