#pragma once
#include "object.h"

struct Colour;

// The tree of all objects in the game, and the loop that runs it.
namespace World {
// Runs one frame: the clock, posted functions, touches; start and update; routines, tweens, motions and animators;
// lateUpdate. Then it frees the destroyed objects. It works the same with and without a screen. `missed` is the number
// of seconds that were skipped before this frame: only the date and Clock::missed() take account of them.
void step(float realDt, float missed = 0);
// Runs the frames for `seconds`, the time since the last picture. No frame is longer than 0.1 s, so that no timeout
// passes within a single one. After a long delay, as when much is drawn for the first time, only 0.3 s are run, since
// the player would miss the rest; the remaining time is skipped. `waited` is the part of `seconds` that was spent
// waiting for the screen. It is run in full, so that the game goes on behind other windows. After more than 10 s, the
// machine must have slept, which counts as a pause.
void advance(float seconds, float waited = 0);

Object* find(std::string_view path);  // by path from the top, "FadeInOut/Camera/Block"; else the first match anywhere
Object* findVisible(std::string_view path);  // the topmost visible object with this path, below any parent
Object& create(std::string name);            // adds an object at the top of the tree
Object& root();

// Scenes are layouts named "scenes/<name>". load() takes their index in this list.
void scenes(std::vector<std::string> names);
void load(int scene, bool add = false);  // in the next frame; unless `add`, all objects that aren't kept are destroyed
bool loading();

void light(Colour colour);  // tints what the world's cameras show, but not the UI; lasts until the next scene
Colour light();

void pause(bool on);  // the player leaves the game, or comes back; the time between is skipped
void quit();          // ends the main loop
bool quitting();

// Runs f on the main thread, at the start of the next frame. Only this function may be called by other threads.
void post(std::function<void()> f);
// Calls f in every frame: early is before the updates, motion between update and lateUpdate, late at the end.
enum class Phase { early, motion, late };
void everyFrame(Phase phase, std::function<void()> f);

void reset();  // for tests and tools: an empty world
}
