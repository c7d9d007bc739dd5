#pragma once
#include "data/string_manager.h"
#include "ui/popup_manager.h"

// Tells the player something, in the texts of these ids, with one button. It closes the popup, unless there is more to
// do. False: another popup is in the way.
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

// The same with a card of what the player has got.
inline bool notice(int title, int body, Reward got) {
    return CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                               .MemTitle = GetString(title),
                                               .MemBody = GetString(body),
                                               .rewards = {std::move(got)}});
}

// Asks before something is done. Either button closes the popup.
inline bool question(int title, std::string body, int ok, std::function<void()> yes, int cancel = 842) {
    return CPopupManager::GetInst().OpenPopup({.MemTitle = GetString(title),
                                               .MemBody = std::move(body),
                                               .MemOktext = GetString(ok),
                                               .MemCancletext = GetString(cancel),
                                               .MemOkdelegate = [yes = std::move(yes)] {
                                                   CPopupManager::GetInst().ClosePopup();
                                                   yes();
                                               }});
}

// A notice where the game can't go on. Nothing is in its way.
void lastNotice(int title, int body, int ok, OnClick then);

// Tells why the server refused (an ERR_CODE). Where the player can't stay, every way out of the popup leads to `wayOn`.
void tellRefusal(int code, OnClick wayOn = {});
