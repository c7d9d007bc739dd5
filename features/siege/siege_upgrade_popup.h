#pragma once
#include "features/soldier/soldier_pieces.h"
#include "features/soldier/stage_popup.h"
#include "player/town_unit_manager.h"

// What a siege engine has gained.
class CNGUISiegeUpgradePopup : public StagePopup {
public:
    void SetData(const Common::sTownUnit& before, const Common::sTownUnit& result) {
        MemBefore = before;
        MemResult = result;
    }
    int rank() const;  // that it has now

private:
    void Init() override { closeOn(at("Body/Button")); }
    void Open() override;

    Common::sTownUnit MemBefore, MemResult;
    Ref<Label> MemNameText = at("Body/Name/Name_Text");
    StarRow MemStars = at("Body/Star");
    Pieces<ResultLine, 3> MemLines = at("Enchant/Grid/{}Info");  // attack, defence, health
};
