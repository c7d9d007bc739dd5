#include "tutorial/control.h"

#include "app/scene_loading_manager.h"
#include "engine/log.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

bool isScreenCovered() { return CPopupManager::GetInst().popup() || CSceneLoadingManager::GetInst().IsLoadingOpen(); }

Control::Control(const std::vector<std::string>& facts, std::size_t first) {
    for (auto* fact : {&window, &path, &row, &pathInRow})
        if (first < facts.size()) *fact = facts[first++];
}

Object* Control::find() const {
    auto* found = window == "-" ? World::findVisible(path) : isWindowVisible() ? findInWindow() : nullptr;
    return found && !row.empty() ? findInList(*found) : found;
}

bool Control::isWindowVisible() const {
    if (window == "-") return find() != nullptr;
    const auto* found = windows().find(window);
    return found && found->MemWin && found->MemWin->visible();
}

Object* Control::findTappable() const {
    auto* control = find();
    return control && Touch::reach(*control) ? control : nullptr;
}

Object* Control::findInWindow() const {
    auto* found = windows().find(window)->MemWin->child(path);
    if (!found && !std::exchange(errorLogged, true))
        Log::error("a lesson names the control {}, which the window {} doesn't have", path, window);
    return found;
}

Object* Control::findInList(Object& object) const {
    auto* list = object.get<ScrollView>();
    if (!list && object.parent()) list = object.parent()->get<ScrollView>();
    if (!list) return nullptr;
    const auto entry = [&](int number) { return list->content().child(fmt::format("item index:{}", number)); };
    int number = std::atoi(row.c_str());
    if (row == "free")
        for (auto* taken = entry(0); taken && taken->child("Check")->shown();) taken = entry(++number);
    const float cellSize = list->down ? list->cell.y : list->cell.x;
    const auto line = static_cast<float>(number / std::max(list->perLine, 1));
    list->intoView(line * cellSize, (line + 1) * cellSize);
    auto* found = entry(number);
    return found && found->visible() ? found->child(pathInRow) : nullptr;
}
