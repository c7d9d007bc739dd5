#include "ui/to_build.h"

#include "data/string_manager.h"
#include "engine/log.h"
#include "ui/popup_manager.h"

void sayNotBuiltYet(const std::string& what) {
    notBuiltYet(what.c_str());
    CPopupManager::GetInst().OpenPopup(
        {.MemBtnType = Common::ePopupBtnType::Type_Ok, .MemTitle = "Hearthmarch", .MemBody = GetString(90100)});
}
