#pragma once
#include "features/soldier/upgrade_panel.h"

// Raises a soldier's enchant cap. This takes gold, and either a twin (another soldier of the same kind) or a lantern (a
// soldier that only serves as material).
class CGUITranscendence2 : public ISoldierUpgradeLeftWin {
public:
    using ISoldierUpgradeLeftWin::ISoldierUpgradeLeftWin;
    std::int64_t SelectPK = 0, SelectMatPK = 0;

    void Init() override;
    void ClearIcon() override;
    void UpdateInfo() override;
    void preselect(const CSoldierDataBase& soldier) override;
    void ScrollBarBtn(const CSoldierDataBase& soldier) override;
    std::optional<std::int64_t> sortKey(const CSoldierDataBase& soldier) const override;
    bool Active(const CSoldierDataBase& soldier) const override;
    void mark(SoldierCard& row, const CSoldierDataBase& soldier) const override;
    int emptyListText() const override { return SelectPK ? 96003 : 96006; }
    std::array<std::int64_t, 2> actors() const override { return {SelectPK, SelectMatPK}; }

private:
    void chooseMaterial(const CSoldierDataBase& soldier, const CSoldierDataBase& target);
    void add(std::int64_t pk);
    void ButtonDelegate();

    Pieces<SoldierCard, 2> MemIcons = at("Slot/Icon{}");
    Ref<Label> MemLevelText = at("Info/Level/Label_Number/Lv_Value");
    Ref<Label> MemUpLevelText = at("Info/Level/Label_Number/Lv_PlusValue");
    std::uint32_t MemSumMoney = 0;
};
