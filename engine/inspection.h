#pragma once
#include <string>
#include <typeinfo>
#include <unordered_map>

#include "object.h"

class Label;
class Picture;

// Checks what the game shows, for tests: string ids without a text, pictures without art, and texts that don't fit
// their label are logged as warnings, each once. It is off when players play, to save time.
namespace Inspection {
void start();
void stop();
bool enabled();

// Like dynamic_cast, but it remembers the answer for each class. In every frame of a walk, all components are checked.
template <class T>
const T* as(const Component& one) {
    static std::unordered_map<const std::type_info*, bool> isDerived;
    const auto [found, isNew] = isDerived.try_emplace(&typeid(one));
    if (isNew) found->second = dynamic_cast<const T*>(&one);
    return found->second ? static_cast<const T*>(&one) : nullptr;
}

void checkTree(const Object& tree);     // checks everything in the tree that is shown
void report(const std::string& fault);  // logs a fault that other code has found

bool fits(const Label& label);  // without breaking a word, at the smallest font size
bool hasArt(const Picture& picture);
}
