#include "tutorial/control.h"

#include "app/scene_loading_manager.h"
#include "engine/log.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

bool noticeShows() { return CPopupManager::GetInst().popup() || CSceneLoadingManager::GetInst().IsLoadingOpen(); }

Control::Control(const std::vector<std::string>& facts, std::size_t first) {
    for (auto* fact : {&window, &path, &row, &inRow})
        if (first < facts.size()) *fact = facts[first++];
}

Object* Control::find() const {
    auto* found = window == "-" ? World::seen(path) : windowShows() ? inWindow() : nullptr;
    return found && !row.empty() ? inList(*found) : found;
}

bool Control::windowShows() const {
    if (window == "-") return find() != nullptr;
    const auto* its = windows().find(window);
    return its && its->MemWin && its->MemWin->visible();
}

Object* Control::inReach() const {
    auto* control = find();
    return control && Touch::reach(*control) ? control : nullptr;
}

Object* Control::inWindow() const {
    auto* found = windows().find(window)->MemWin->child(path);
    if (!found && !std::exchange(missed, true)) Log::error("a lesson looks for {} in {}", path, window);
    return found;
}

Object* Control::inList(Object& at) const {
    auto* list = at.get<ScrollView>();
    if (!list && at.parent()) list = at.parent()->get<ScrollView>();
    if (!list) return nullptr;
    const auto entry = [&](int number) { return list->content().child(fmt::format("item index:{}", number)); };
    int number = std::atoi(row.c_str());
    if (row == "free")
        for (auto* taken = entry(0); taken && taken->child("Check")->shown();) taken = entry(++number);
    const float room = list->down ? list->cell.y : list->cell.x;
    const auto line = static_cast<float>(number / std::max(list->perLine, 1));
    list->intoView(line * room, (line + 1) * room);
    auto* found = entry(number);
    return found && found->visible() ? found->child(inRow) : nullptr;
}
