#include "ui/web_window.h"

#include "data/string_manager.h"

std::string webText(int uid) { return CStringManager::GetInst().GetHollinString(uid); }

void WebWindow::setTexts(std::initializer_list<std::pair<const char*, int>> pathsAndUids) {
    for (auto [path, uid] : pathsAndUids) Ref<Label>(at(path))->text(webText(uid));
}
