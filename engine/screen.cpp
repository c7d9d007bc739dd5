#include "screen.h"

#include <SDL.h>
#include <malloc.h>
#include <png.h>
#include <sys/mman.h>

#include "art.h"
#include "assets.h"
#include "camera.h"
#include "device.h"
#include "log.h"
#include "painter.h"
#include "touch.h"
#include "typing.h"
#include "world.h"

namespace {
// With a window, the picture is drawn into a texture; without one, into memory.
struct Output {
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    SDL_Texture* picture = nullptr;
    SDL_Surface* memory = nullptr;
    int width = 1280, height = 720;
    float waited = 0;
    std::unique_ptr<Painter> painter;

    void resize(int w, int h) {
        width = std::clamp(w, 16, 8192);
        height = std::clamp(h, 16, 8192);
        if (window) {
            SDL_DestroyTexture(picture);
            picture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
            return;
        }
        painter.reset();
        if (renderer) SDL_DestroyRenderer(renderer);
        SDL_FreeSurface(memory);
        memory = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
        renderer = SDL_CreateSoftwareRenderer(memory);
        painter = std::make_unique<Painter>(renderer);
    }
    // Returns where the picture lies in the window.
    SDL_Rect frame() const {
        int w = width, h = height;
        if (renderer) SDL_GetRendererOutputSize(renderer, &w, &h);
        const float scale = std::min(float(w) / width, float(h) / height);
        const int wide = int(width * scale + 0.5f), high = int(height * scale + 0.5f);
        return {(w - wide) / 2, (h - high) / 2, wide, high};
    }
};
Output out;

vec2 fromWindow(float x, float y) {
    int w = 1, h = 1, wide = 1, high = 1;
    SDL_GetWindowSize(out.window, &w, &h);
    SDL_GetRendererOutputSize(out.renderer, &wide, &high);
    const auto frame = out.frame();
    return {(x * wide / w - frame.x) * out.width / frame.w, (y * high / h - frame.y) * out.height / frame.h};
}

// Ignores X11 errors. By default, Xlib ends the program if a display refuses OpenGL, as some do over ssh, in a
// container, or after a driver update. SDL can do without it.
void ignoreX11Errors() {
    using Handler = int (*)(void* display, void* fault);
    void* xlib = SDL_LoadObject("libX11.so.6");
    if (const auto set = reinterpret_cast<Handler (*)(Handler)>(SDL_LoadFunction(xlib, "XSetErrorHandler")))
        set([](void*, void*) { return 0; });
}

// Starts SDL's video. Without a display, SDL uses a driver that shows no window: that counts as a failure, unless the
// environment asks for this driver.
bool startVideo() {
    ignoreX11Errors();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy")) return true;
    SDL_SetError("no display was found");
    return false;
}

// Returns the scale at which the window and its frame fit on the display. On a display with twice the usual number of
// lines, the window is doubled to stay readable.
float windowScale(const Screen::Start& start) {
    constexpr float sides = 8, titleHeight = 40;
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return 1;
    const float fits = std::min((room.w - sides) / start.width, (room.h - titleHeight) / start.height);
    return std::clamp(fits, 0.1f, static_cast<float>(std::max(room.h / 1000, 1)));
}

void openWindow(const Screen::Start& start, Uint32 renderer) {
    Screen::close();
    const float scale = windowScale(start);
    out.window = SDL_CreateWindow(start.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  int(start.width * scale), int(start.height * scale),
                                  SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!out.window) return;
    SDL_SetWindowMinimumSize(out.window, 320, 180);
    out.renderer = SDL_CreateRenderer(out.window, -1, renderer);
}

SDL_Surface* surface(Image& image) {
    return SDL_CreateRGBSurfaceWithFormatFrom(image.pixels.data(), image.width, image.height, 32, image.width * 4,
                                              SDL_PIXELFORMAT_ARGB8888);
}

void toggleFullscreen() {
    const bool fullscreen = SDL_GetWindowFlags(out.window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(out.window, fullscreen ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

// Pictures come and go by the megabyte. The system would take as long to clear fresh memory for them, in small pages,
// as it takes to draw them: so their memory is requested once, in large pages, and kept.
void reserveMemory() {
    constexpr std::size_t size = 192 << 20, page = 2 << 20;
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, 2 * size);
    void* all = std::malloc(size);
    const auto first = (reinterpret_cast<std::uintptr_t>(all) + page - 1) / page * page;
    if (all) madvise(reinterpret_cast<void*>(first), size - page, MADV_HUGEPAGE);
    std::free(all);
}

// Returns whether OpenGL runs on the processor. That takes five times as long as drawing in software.
bool usesSoftwareOpenGL() {
    if (!SDL_GL_GetCurrentContext()) return false;
    const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* card = getString ? getString(0x1F01 /* GL_RENDERER */) : nullptr;
    return card && (SDL_strstr(card, "llvmpipe") || SDL_strstr(card, "softpipe"));
}

// Tells the input method where the text field is, so that it shows its candidates beside it.
void placeCandidates(const Object& input) {
    const auto* camera = Camera::of(input);
    if (!camera) return;
    const vec2 origin = fromWindow(0, 0), unit = fromWindow(1, 1) - origin;
    const auto corner = [&](vec2 side) {
        return (camera->toScreen(input.world() * glm::vec4(input.size() * side, 0, 1)) - origin) / unit;
    };
    const glm::ivec2 from = corner({-0.5f, 0.5f}), to = corner({0.5f, -0.5f});
    static glm::ivec2 lastSent;
    SDL_Rect box{from.x, from.y, to.x - from.x, to.y - from.y};
    if (std::exchange(lastSent, from) != from) SDL_SetTextInputRect(&box);
}

// Also checks the position of the key: a Cyrillic or Thai keyboard has another letter there.
bool isPaste(const SDL_Keysym& key) {
    return key.mod & KMOD_CTRL && (key.sym == SDLK_v || (key.sym > 127 && key.scancode == SDL_SCANCODE_V));
}

void keyDown(const SDL_KeyboardEvent& event) {
    if (event.keysym.sym == SDLK_F11) {
        if (!event.repeat) toggleFullscreen();
        return;
    }
    if (Typing::composing()) return;
    const auto key = event.keysym.sym;
    auto* typing = TextInput::focused();
    if (typing && Typing::consumes(event.keysym)) return;
    if (typing && key == SDLK_BACKSPACE)
        typing->erase();
    else if (typing && isPaste(event.keysym)) {
        SDL_FlushEvent(SDL_TEXTINPUT);  // drops the letter that a Cyrillic or Thai keyboard types
        typing->type(Device::clipboard());
    } else if (event.repeat)
        return;
    else if (key == SDLK_ESCAPE || key == SDLK_AC_BACK)
        typing ? typing->leave() : Keys::press(Keys::Key::back);
    else if (key == SDLK_RETURN || key == SDLK_KP_ENTER)
        typing ? typing->submit() : Keys::press(Keys::Key::enter);
    else
        Keys::press(key == SDLK_F1 ? Keys::Key::f1 : key == SDLK_F2 ? Keys::Key::f2 : Keys::Key::other);
}

void fingerEvent(const SDL_TouchFingerEvent& event) {
    int w = 1, h = 1;
    SDL_GetWindowSize(out.window, &w, &h);
    const auto at = fromWindow(event.x * w, event.y * h);
    const int finger = static_cast<int>(event.fingerId % 1000) + 1;  // 0 is the mouse
    event.type == SDL_FINGERDOWN ? Touch::down(finger, at)
    : event.type == SDL_FINGERUP ? Touch::up(finger, at)
                                 : Touch::move(finger, at);
}

// Waits until the window is restored, and lets the computer sleep. Returns false if the window is closed instead.
bool waitWhileMinimised() {
    World::pause(true);
    SDL_EnableScreenSaver();
    SDL_Event event;
    while (SDL_GetWindowFlags(out.window) & SDL_WINDOW_MINIMIZED && SDL_WaitEvent(&event))
        if (event.type == SDL_QUIT) return false;
    SDL_DisableScreenSaver();
    World::pause(false);
    return true;
}
}

bool Screen::open(const Start& start) {
    close();
    reserveMemory();
    if (start.window) {
        SDL_SetHint(SDL_HINT_APP_NAME, start.title.c_str());  // shown in the desktop's volume and power settings
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // else some desktops drop all shadows meanwhile
        if (startVideo()) openWindow(start, SDL_RENDERER_PRESENTVSYNC);
        if (out.renderer && usesSoftwareOpenGL()) {
            openWindow(start, SDL_RENDERER_SOFTWARE);
            if (!out.renderer) openWindow(start, 0);  // under Wayland, only OpenGL shows anything
        }
        if (out.renderer) {
            out.painter = std::make_unique<Painter>(out.renderer);
            auto icon = Art::draw(start.icon, 128, 128, 1).image;
            auto* picture = surface(icon);
            SDL_SetWindowIcon(out.window, picture);
            SDL_FreeSurface(picture);
            SDL_ShowWindow(out.window);
            SDL_StopTextInput();  // until a text field is tapped
        } else {
            Log::error("the game's window can't be opened: {}", SDL_GetError());
            close();
        }
    }
    out.resize(start.width, start.height);
    return !start.window || out.window;
}

void Screen::close() {
    out.painter.reset();
    if (out.picture) SDL_DestroyTexture(out.picture);
    if (out.renderer) SDL_DestroyRenderer(out.renderer);
    if (out.window) SDL_DestroyWindow(out.window);
    SDL_FreeSurface(out.memory);
    out = {};
}

vec2 Screen::windowSize() {
    int w = out.width, h = out.height;
    if (out.window) SDL_GetRendererOutputSize(out.renderer, &w, &h);
    return {w, h};
}
vec2 Screen::size() { return {out.width, out.height}; }
void Screen::resolution(int width, int height) {
    if (vec2(width, height) != size()) out.resize(width, height);
}

bool Screen::events() {
    if (!out.window) return true;
    if (const auto* typing = TextInput::focused()) placeCandidates(typing->object());
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT: return false;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) Touch::down(0, fromWindow(event.button.x, event.button.y));
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) Touch::up(0, fromWindow(event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION: Touch::move(0, fromWindow(event.motion.x, event.motion.y)); break;
            case SDL_MOUSEWHEEL:
                Touch::turnWheel(fromWindow(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: fingerEvent(event.tfinger); break;
            case SDL_TEXTINPUT: Typing::write(event.text.text); break;
            case SDL_TEXTEDITING: Typing::compose(event.edit.text); break;
            case SDL_TEXTEDITING_EXT:
                Typing::compose(event.editExt.text);
                SDL_free(event.editExt.text);
                break;
            case SDL_KEYDOWN: keyDown(event.key); break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Touch::cancel();  // X11 may omit the touch's end
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED && !waitWhileMinimised()) return false;
                break;
            case SDL_RENDER_DEVICE_RESET:
            case SDL_RENDER_TARGETS_RESET:
                out.painter->dropUnused(0);
                out.resize(out.width, out.height);
                break;
        }
    }
    return true;
}

void Screen::draw() {
    if (!out.renderer) return;
    if (out.picture) SDL_SetRenderTarget(out.renderer, out.picture);
    SDL_SetRenderDrawColor(out.renderer, 0, 0, 0, 255);
    SDL_RenderClear(out.renderer);
    out.painter->drawAll();
    if (!out.window) SDL_RenderFlush(out.renderer);
}

void Screen::present() {
    if (!out.window) return;
    SDL_SetRenderTarget(out.renderer, nullptr);
    SDL_SetRenderDrawColor(out.renderer, 0, 0, 0, 255);
    SDL_RenderClear(out.renderer);
    const auto frame = out.frame();
    SDL_RenderCopy(out.renderer, out.picture, nullptr, &frame);
    const auto begun = SDL_GetTicks64();
    SDL_RenderPresent(out.renderer);
    out.waited = static_cast<float>(SDL_GetTicks64() - begun) / 1000;
}

float Screen::waited() { return out.waited; }

Image Screen::pixels() {
    if (!out.renderer) return {};
    Image image(out.width, out.height);
    if (out.picture) SDL_SetRenderTarget(out.renderer, out.picture);
    SDL_RenderReadPixels(out.renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, image.pixels.data(), image.width * 4);
    return image;
}

void Screen::saveScreenshot(const std::filesystem::path& png) {
    if (!out.renderer) return;
    const auto image = pixels();
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    file.width = image.width;
    file.height = image.height;
    file.format = PNG_FORMAT_BGRA;
    file.flags = PNG_IMAGE_FLAG_FAST;  // IMG_SavePNG takes four times as long
    if (!png_image_write_to_file(&file, png.c_str(), 0, image.pixels.data(), 0, nullptr))
        Log::error("{} can't be written: {}", png.string(), file.message);
}

void Assets::dropUnused() {
    if (out.painter) out.painter->dropUnused(300);
}
