#pragma once
#include <optional>

#include "object.h"

// The touch handlers of an object.
struct Touchable {
    OnClick click, doubleClick;
    std::function<void(bool)> press;
    std::function<void()> hold;
    std::function<void(vec2)> drag;
    std::function<void(float)> wheel;  // mouse wheel, for lists
    std::optional<bool> enabled;       // set by touchable(); unset: true if there is a handler
    bool quiet = false;

    bool isTouchable() const { return enabled.value_or(click || doubleClick || press || hold || drag || wheel); }
};

// Touches and clicks. A touch belongs to the topmost touchable object under it until it ends, or until it drags a
// parent of this object, such as a list.
namespace Touch {
constexpr int codeFinger = -1;  // finger number of taps that are made by code

// Positions are in pixels from the top left of the drawn picture.
void down(int finger, vec2 at);
void move(int finger, vec2 at);
void up(int finger, vec2 at);
void turnWheel(vec2 at, float by);
void cancel();  // forgets all touches, as when the player leaves the game

// Call this when a tree gets new content: a quick second tap is then ignored, since it was meant for the old content.
void replaced(const Object& tree);

std::vector<vec2> points();  // positions of all fingers that are down
float wheel();               // movement of the mouse wheel in this frame
Object* under(vec2 at);      // the topmost touchable object there
Object* held();              // the button under a finger that would be clicked if the finger were lifted now
bool tap(Object& object);    // clicks an object; false if something covers it
std::optional<vec2> reach(Object& object);  // a point where a tap reaches the object; empty if it is covered

// Sets the function that plays the click sound, after each click that made no sound of its own.
void sound(std::function<void(Object&)> f);

void step();  // called by World::step: handles the touches of this frame
void reset();
}

// Keys of the keyboard or phone that were pressed in this frame.
namespace Keys {
enum class Key { back, enter, f1, f2, other };
bool pressed(Key key);
void press(Key key);
void step();  // called by World::step: forgets the pressed keys
}
