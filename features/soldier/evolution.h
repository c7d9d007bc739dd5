#pragma once
#include "features/soldier/upgrade_panel.h"

// Gives a soldier its next star, for stones and gold.
class CGUIEvolution : public ISoldierUpgradeLeftWin {
public:
    using ISoldierUpgradeLeftWin::ISoldierUpgradeLeftWin;
    std::int64_t SelectPK = 0;
    // Another soldier of the same kind, which is used up to awaken a soldier with six stars. At present, no tap sets
    // it, so players can't awaken soldiers.
    std::int64_t SelectMatPK = 0;

    void Init() override;
    void ClearIcon() override;
    void UpdateInfo() override;
    void preselect(const CSoldierDataBase& soldier) override;
    void ScrollBarBtn(const CSoldierDataBase& soldier) override;
    std::optional<std::int64_t> sortKey(const CSoldierDataBase& soldier) const override;
    bool Active(const CSoldierDataBase& soldier) const override;
    void mark(SoldierCard& row, const CSoldierDataBase& soldier) const override;
    int emptyListText() const override { return 96004; }
    std::array<std::int64_t, 2> actors() const override { return {SelectPK, 0}; }

private:
    void showStones(const MercenaryBase& kind);
    void ButtonDelegate();

    SoldierCard MemTarget = at("Slot/Icon0");
    Pieces<ItemCard, 3> MemIcons{at("Slot/Icon{}"), 1};
    Pieces<ItemCard, 4> MemMatItem = at("Material/Icon{}");  // the player's stock, the best stones first
    Ref<Label> MemStars = at("Info/Stars");

    bool MemCheckMat = false;  // the player has the stones
    std::uint32_t MemSumMoney = 0;
};
