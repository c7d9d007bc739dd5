#include "app/sound_manager.h"
#include "data/string_manager.h"
#include "ui/window.h"

namespace {
// Shows an amount that was gained. Opened with its kind, of which only keys are supported, and the amount.
class CGUIOneBtValuePopup : public INGUIWin {
    static constexpr int keys = 3, keyIcon = 191, fanfare = 6012;

    Ref<Picture> MemIcon = at("PopupBg/Type_6/Other_icon");
    Ref<Label> MemItemName = at("PopupBg/Type_6/Name_text");

    void Init() override {
        closeOn(at("PopupBg/Button_X"));
        closeOn(at("PopupBg/OkBtn"));
    }

    void Open(const Value& kind, int amount) override {
        if (kind.get(0) == keys) SelectKey(amount);
        FModManager::GetInst().PlaySoundUI(fanfare);
    }

    void SelectKey(int amount) {
        MemIcon->cell(keyIcon);
        MemItemName->text(GetString(1643), " ", amount, GetString(1644));
        MemItemName->fontSize(CStringManager::GetInst().GetStringSize(1643));
    }
};

const WindowClass<CGUIOneBtValuePopup> known{"CGUIOneBtValuePopup"};
}
