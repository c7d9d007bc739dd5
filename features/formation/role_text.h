#pragma once
#include "data/soldier_tables.h"
#include "data/string_manager.h"
#include "engine/widgets.h"

// The name of a role. `first` is the id of the first of six texts: attack, defence, balance, support, tower and engine.
inline std::string roleText(eMercenaryType type, int first) {
    constexpr int offsets[] = {0, 1, 3, 2, 5, 4};
    const auto index = static_cast<std::size_t>(type);
    return index < std::size(offsets) ? GetString(first + offsets[index]) : "";
}

// Writes a soldier's role right behind its name. Both labels must be aligned to the left. For `first` see roleText.
inline void showRole(Label& role, const Label& name, eMercenaryType type, int first) {
    role.text(roleText(type, first));
    const float nameEnd = name.object().place().x - name.size().x / 2 + name.textSize().x;
    role.object().place(nameEnd + 10 + role.size().x / 2, role.object().place().y);
}
