#pragma once
#include "data/soldier_tables.h"
#include "data/string_manager.h"
#include "engine/widgets.h"

// Names a soldier's role right behind its name; both labels are set to the left. The six texts from `first` on are
// attack, defence, balance, support, tower and engine.
inline void sayRole(Label& role, const Label& name, eMercenaryType type, int first) {
    constexpr int offsets[] = {0, 1, 3, 2, 5, 4};
    if (const auto index = static_cast<std::size_t>(type); index < std::size(offsets))
        role.text(GetString(first + offsets[index]));
    const float nameEnd = name.object().place().x - name.size().x / 2 + name.printed().x;
    role.object().place(nameEnd + 10 + role.size().x / 2, role.object().place().y);
}
