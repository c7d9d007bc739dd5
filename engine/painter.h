#pragma once
#include <SDL_render.h>

#include "look.h"
#include "stage.h"

// A picture or a piece of type as the renderer keeps it, made at the size in which it is shown.
struct Print {
    SDL_Texture* texture = nullptr;
    int width = 0, height = 0;
    int left = 0, top = 0, boxWidth = 0, boxHeight = 0;  // where its object's box lies in it
    SDL_Rect solid{};                                    // nothing shines through here
    bool turned = false;                                 // made to be shown aslant
    Image image;                                         // of one that is turned without a card
    std::uint64_t drawn = 0;                             // the last frame that showed it
    double moved = 0;                                    // when it was shown in another size last
    std::shared_ptr<const void> of;                      // what it was made of lives as long
    ~Print() { SDL_DestroyTexture(texture); }
};

// Draws widgets with their camera's eye. Every print is made once; the oldest go when there are too many.
class Painter {
public:
    explicit Painter(SDL_Renderer* renderer);
    void world();                           // everything that the cameras see
    void dropUnused(std::uint64_t frames);  // prints that were not drawn for so many frames

    // Draws the object's box as make(width, height, unit) gives it in pixels. name() tells pictures of one size apart.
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

    bool fill(Colour colour, float fill);  // the object's box in one colour, without a print; false when it is turned

    // A picture that changes all the time, through one texture: it covers the object's box, and loses what stands over.
    void stream(const Widget& of, const Image& image, bool changed);

    void tint(Colour tint) { tint_ = tint; }
    void lighten(float part) { lighten_ = part; }           // what is drawn next shines on what lies below
    bool shinesThrough() const { return shade().a < 255; }  // what lies below the thing that is drawn now
    void ground(Colour ink);                                // type that stands on this object's box has this colour
    Colour ink(bool outlined) const;                        // for type on this object; the outline is dark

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

    // Of the thing that is drawn now, in pixels
    glm::mat4 view_{1};
    vec2 size_{0};                            // its object's, in units
    vec2 middle_{0}, right_{1, 0}, zoom_{1};  // zoom: pixels of a unit; below 0 across when it is mirrored
    bool turned_ = false, landscape_ = false;
    float alpha_ = 1, squeeze_ = 1, lighten_ = 0;
    vec2 squeezeTo_{0};
    Colour tint_, light_;
};
