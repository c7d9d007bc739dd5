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
struct CachedTexture;

// The last drawing of a widget. Its texture is drawn again as long as nothing has changed.
struct LastDrawing {
    std::weak_ptr<CachedTexture> texture;
    vec2 size{0}, textureZoom{0}, zoom{0};  // size of the box; pixels per unit in the texture, and in the last frame
};

// A component that draws something into its object's box. Widgets are drawn in the order of the tree.
class Widget : public Component {
public:
    Colour tint() const { return tint_; }
    void tint(Colour tint) { tint_ = tint; }
    virtual void draw(Painter& painter) = 0;

protected:
    void changed() { lastDrawing_.texture.reset(); }
    Colour tint_;
    LastDrawing lastDrawing_;
};

// A picture: a file from a bundle or the texture folder, or anything that art.h draws by its name.
class Picture : public Widget {
public:
    void name(std::string_view name);  // "" shows nothing
    const std::string& name() const { return name_; }
    void cell(int number);  // shows the icon with this number
    int cell() const { return cell_; }
    void image(std::shared_ptr<const Image> image);
    void part(float x, float y, float w, float h);  // shows only this part; 0 to 1, from the top left
    void fill(float part);                          // shows only this fraction of it, from the left
    float fill() const { return fill_; }
    void draw(Painter& painter) override;

    // Loads picture files by name, from the bundle of the object's window or the common folder; null if there is none.
    using Files = std::function<std::shared_ptr<const Image>(const Object& on, const std::string& name)>;
    static void setFileSource(Files source);

protected:
    std::unique_ptr<Component> clone() const override { return std::make_unique<Picture>(*this); }

private:
    std::string name_;
    int cell_ = -1;
    std::shared_ptr<const Image> image_;
    bool searched_ = false;  // a file of its name has been looked for
    float part_[4] = {0, 0, 1, 1};
    float fill_ = 1;
};

// A figure's picture, whose limbs are child objects that clips can move: "Body/arm turn 0:0 0.3:20". While it is
// translucent, it is drawn as one picture at rest, since the limbs would show through each other.
class Puppet : public Picture {
public:
    float flash = 0;  // adds this much of its own colours as light, 0 to 1

    void draw(Painter& painter) override;

protected:
    void update() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<Puppet>(*this); }

private:
    std::string figure_;  // the figure and box size for which the limbs were made
    vec2 box_{0};
};

enum class Align { left, centre, right };

// Text that wraps at the width of its box, at spaces and between CJK characters, and shrinks if it doesn't fit.
// "[FF7D42]" sets the colour of what follows, "[-]" restores the one before. Its default colour suits the background.
class Label : public Widget {
public:
    void showText(int id);  // shows the text of a string id in its font size
    void refreshText();     // repeats showText() in the current language; leaves other texts alone
    template <class... Pieces>
    requires(sizeof...(Pieces) > 0) void text(const Pieces&... pieces) {
        std::string all;
        (add(all, pieces), ...);
        textId_ = 0;
        set(std::move(all));
    }
    const std::string& text() const { return text_; }
    void type(std::string_view whole, std::size_t end);  // shows only the first `end` bytes, in their final place
    void fontSize(int size);                             // in canvas units
    int fontSize() const { return fontSize_; }
    void align(Align align);
    void outlined(Colour rim = Colour::hex(0x141833));  // for text over a scene
    void tagged();                                      // for a few letters over a picture
    vec2 textSize() const;                              // size of the text as it is laid out
    std::string cutAt(float width) const;               // the beginning of the text that fits on one line
    void draw(Painter& painter) override;

    // Sets the function that returns the text and font size of a string id.
    static void setTextSource(std::function<std::pair<std::string, int>(int)> source);

protected:
    void awake() override { refreshText(); }  // the language may have changed since the template was made
    std::unique_ptr<Component> clone() const override { return std::make_unique<Label>(*this); }

private:
    // Appends a piece. Whole numbers get thousands separators.
    template <class Piece>
    static void add(std::string& text, const Piece& piece) {
        if constexpr (std::is_integral_v<Piece> && sizeof(Piece) > 1)
            text += grouped(static_cast<std::int64_t>(piece));
        else
            fmt::format_to(std::back_inserter(text), "{}", piece);
    }

    void set(std::string text, std::string rest = "");
    std::string text_, rest_;  // the visible text; the rest, which only takes up space (see type)
    int textId_ = 0;
    int fontSize_ = 24;
    bool ownFontSize_ = false;  // fontSize() was called after showText()
    Align align_ = Align::centre;
    Colour outline_{0, 0, 0, 0}, ink_;
    bool tagged_ = false;
};

// Gives its object a place in the drawing order, together with everything below it, and can clip them to its box. The
// orders of nested panels add up.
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
    int perLine = 0;  // cells in each line; 0: all are in one line
    bool across = true, centred = true;
    void arrange();

protected:
    void start() override { arrange(); }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Grid>(*this); }
};

// Scrolls content that is larger than its box: by finger, by mouse wheel, and with momentum. Past an end of the content
// it springs back. Content that fits stands still.
class ScrollView : public Component {
public:
    bool down = true;                                // false: it scrolls across
    vec2 cell{0};                                    // size of a row
    int perLine = 1;                                 // rows side by side
    Object& content() const;                         // the first child, which is moved
    void extent(float length) { extent_ = length; }  // sets the length of the content, which limits scrolling
    float extent() const { return extent_; }
    float offset() const { return offset_; }  // how far it has been scrolled from the start
    void offset(float offset);
    void toStart() { offset(0); }
    void intoView(float from, float to);  // scrolls just far enough to show this part
    void springTo(float offset);
    void centreLine(int line);  // centres this line; from now on, scrolling always ends with a line in the centre
    int centreLine() const;     // the line in the centre
    void onMove(std::function<void()> f) { onMove_ = std::move(f); }
    void scrollOnlyIf(std::function<bool()> f) { condition_ = std::move(f); }  // asked before each scroll
    bool stop();              // stops scrolling; true: it was too fast for a deliberate tap on a row
    float maxOffset() const;  // how far it can be scrolled

    // Not called by the game:
    bool isDragging() const { return held_; }

protected:
    void awake() override;
    void update() override;
    void wasHidden() override { stop(); }
    std::unique_ptr<Component> clone() const override { return std::make_unique<ScrollView>(*this); }

private:
    bool canScroll() const { return maxOffset() > 0 && (!condition_ || condition_()); }
    void move(float to);
    float centredOffset(int line) const;  // offset at which this line is in the centre
    float extent_ = 0, offset_ = 0, speed_ = 0;
    bool held_ = false, snapsToLines_ = false;
    std::optional<float> target_;
    std::function<void()> onMove_;
    std::function<bool()> condition_;
};

// A text field of one line. While it is empty, it shows the initial text of its label as a hint.
class TextInput : public Component {
public:
    const std::string& value() const { return value_; }
    void value(std::string text);
    void limit(int characters) { limit_ = characters; }  // 0: no limit
    void secret(bool on) { secret_ = on; }
    void onSubmit(std::function<void()> f) { onSubmit_ = std::move(f); }
    void focus();
    void leave();
    static TextInput* focused();
    void type(std::string_view text);  // appends text as if the player had typed it
    void erase();
    void submit();

protected:
    void awake() override;
    void update() override;
    void wasHidden() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<TextInput>(*this); }

private:
    void updateLabel();
    std::string value_, hint_;
    int limit_ = 0;
    bool secret_ = false;
    std::function<void()> onSubmit_;
};

// Keeps its object at an edge or corner of the camera's view: "anchor" on a layout line. The object's name says where:
// Anchor-TopLeft, Anchor-Bottom and so on.
class Anchor : public Component {
protected:
    void awake() override;
    void lateUpdate() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<Anchor>(*this); }

private:
    void moveToSide();
    vec2 side_{};  // 1,1: the upper right corner; 0,0: the centre
};
