#pragma once
#include "data/string_manager.h"
#include "ui/popup_manager.h"

// Tells the player something, in the texts of these ids, with one button. It closes the popup, unless there is more to
// do.
inline bool notice(int title, int body, int ok = 836, OnClick then = {},
                   CPopupData::Purpose purpose = CPopupData::Purpose::notice) {
    const auto& texts = CStringManager::GetInst();
    return CPopupManager::GetInst().OpenPopup({.purpose = purpose,
                                               .MemBtnType = Common::ePopupBtnType::Type_Ok,
                                               .MemTitle = texts.GetString(title),
                                               .MemBody = texts.GetString(body),
                                               .MemOktext = texts.GetString(ok),
                                               .MemOkdelegate = then,
                                               .MemCancledelegate = then});
}
