#pragma once
#include <functional>

// The data that "CGUITownSkillBookGetPopup" is opened with: the key of an item that no soldier wears, and a callback
// for the two buttons that close the popup.
struct FoundItem {
    std::int64_t MemItemPK = 0;
    std::function<void()> closed = [] {};
};
