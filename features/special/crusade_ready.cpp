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

// Gets the soldiers ready for the crusade. Who has fallen stays out, until Aurel light heals everybody.
// It is opened for the stage that is being fought, or with anything for the first.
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

    // His popup would lie over the team. It is seen again once the team closes.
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
    bool mayStand(const CSoldierDataBase& soldier) const override { return soldier.MemBurningHP > 0; }
    void fillRow(CGUIBattleReadyBar& row, const CSoldierDataBase& soldier) override {
        row.BuringCrusadeData(soldier, HellDun, soldier.MemBurningHP);
    }
    void did(Deed deed) override {
        if (deed == Deed::refused) notice(838, 4059);  // this one has fallen
    }

    // No room is needed: neither items nor soldiers are won here.
    void start() override {
        if (!Entry::keysFor(dungeonRun().SelectDungeon) || !manned() || !server().MemDunEnterSendable) return;
        server().MemDunEnterSendable = false;
        SendBurningCrusadeEnter();
    }

    void marched() override { frames().ChangeSceneClass<CFrameLoad_BurningCrusade>(Common::eSceneID::Frame_Load); }

    void HPRecoveryBtn() {
        if (!anybodyHurt()) return void(notice(854, 4061));
        const int price = Crusade::healingPrice(crusade().MemRecoveryCnt);
        const auto own = player().AurelLight;
        if (own < price)
            question(3921, GetString(3897), 836, InventoryMoveBtn);  // to sell soldiers for it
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
