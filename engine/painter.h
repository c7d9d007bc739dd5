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
    std::uint64_t drawn = 0;                             // number of the last frame that showed it
    double moved = 0;                                    // when it was last shown in a changing size
    std::shared_ptr<const void> of;                      // keeps the source alive
    ~Print() { SDL_DestroyTexture(texture); }
};

// Draws widgets as their cameras show them. Prints are cached; when there are too many, the longest unused ones go.
class Painter {
public:
    explicit Painter(SDL_Renderer* renderer);
    void world();                           // draws everything that the cameras show
    void dropUnused(std::uint64_t frames);  // frees prints that haven't been drawn for this many frames

    // Draws the object's box with the picture from make(width, height, unit), in pixels. name() tells cached pictures
    // of the same size apart.
    template <class Name, class Make>
    void draw(Kept& kept, Name name, Make make, float fill = 1, std::shared_ptr<const void> of = {}) {
        auto print = kept.print.lock();
        if (!print || !fits(kept, *print)) {
            const auto size = wanted(kept);
            const auto whole =
                fmt::format("{} {}x{} {:.2f} {} {}", name(), size.x, size.y, kept.made.y, zoom_.x < 0, turned_);
            if (!(print = find(whole))) print = keep(whole, make(size.x, size.y, kept.made.y), size, std::move(of));
            kept.print = print;
        }
        put(*print, kept, fill);
    }

    // Fills the object's box without a print. Returns false if that is impossible, as when the object is rotated.
    bool fill(Colour colour, float fill);

    // Draws a picture that changes all the time, through one texture. It covers the object's box; the rest is cut off.
    void stream(const Widget& of, const Image& image, bool changed);

    void tint(Colour tint) { tint_ = tint; }
    void lighten(float part) { lighten_ = part; }           // draws as light from now on, this strong; 0: off
    bool shinesThrough() const { return shade().a < 255; }  // whether the current object is translucent
    void ground(Colour ink);                                // sets the colour of text on top of this object's box
    Colour ink(bool outlined) const;                        // colour of text on this object; light if it is outlined

private:
    struct Ground {
        vec2 from, to;
        Colour ink;
    };
    void look(const Stage::Thing& thing);
    bool fits(Kept& kept, Print& print) const;
    glm::ivec2 wanted(Kept& kept);
    std::shared_ptr<Print> find(const std::string& name);
    std::shared_ptr<Print> keep(const std::string& name, Drawn drawn, glm::ivec2 box, std::shared_ptr<const void> of);
    void put(Print& print, const Kept& kept, float fill);
    void putAsMade(Print& print, SDL_Rect from);
    void putStretched(Print& print, SDL_Rect from, vec2 middle, vec2 scale);
    void putAslant(Print& print, SDL_Rect from, vec2 middle, vec2 off, vec2 scale);
    Colour shade() const;
    void shade(SDL_Texture* texture) const;
    void copy(Print& print, SDL_Rect from, int x, int y);
    void turn(const Print& print, vec2 middle, vec2 scale, vec2 right);

    SDL_Renderer* renderer_;
    bool software_ = false;  // draws without a graphics card
    Stage stage_;
    std::uint64_t frame_ = 0;
    std::unordered_map<std::string, std::shared_ptr<Print>> prints_;
    std::size_t bytes_ = 0;
    int fresh_ = 0;  // pixels of the prints that were made in this frame
    std::vector<Ground> grounds_;

    // The current object, in pixels
    glm::mat4 view_{1};
    vec2 size_{0};                            // in canvas units
    vec2 middle_{0}, right_{1, 0}, zoom_{1};  // zoom: pixels per unit; x is negative if mirrored
    bool turned_ = false, landscape_ = false;
    float alpha_ = 1, squeeze_ = 1, lighten_ = 0;
    vec2 squeezeTo_{0};
    Colour tint_, light_;
};
