#pragma once
#include "features/soldier/upgrade_panel.h"

// Raises a soldier's enchant level by using up to five others as materials. A gauge shows the level that it will reach.
class CGUIReinforcement : public ISoldierUpgradeLeftWin {
public:
    using ISoldierUpgradeLeftWin::ISoldierUpgradeLeftWin;
    std::int64_t SelectPK = 0;
    std::array<std::int64_t, Growth::maxMaterials> SelectMatPKs{};
    std::vector<std::int64_t> materials() const;  // keys of the chosen materials

    void Init() override;
    void Update() override;
    void ClearIcon() override;
    void UpdateInfo() override;
    void preselect(const CSoldierDataBase& soldier) override;
    void ScrollBarBtn(const CSoldierDataBase& soldier) override;
    std::optional<std::int64_t> sortKey(const CSoldierDataBase& soldier) const override;
    bool Active(const CSoldierDataBase& soldier) const override;
    void mark(SoldierCard& row, const CSoldierDataBase& soldier) const override;
    int emptyListText() const override { return 96003; }
    std::array<std::int64_t, 2> actors() const override { return {SelectPK, 0}; }

private:
    bool CheckMatpk(std::int64_t pk) const;
    void add(std::int64_t pk);
    void showGauge();
    bool checkMaterials() const;
    void ButtonDelegate();

    SoldierCard MemTarget = at("Slot/Icon0");
    Pieces<SoldierCard, Growth::maxMaterials> MemIcons{at("Slot/Icon{}"), 1};
    Ref<Picture> MemExpBar = at("Info/Exp/EXP_BG01/Bar");
    Ref<Label> MemExpPerTxt = at("Info/Exp/EXP_BG01/Text_Percent");
    Ref<Label> MemLvTxt = at("Info/Level/Label_Number/Lv_Value");
    Ref<Label> MemLvPlusTxt = at("Info/Level/Label_Number/Lv_PlusValue");

    Growth::Progress goal;   // the level that the target will reach with the chosen materials
    int cap = 0;             // the target's highest enchant level; 0: no target is chosen
    std::uint32_t rank = 0;  // the target's stars
    int gaugeLevel = 0;      // what the gauge shows at the moment
    float gaugeFill = 0;
    float MemTimeDelay = 0;  // speed of the gauge: how many times a second it fills up
    std::uint32_t MemSumMoney = 0;
};
