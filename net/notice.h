#pragma once
#include "data/string_manager.h"
#include "ui/popup_manager.h"

// Shows a popup with one button; the numbers are ids of texts. The button closes the popup or, if given, calls `then`,
// which has to close it. Returns false if another popup is in the way.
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

// The same, with a card that shows what the player has got.
inline bool notice(int title, int body, Reward got) {
    return CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                               .MemTitle = GetString(title),
                                               .MemBody = GetString(body),
                                               .rewards = {std::move(got)}});
}

// Asks the player to confirm something, and calls `yes` if they do. Both buttons close the popup.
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

// Shows a notice after which the game can't go on as before. It replaces any other popup.
void fatalNotice(int title, int body, int ok, OnClick then);

// Shows why the server has refused a request; `code` is an ERR_CODE. `onClose` is for places where the player can't
// stay: every button of the popup calls it, and it has to close the popup.
void showRefusal(int code, OnClick onClose = {});
