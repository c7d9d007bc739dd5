#pragma once
#include <SDL_render.h>

#include "look.h"
#include "stage.h"

// A picture or text as the renderer keeps it: a texture, made in the size in which it is shown.
struct Print {
    SDL_Texture* texture = nullptr;
    int width = 0, height = 0;
    int left = 0, top = 0, boxWidth = 0, boxHeight = 0;  // position of the object's box within the texture
    SDL_Rect solid{};                                    // a part that is fully opaque
    bool turned = false;                                 // made for a rotated object
    Image image;                                         // its pixels, if it is rotated in software
    std::uint64_t lastDrawn = 0;                         // number of the last frame that showed it
    double lastResized = 0;                              // when it was last shown in a changing size
    std::shared_ptr<const void> source;                  // kept alive
    ~Print() { SDL_DestroyTexture(texture); }
};

// Draws widgets as their cameras show them. Prints are cached; when there are too many, the longest unused ones go.
class Painter {
public:
    explicit Painter(SDL_Renderer* renderer);
    void drawAll();                         // draws everything that the cameras show
    void dropUnused(std::uint64_t frames);  // frees prints that haven't been drawn for this many frames

    // Draws the object's box with the picture from make(width, height, unit), in pixels. name() tells cached pictures
    // of the same size apart.
    template <class Name, class Make>
    void draw(LastPrint& last, Name name, Make make, float fill = 1, std::shared_ptr<const void> source = {}) {
        auto print = last.print.lock();
        if (!print || !fits(last, *print)) {
            const auto size = choosePrintSize(last);
            const auto whole =
                fmt::format("{} {}x{} {:.2f} {} {}", name(), size.x, size.y, last.printZoom.y, zoom_.x < 0, turned_);
            if (!(print = findPrint(whole)))
                print = addPrint(whole, make(size.x, size.y, last.printZoom.y), size, std::move(source));
            last.print = print;
        }
        drawPrint(*print, last, fill);
    }

    // Fills the object's box without a print. Returns false if that is impossible, as when the object is rotated.
    bool fill(Colour colour, float fill);

    // Draws a picture that changes all the time, through one texture. It covers the object's box; the rest is cut off.
    void stream(const Widget& widget, const Image& image, bool changed);

    void tint(Colour tint) { tint_ = tint; }
    void lighten(float part) { lighten_ = part; }                // draws as light from now on, this strong; 0: off
    bool isTranslucent() const { return modulation().a < 255; }  // whether the current object is translucent
    void addBackground(Colour ink);                              // sets the colour of text on top of this object's box
    Colour ink(bool outlined) const;  // colour of text on this object; light if it is outlined

private:
    struct Background {
        vec2 from, to;
        Colour ink;
    };
    void setCurrent(const Stage::Item& item);
    bool fits(LastPrint& last, Print& print) const;
    glm::ivec2 choosePrintSize(LastPrint& last);
    std::shared_ptr<Print> findPrint(const std::string& name);
    std::shared_ptr<Print> addPrint(const std::string& name, Drawn drawn, glm::ivec2 box,
                                    std::shared_ptr<const void> source);
    void drawPrint(Print& print, const LastPrint& last, float fill);
    void drawUnscaled(Print& print, SDL_Rect from);
    void drawStretched(Print& print, SDL_Rect from, vec2 middle, vec2 scale);
    void drawRotated(Print& print, SDL_Rect from, vec2 middle, vec2 offset, vec2 scale);
    Colour modulation() const;
    void modulate(SDL_Texture* texture) const;
    void copy(Print& print, SDL_Rect from, int x, int y);
    void drawRotatedInSoftware(const Print& print, vec2 middle, vec2 scale, vec2 right);

    SDL_Renderer* renderer_;
    bool software_ = false;  // draws without a graphics card
    Stage stage_;
    std::uint64_t frame_ = 0;
    std::unordered_map<std::string, std::shared_ptr<Print>> prints_;
    std::size_t bytes_ = 0;
    int newPixels_ = 0;  // pixels of the prints that were made in this frame
    std::vector<Background> backgrounds_;

    // The current object, in pixels
    glm::mat4 view_{1};
    vec2 size_{0};                            // in canvas units
    vec2 middle_{0}, right_{1, 0}, zoom_{1};  // zoom: pixels per unit; x is negative if mirrored
    bool turned_ = false, landscape_ = false;
    float alpha_ = 1, squeeze_ = 1, lighten_ = 0;
    vec2 squeezeTo_{0};
    Colour tint_, light_;
};
