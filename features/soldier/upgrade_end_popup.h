#pragma once
#include "features/soldier/soldier_pieces.h"
#include "features/soldier/upgrade_result_popup.h"
#include "player/soldier_data_base.h"

// Shows what a soldier has gained by an upgrade.
class CNGUISoldierUpreadeEndPopup : public UpgradeResultPopup {
public:
    enum class ePopupType { Enchant, Combine, Awake, Evolution, Trans };
    static CNGUISoldierUpreadeEndPopup* find();  // null in a scene without it

    // Must be set before the popup opens. The soldiers are copied.
    void SetPopupType(ePopupType type) { MemPopupType = type; }
    void SetBeforeData(const CSoldierDataBase& soldier) { MemBeforeData = soldier; }
    void SetResultData(const CSoldierDataBase& soldier, int success) {
        MemResultData = soldier;
        suc = success;
    }

    int GetResultRank() const { return static_cast<int>(MemResultData.MemMercenaryBase->MemRank); }

    // Not called by the game:
    ePopupType GetPopupType() const { return MemPopupType; }

private:
    void Init() override;
    void Open() override;
    void Close() override;
    void slideFinished() override;

    void showName();
    void showPanel();
    void showStats(ResultLine* lines, bool compared);
    void showExp(std::uint32_t total, std::uint32_t rank);

    Ref<Label> MemNameText = at("Body/Name/Name_Text");
    StarRow MemStars = at("Body/Star");
    Ref<Object> panels[5] = {at("Enchant"), at("Combine"), at("Awakening"), at("Evolution"), at("Transcendence")};
    Pieces<ResultLine, 3> enchanted{at("Enchant/Grid/{}Info"), 1}, combined{at("Combine/Grid/{}Info")};
    Pieces<ResultLine, 4> awakened{at("Awakening/Grid/{}Info")}, evolved{at("Evolution/Grid/{}Info")},
        transcended{at("Transcendence/Grid/{}Info")};
    Ref<Picture> MemExpBar = at("Enchant/Grid/0Info/Progress Bar/Bar");
    Ref<Label> MemExpText = at("Enchant/Grid/0Info/Progress Bar/Value0");
    SkillRow MemSkills = at("Combine/Skill");
    CGUIToolTip MemToolTip = at("");

    ePopupType MemPopupType = ePopupType::Enchant;
    CSoldierDataBase MemBeforeData, MemResultData;
    int suc = 1;
};
