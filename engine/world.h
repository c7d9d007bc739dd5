#pragma once
#include "object.h"

struct Colour;

// The scene that is shown and everything that moves in it.
namespace World {
// One frame: clock, touches and finished outside work; start and update; routines, tweens, motions, animators;
// lateUpdate; then the destroyed objects are freed. The same with and without a screen.
void step(float realDt, float missed = 0);
// The time since the last picture. What came late is made up for in short frames, so that nobody's patience ends in
// one. Only the date follows a long wait, as where much is drawn for the first time: the rest would play on unseen. A
// machine that slept counts as a player who was away. What the picture waited for the screen is made up for: behind
// other windows the game goes on.
void pass(float seconds, float waited = 0);

Object* find(std::string_view path);  // "Main", "FadeInOut/Camera/Block": from the top, else the first of the name
Object* seen(std::string_view path);  // the visible one at such a path that lies on top, below whatever parent
Object& create(std::string name);     // at the top
Object& root();

// Scenes are layouts, "scenes/<name>", loaded by their number in this list.
void scenes(std::vector<std::string> names);
void load(int scene, bool add = false);  // with the next frame; what is not kept goes, unless it is an addition
bool loading();

void light(Colour colour);  // falls on all that the cameras of the world see, until the next scene; not on the UI
Colour light();

void pause(bool on);  // the player leaves the game, or comes back: the time between belongs to no frame
void quit();          // ends the main loop
bool quitting();

// Runs f on the main thread, at the start of the next frame. The one call that any thread may make.
void post(std::function<void()> f);
// Called in every frame: before the updates, between updates and lateUpdate (tweens, motions, animators), at the end.
enum class Phase { early, motion, late };
void every(Phase phase, std::function<void()> f);

void reset();  // for tests: an empty world
}
