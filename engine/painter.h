#pragma once
#include <SDL_render.h>

#include "draw_list.h"
#include "look.h"

// A picture or text, drawn into a texture in the size in which it is shown.
struct CachedTexture {
    SDL_Texture* sdl = nullptr;
    int width = 0, height = 0;
    int left = 0, top = 0, boxWidth = 0, boxHeight = 0;  // position of the object's box within the texture
    SDL_Rect solid{};                                    // a part that is fully opaque
    bool turned = false;                                 // made for a rotated object
    Image image;                                         // its pixels, if they are rotated in software
    std::uint64_t lastDrawn = 0;                         // number of the last frame that showed it
    double lastResized = 0;                              // when it was last shown in a changing size
    std::shared_ptr<const void> source;                  // what it was made from, kept alive with it
    ~CachedTexture() { SDL_DestroyTexture(sdl); }
};

// Draws widgets as their cameras show them. The textures that it makes for them are cached. If the cache is full, those
// that haven't been drawn for the longest time are freed.
class Painter {
public:
    explicit Painter(SDL_Renderer* renderer);
    void drawAll();                         // draws everything that the cameras show
    void dropUnused(std::uint64_t frames);  // frees textures that haven't been drawn for this many frames

    // Draws the object's box with the picture from make(width, height, unit): the size of the box and of a canvas unit,
    // in pixels. Two pictures with the same name() and size share a texture. `fill` is the fraction of the box's width
    // to show, from the left.
    template <class Name, class Make>
    void draw(LastDrawing& last, Name name, Make make, float fill = 1, std::shared_ptr<const void> source = {}) {
        auto texture = last.texture.lock();
        if (!texture || !isReusable(last, *texture)) {
            const auto size = chooseTextureSize(last);
            const auto whole =
                fmt::format("{} {}x{} {:.2f} {} {}", name(), size.x, size.y, last.textureZoom.y, zoom_.x < 0, turned_);
            if (!(texture = findTexture(whole)))
                texture = addTexture(whole, make(size.x, size.y, last.textureZoom.y), size, std::move(source));
            last.texture = texture;
        }
        drawTexture(*texture, last, fill);
    }

    // Fills the object's box with a colour, without a texture. Returns false if that is impossible, as when the object
    // is rotated.
    bool fill(Colour colour, float fill);

    // Draws a picture that changes all the time, through one texture. It covers the object's box; the rest is cut off.
    void stream(const Widget& widget, const Image& image, bool changed);

    void tint(Colour tint) { tint_ = tint; }
    // From now on, adds this fraction of the colours to what is below, as light does; 0: draws normally.
    void lighten(float fraction) { lighten_ = fraction; }
    bool isTranslucent() const { return modulation().a < 255; }  // whether the current object is translucent
    void addBackground(Colour ink);                              // sets the colour of text on top of this object's box
    Colour ink(bool outlined) const;  // colour of text on this object; light if it is outlined

private:
    struct Background {
        vec2 from, to;
        Colour ink;
    };
    void setCurrent(const DrawList::Item& item);
    void clipTo(glm::vec4 area);
    bool isOutside(glm::vec4 area) const;
    bool fits(vec2 textureZoom) const;
    bool isReusable(LastDrawing& last, CachedTexture& texture) const;
    glm::ivec2 chooseTextureSize(LastDrawing& last);
    std::shared_ptr<CachedTexture> findTexture(const std::string& name);
    std::shared_ptr<CachedTexture> addTexture(const std::string& name, Drawn drawn, glm::ivec2 box,
                                              std::shared_ptr<const void> source);
    std::pair<SDL_Texture*, bool> findBuffer(const std::string& name, glm::ivec2 size, Uint32 format);
    void fillTranslucent(SDL_Rect box, SDL_Color ink);
    void drawTexture(CachedTexture& texture, const LastDrawing& last, float fill);
    void drawUnscaled(CachedTexture& texture, SDL_Rect from);
    void drawStretched(CachedTexture& texture, SDL_Rect from, vec2 middle, vec2 scale);
    void drawRotated(CachedTexture& texture, SDL_Rect from, vec2 middle, vec2 offset, vec2 scale);
    Colour modulation() const;
    void modulate(SDL_Texture* texture) const;
    void copy(CachedTexture& texture, SDL_Rect from, int x, int y);
    void drawRotatedInSoftware(const CachedTexture& texture, vec2 middle, vec2 scale, vec2 right);

    SDL_Renderer* renderer_;
    bool software_ = false;  // draws without a graphics card
    DrawList drawList_;
    std::uint64_t frame_ = 0;
    std::unordered_map<std::string, std::shared_ptr<CachedTexture>> textures_;
    std::size_t bytes_ = 0;
    int newPixels_ = 0;  // pixels of the textures that were made in this frame
    std::vector<Background> backgrounds_;

    // The current object, in pixels
    glm::mat4 view_{1};
    vec2 size_{0};                            // in canvas units
    vec2 middle_{0}, right_{1, 0}, zoom_{1};  // zoom: pixels per unit; x is negative if mirrored
    bool turned_ = false;                     // rotated
    bool landscape_ = false;                  // shown by a camera of the world, not of the interface
    float alpha_ = 1, lighten_ = 0;
    float pressScale_ = 1;  // below 1: it belongs to a pressed button, and shrinks towards pressCentre_
    vec2 pressCentre_{0};
    Colour tint_, light_;
};
