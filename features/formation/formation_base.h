#pragma once
#include "app/define.h"
#include "features/dungeon/auto_battle.h"
#include "features/formation/auto_fomation_mgr.h"
#include "features/formation/battle_ready_bar.h"
#include "features/formation/board_display.h"
#include "features/formation/formation_rules.h"
#include "features/formation/sort_box.h"
#include "player/soldier_order.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// The differences between the formation windows.
struct FormationKind {
    Common::eFormationSlot slot{};
    int limit = Limits::team;
    SoldierOrder order{slot};
    Formation (CAutoFomationMgr::*automatic)(const std::vector<SoldierPtr>&) = &CAutoFomationMgr::FomationSetting;

    enum class Lines {
        tinted,     // all three bonuses are listed; full lines and their bonuses are highlighted
        twoLabels,  // the vertical and the horizontal bonus are shown while they apply
        none
    } lines = Lines::tinted;
    bool marksByAlpha = false;  // free places are fainter than taken ones, instead of having another colour
    bool backClicks = false;    // a tap on the background makes a click sound

    int title = 191, button = 235;              // "Ready for battle", "March!"
    float marchSeconds = Define::MoveShowTime;  // until the scene changes
};

// Base of the windows in which the player arranges soldiers before a battle, with the list of soldiers, the field, the
// boards, and the march into the battle. The layout has "include formation". A subclass passes its FormationKind and
// implements `start` and `enterBattle`. If it overrides Init, Open or Close, it must call the base's version, too.
class CGUIFormationBase : public INGUIWin, public BattleStarter, public BoardDisplay {
public:
    void Init() override;
    void Open() override;
    void HideWindow(bool hidden) override;
    void Close() override;
    void LanguageSetting() override;

    void TapUpdate() override;
    void BattleChackOK() override;  // enters the battle after the march, or at once if the window is hidden

    void FormationCharLoad();  // redraws everything after a change of the formation
    void AutoFormation();

protected:
    explicit CGUIFormationBase(FormationKind kind) : kind(kind) {}

    virtual void start() = 0;      // called when the main button is tapped
    virtual void enterBattle() {}  // called after the march; changes the scene
    virtual bool isAllowed(const CSoldierDataBase&) const { return true; }
    virtual void fillRow(CGUIBattleReadyBar& row, const CSoldierDataBase& soldier) {
        row.ArenaSetData(soldier, kind.slot);
    }
    virtual Object* friendFigure() { return nullptr; }  // creates the figure on the friend's place; null: it looks free
    virtual void friendTapped() {}
    virtual void CreateChar();  // creates all figures again

    // Called for each of the player's actions: `touched` before a touch takes effect, `refused` if it was on a soldier
    // that isAllowed excludes from the formation, `automatic` after an automatic arrangement.
    enum class Action { touched, refused, automatic };
    virtual void onAction(Action) {}

    Formation& formation() const;
    bool checkTeamSize() const;  // true: the number of soldiers is allowed; otherwise the player is told why not
    void MoveFreind();           // picks up the friend's soldier, so that the player can place it elsewhere
    void clearSelection() { select({}); }

    const FormationKind kind;
    std::vector<SoldierPtr> MemScrollData;  // in the order of the list
    Ref<Object> MemDownBtn = at("InvenBG/Soldier_Promotion/Button");
    Ref<Object> MemAutoFormationBtn = at("InvenBG/Soldier_Promotion/AutoFomationBtn");
    Ref<Object> MemBlock = at("Block");  // blocks all touches while it is shown

private:
    struct Place : Piece {
        Ref<Picture> MemSlotPanel = at("Plane");
        Ref<Object> MemSlotEffect = at("hui-character-ground01");
        Ref<Object> MemSlotCharPos = at("CharPos");
        Ref<Object> MemCharObj;
        bool taken() const;  // true: a soldier's figure stands here
    };
    struct Line : Piece {
        Ref<Label> MemFormationPosName = at("");
        Ref<Label> MemFormationStateName = at("Info_Text");
        Ref<Label> MemformationStateValue = at("Value");
    };

    void refresh();
    Click ScrollDelegate(const CSoldierDataBase& soldier);
    Click FormationSlot(int place);
    void takeOut(int place);
    void TapDelegate(int tab);
    void select(FormationRules::Selection selection);
    void showLines();
    Routine CharMove();
    void EndDungeonEnter();
    Common::eFormationTab board() const;

    FormationRules::Selection selected;
    Running marching;
    bool BattleStart = false;

    Ref<Label> MemTitle = at("TopBar/NameTex/Text");
    Ref<Object> MemXBtn = at("TopBar/Btn_Close");
    Ref<Object> MemBack = at("InvenBG/Back");
    TabRow MemTapBtn = at("InvenBG/Formationselect");
    Ref<Label> MemFormationName = at("InvenBG/Soldier_Promotion/Data/Name");
    Ref<Label> MemFormationTitle = at("InvenBG/Soldier_Promotion/Data/Info_Normal_Text/Info_Text");
    Ref<Object> MemUpgradeBtn = at("InvenBG/Soldier_Promotion/Data/Btn_Upgrade/Background");
    Ref<Grid> MemFormationGrid = at("InvenBG/Soldier_Promotion/Data/Grid");
    Pieces<Line, 3> MemLines = at("InvenBG/Soldier_Promotion/Data/Grid/Info_Buff_Text{}");
    GridRows<CGUIBattleReadyBar> MemScroll = at("InvenBG/Soldier_Promotion/SoldierInven/Scrollview");
    Ref<Label> MemDownBtnTxt = at("InvenBG/Soldier_Promotion/Button/Upgrade_Text");
    Pieces<Place, 9> MemSlotSet = at("CharPoint/Char{}");
    Pieces<Ref<Object>, 9> MemDestPoint = at("DestPoint/Char{}");
    Ref<Object> MemSlotOutBt = at("CharPoint/RemoveBtn");
    std::optional<SortBox> MemDropBox;  // only if the layout has one
};
