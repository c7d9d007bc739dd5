#pragma once
#include <string>

class Label;
class Object;
class Picture;

// Walks and sweeps have the look checked: a text number without a text, a picture without art and a text that doesn't
// fit its label are warnings then, each once. A player's game spends no time on it.
namespace Inspection {
void start();
void stop();
bool on();

void look(const Object& tree);         // at all of it that is shown
void found(const std::string& fault);  // by somebody else

bool fits(const Label& label);  // with no word torn, at the least letter size
bool hasArt(const Picture& picture);
}
