#pragma once
#include "engine/routine.h"
#include "features/soldier/soldier_pieces.h"
#include "player/soldier_data_base.h"
#include "ui/tool_tip.h"
#include "ui/window.h"

// What a soldier has gained. It opens out of sight when the stage's scene begins, and slides in after its great moment.
class CNGUISoldierUpreadeEndPopup : public INGUIWin {
public:
    enum class ePopupType { Enchant, Combine, Awake, Evolution, Trans };
    static CNGUISoldierUpreadeEndPopup* find();  // null in a scene without it

    // Before it opens. It keeps copies.
    void SetPopupType(ePopupType type) { MemPopupType = type; }
    void SetBeforeData(const CSoldierDataBase& soldier) { MemBeforeData = soldier; }
    void SetResultData(const CSoldierDataBase& soldier, int success) {
        MemResultData = soldier;
        suc = success;
    }
    void SetEffectObj(Object& stage) { MemEffectObj = &stage; }  // which goes when it closes

    ePopupType GetPopupType() const { return MemPopupType; }
    int GetResultRank() const { return static_cast<int>(MemResultData.MemMercenaryBase->MemRank); }
    void StartTween();

private:
    struct Line : Piece {
        void set(std::string_view now);
        void set(std::string_view before, std::string_view after, bool better);
        Ref<Label> value = at("Value"), valueUp = at("ValueUp");
    };

    void Init() override;
    void Open() override;
    void Close() override;

    void showName();
    void showPanel();
    void showStats(Line* lines, bool compared);
    void showSkills(const MercenaryBase& kind);
    void showExp(std::uint32_t total, std::uint32_t rank);
    Routine slideIn();
    void slidIn();
    void OkBtn();

    Ref<Label> MemNameText = at("Body/Name/Name_Text");
    StarRow MemStars = at("Body/Star");
    Ref<Object> panels[5] = {at("Enchant"), at("Combine"), at("Awakening"), at("Evolution"), at("Transcendence")};
    Pieces<Line, 3> enchanted{at("Enchant/Grid/{}Info"), 1}, combined{at("Combine/Grid/{}Info")};
    Pieces<Line, 4> awakened{at("Awakening/Grid/{}Info")}, evolved{at("Evolution/Grid/{}Info")},
        transcended{at("Transcendence/Grid/{}Info")};
    Ref<Picture> MemExpBar = at("Enchant/Grid/0Info/Progress Bar/Bar");
    Ref<Label> MemExpText = at("Enchant/Grid/0Info/Progress Bar/Value0");
    SkillRow MemSkills = at("Combine/Skill");
    CGUIToolTip MemToolTip = at("");

    ePopupType MemPopupType = ePopupType::Enchant;
    CSoldierDataBase MemBeforeData, MemResultData;
    int suc = 1;
    Ref<Object> MemEffectObj;
};
