#include "ui/to_build.h"

#include "data/string_manager.h"
#include "engine/log.h"
#include "ui/popup_manager.h"

void sayNotBuiltYet(const std::string& what, std::function<void()> then) {
    notBuiltYet(what.c_str());
    const OnClick done = [then] {
        CPopupManager::GetInst().ClosePopup();
        if (then) then();
    };
    CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                        .MemTitle = "Hearthmarch",
                                        .MemBody = GetString(90100),
                                        .MemOkdelegate = done,
                                        .MemCancledelegate = done});
}
