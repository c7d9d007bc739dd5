#pragma once
#include "features/soldier/soldier_pieces.h"
#include "features/soldier/upgrade_result_popup.h"
#include "player/town_unit_manager.h"

// An engine's attack, defence and health before and after the upgrade.
class CGUISiegeUpgradeEnd_Body : public Piece {
public:
    CGUISiegeUpgradeEnd_Body(Ref<Object> object) { put(std::move(object)); }
    void SetData(const Common::sTownUnit& before, const Common::sTownUnit& now);

private:
    Pieces<ResultLine, 3> lines = at("Grid/{}Info");
};

// Shows the result of an engine's upgrade.
class CNGUISiegeUpgradePopup : public UpgradeResultPopup {
public:
    void SetData(const Common::sTownUnit& before, const Common::sTownUnit& now) {
        MemBefore = before;
        MemResult = now;
    }
    int rank() const { return static_cast<int>(MemResult.UnitID % 10); }  // the new rank

private:
    void Init() override { closeOn(at("Body/Button")); }
    void Open() override;

    Common::sTownUnit MemBefore, MemResult;
    Ref<Label> MemNameText = at("Body/Name/Name_Text");
    StarRow MemStars = at("Body/Star");
    CGUISiegeUpgradeEnd_Body MemUpgradeEndPopup = at("Enchant");
};
