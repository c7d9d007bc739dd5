#include "data/tables.h"
#include "ui/window.h"

namespace {
// Lists a beast's rewards for damage, for joining and for finding it. Opened with the beast's code.
class CGUIRaidRewardListPopup : public INGUIWin {
    struct Set : Piece {
        Ref<Picture> MemIcon = at("Texture_Icon");
        Ref<Label> MemItemName = at("Texture_Icon/Label"), MemItemInfo = at("Reward/Label");

        void set(int icon, std::string_view name, std::string_view info) {
            MemIcon->cell(icon);
            MemItemName->text(name);
            MemItemInfo->text(info);
        }
    };
    Pieces<Set, 3> MemSet = at("Body/Grid/{}_Reward");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        closeOn(at("Body/Button"));
    }

    void Open(const Value& beast) override {
        const auto* row = tables().MemRaidBaseData.find(beast.get<std::int32_t>(0));
        if (!row) return;
        MemSet[0].set(row->RewardIcon1, row->RewardTitle1.localized(), row->RewardInfo1.localized());
        MemSet[1].set(row->RewardIcon2, row->RewardTitle2.localized(), row->RewardInfo2.localized());
        MemSet[2].set(row->RewardIcon3, row->RewardTitle3.localized(), row->RewardInfo3.localized());
    }
};

const WindowClass<CGUIRaidRewardListPopup> known{"CGUIRaidRewardListPopup"};
}
