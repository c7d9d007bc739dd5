#pragma once
#include "data/soldier_tables.h"
#include "data/string_manager.h"
#include "engine/widgets.h"

// The texts of the roles follow each other from `first` on.
inline std::string roleText(eMercenaryType type, int first) {
    constexpr int offsets[] = {0, 1, 3, 2, 5, 4};
    const auto index = static_cast<std::size_t>(type);
    return index < std::size(offsets) ? GetString(first + offsets[index]) : "";
}

// Names a soldier's role right behind its name; both labels are set to the left. The six texts from `first` on are
// attack, defence, balance, support, tower and engine.
inline void sayRole(Label& role, const Label& name, eMercenaryType type, int first) {
    role.text(roleText(type, first));
    const float nameEnd = name.object().place().x - name.size().x / 2 + name.printed().x;
    role.object().place(nameEnd + 10 + role.size().x / 2, role.object().place().y);
}
