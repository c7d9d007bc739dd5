#pragma once
#include <string>

class Label;
class Object;
class Picture;

// Checks what the game shows, for tests: string ids without a text, pictures without art, and texts that don't fit
// their label are logged as warnings, each once. It is off when players play, to save time.
namespace Inspection {
void start();
void stop();
bool enabled();

void checkTree(const Object& tree);     // checks everything in the tree that is shown
void report(const std::string& fault);  // logs a fault that other code has found

bool fits(const Label& label);  // without breaking a word, at the smallest font size
bool hasArt(const Picture& picture);
}
