#include "battle/dungeon_run.h"
#include "data/crusade.h"
#include "data/text_marks.h"
#include "features/dungeon/entry.h"
#include "features/formation/formation_base.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/loading.h"
#include "features/special/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/price.h"
#include "ui/window_manager.h"

namespace {
using Common::eFormationSlot::HellDun;

// Lets the player arrange soldiers for the crusade. Fallen soldiers can't take part until Monday, or until all are
// healed for Aurel light. Opened without data, the window is for the current stage; opened with any value, for the
// first.
class CGUIBattleReadywin_Burning_Crusade : public CGUIFormationBase {
    Price MemKeyCost = at("InvenBG/Soldier_Promotion/Keys");
    Ref<Object> MemHealBtn = at("InvenBG/Soldier_Promotion/Heal");

public:
    CGUIBattleReadywin_Burning_Crusade()
        : CGUIFormationBase({.slot = HellDun,
                             .order = {.first = HellDun, .fallenLast = true},
                             .automatic = &CAutoFomationMgr::BurningCrusadeFomationSetting}) {}

private:
    void Init() override {
        CGUIFormationBase::Init();
        MemHealBtn->onClick([this] { HPRecoveryBtn(); });
    }

    void Open() override {
        dungeonRun().SelectDungeon = MemParamData.empty() ? crusade().MemProgDun : Crusade::firstStage;
        CGUIFormationBase::Open();
        hideOpponent(true);
    }
    void Close() override {
        CGUIFormationBase::Close();
        hideOpponent(false);
    }

    // Hides the opponent's popup, which would cover the formation, while this window is open.
    static void hideOpponent(bool hide) {
        constexpr auto name = "CGUIBurning_Crusade_UI_CharInfo";
        if (windows().isOpen(name)) windows().HideWindow(*windows().find(name), hide);
    }

    void Update() override {
        if (crusade().matchIsOver()) return windows().ClouseWindow(MemClassName);
        MemKeyCost.set(Price::keys, Entry::keyCost(dungeonRun().SelectDungeon));
    }

    void CreateChar() override {
        CGUIFormationBase::CreateChar();
        showReady(*MemHealBtn, anybodyHurt(), "button_blue");
    }

    bool anybodyHurt() const {
        return std::ranges::any_of(MemScrollData, [](auto& soldier) { return soldier->MemBurningHP < 1; });
    }
    bool isAllowed(const CSoldierDataBase& soldier) const override { return soldier.MemBurningHP > 0; }
    void fillRow(CGUIBattleReadyBar& row, const CSoldierDataBase& soldier) override {
        row.BuringCrusadeData(soldier, HellDun, soldier.MemBurningHP);
    }
    void onAction(Action action) override {
        if (action == Action::refused) notice(838, 4059);  // this soldier has fallen
    }

    // Doesn't check for free places, since the crusade gives neither items nor soldiers.
    void start() override {
        if (!Entry::checkKeys(dungeonRun().SelectDungeon) || !checkTeamSize() || !server().MemDunEnterSendable) return;
        server().MemDunEnterSendable = false;
        SendBurningCrusadeEnter();
    }

    void enterBattle() override { frames().ChangeSceneClass<CFrameLoad_BurningCrusade>(Common::eSceneID::Frame_Load); }

    void HPRecoveryBtn() {
        if (!anybodyHurt()) return void(notice(854, 4061));
        const int price = Crusade::healingPrice(crusade().MemRecoveryCnt);
        const auto own = player().AurelLight;
        if (own < price)
            question(3921, GetString(3897), 836, InventoryMoveBtn);  // soldiers sold there give Aurel light
        else
            question(854, filled(GetString(4060), {{"<v>", grouped(price)}, {"<n>", grouped(own)}}), 836,
                     SendBurningCrusadeRecovery);
    }

    static void InventoryMoveBtn() {
        windows().ALLCloseWindow();
        windows().OpenWindow("CGUIInventoryWin");
    }
};

const WindowClass<CGUIBattleReadywin_Burning_Crusade> known{"CGUIBattleReadywin_Burning_Crusade"};
}
