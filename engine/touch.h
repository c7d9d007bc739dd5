#pragma once
#include <optional>

#include "object.h"

// What an object does when it is touched.
struct Touchable {
    OnClick click, doubleClick;
    std::function<void(bool)> press;
    std::function<void()> hold;
    std::function<void(vec2)> drag;
    std::function<void(float)> wheel;  // lists roll with the mouse wheel
    Value data;
    std::optional<bool> on;  // told by touchable(); unset: a touch is taken when there is a handler
    bool quiet = false;

    bool takes() const { return on.value_or(click || doubleClick || press || hold || drag || wheel); }
};

// Touches and clicks. A touch belongs to the topmost touchable object under it until it ends.
namespace Touch {
constexpr int code = -1;  // the finger of taps that code makes

// Places are canvas pixels from the top left of the drawn picture.
void down(int finger, vec2 at);
void move(int finger, vec2 at);
void up(int finger, vec2 at);
void turnWheel(vec2 at, float by);
void cancel();  // forgets all touches: the scene changes, the player leaves

void replaced(const Object& tree);  // what was tapped in it may mean something else now

std::vector<vec2> points();                 // fingers that are down now, whoever owns them
float wheel();                              // turned in this frame
Object* under(vec2 at);                     // the topmost touchable object there
Object* held();                             // the button under a finger, as long as its click may come
bool tap(Object& object);                   // a whole click on it; false when something covers it
std::optional<vec2> reach(Object& object);  // where a tap gets through to it; nothing when something covers it

// Called after a click that was taken and made no sound of its own.
void sound(std::function<void(Object&)> f);

void step();  // by World::step: holds, and clicks of this frame
void reset();
}

// Keys of a keyboard or phone, in the frame in which they go down.
namespace Keys {
enum class Key { back, enter, f1, f2, other };
bool pressed(Key key);
void press(Key key);
void step();  // ends the frame's presses
}
