#pragma once
#include <functional>

// What "CGUITownSkillBookGetPopup" is opened with: the key of an item that nobody wears, and what both of its buttons
// that close it do besides.
struct FoundItem {
    std::int64_t MemItemPK = 0;
    std::function<void()> closed = [] {};
};
