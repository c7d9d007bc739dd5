#pragma once
#include "features/soldier/upgrade_panel.h"

// Combines two four-star soldiers into a new one, for Aurel light.
class CGUICombine : public ISoldierUpgradeLeftWin {
public:
    using ISoldierUpgradeLeftWin::ISoldierUpgradeLeftWin;
    std::array<std::int64_t, 2> SelectPK{};

    void Init() override;
    void ClearIcon() override;
    void UpdateInfo() override;
    void preselect(const CSoldierDataBase& soldier) override;
    void ScrollBarBtn(const CSoldierDataBase& soldier) override;
    std::optional<std::int64_t> sortKey(const CSoldierDataBase& soldier) const override;
    bool Active(const CSoldierDataBase& soldier) const override;
    void mark(SoldierCard& row, const CSoldierDataBase& soldier) const override;
    int emptyListText() const override { return 96005; }
    std::array<std::int64_t, 2> actors() const override { return SelectPK; }

private:
    bool full() const { return SelectPK[0] && SelectPK[1]; }
    bool chosen(std::int64_t pk) const { return pk == SelectPK[0] || pk == SelectPK[1]; }
    void add(std::int64_t pk);
    void ButtonDelegate();

    Pieces<SoldierCard, 2> MemIcons = at("Slot/Icon{}");
    std::uint32_t MemSumMoney = 0;
};
