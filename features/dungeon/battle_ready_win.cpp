#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "features/dungeon/battle_ready_fr_popup.h"
#include "features/dungeon/entry.h"
#include "features/dungeon/loading.h"
#include "features/dungeon/requests.h"
#include "features/formation/formation_base.h"
#include "features/formation/mokuza.h"
#include "features/special/requests.h"
#include "features/special/week_dungeon_mngr.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "ui/price.h"
#include "ui/window_manager.h"

namespace {
using Common::eFormationSlot, Common::eMapType;

eMapType stageType() {
    const auto* stage = tables().GetDungeonBaseData(dungeonRun().SelectDungeon);
    return stage ? stage->Type : eMapType::Normal;
}

bool allowsFriend() { return stageType() != eMapType::Dailly && stageType() != eMapType::Tower; }

// Lets the player arrange soldiers for the selected stage, tower floor or weekly dungeon, and enter it.
class CGUIBattleReadyWin : public CGUIFormationBase, public AutoBattleStarter {
    CGUIBattleReadyFrPopup MemFrPopup = at("Popup/Popup_Friend");
    Price MemKeyCost = at("InvenBG/Soldier_Promotion/Keys");
    Ref<Object> MemMecro = at("InvenBG/Soldier_Promotion/RE_Check");
    Ref<Object> MemMecroCheck = at("InvenBG/Soldier_Promotion/RE_Check/Check");
    Ref<Label> MemMecroText = at("InvenBG/Soldier_Promotion/RE_Check/Label");

public:
    CGUIBattleReadyWin()
        : CGUIFormationBase({.slot = eFormationSlot::Dungeon,
                             .automatic = &CAutoFomationMgr::DungeonFomationSetting,
                             .backClicks = true}) {}

private:
    void Init() override {
        CGUIFormationBase::Init();
        MemFrPopup.Init([this] { FormationCharLoad(); }, [this] { MoveFreind(); });
        MemMecro->onClick([this] { AutoDelegate(); });
    }

    void Open() override {
        dungeonRun().SelectFriend.reset();
        dungeonRun().FormationSlot = kind.slot;
        CGUIFormationBase::Open();
        MemMecro->show(stageType() != eMapType::Tower);
        showRepeat();
        if (MemAutoBattle) MemBlock->show();
    }

    void Close() override {
        EndAuto();
        MemFrPopup.ClosePopup();
        CGUIFormationBase::Close();
    }

    // The friend

    Object* friendFigure() override {
        if (!allowsFriend()) return nullptr;
        const auto& lender = dungeonRun().SelectFriend;
        auto* leader = lender ? CCharMngr::GetInst().LobbyCharCreate(lender->LeaderCode, 0, true) : nullptr;
        return leader ? leader : Mokuza::create();
    }

    void friendTapped() override {
        if (allowsFriend()) MemFrPopup.OpenPopup();
    }

    // Entering

    void start() override {
        if (!Entry::ChackDungeonEnter(dungeonRun().SelectDungeon)) return;
        if (!checkTeamSize() || !server().MemDunEnterSendable) return;

        enter();
    }

    // Returns false if the weekly dungeon has closed in the meantime.
    bool enter() {
        if (stageType() == eMapType::Dailly && !weekly().CheckOpenWeek(weekly().MemSelectIdx)) {
            notice(1843, 2998, 1844, [] { BackBtn(); });
            return false;
        }
        const auto stage = static_cast<int>(dungeonRun().SelectDungeon);
        server().MemDunEnterSendable = false;
        switch (stageType()) {
            case eMapType::Tower: SendDestinyTowerEnter(stage); break;
            case eMapType::Dailly: SendWeekDunEnter(stage); break;
            default:
                SendDungeonEnterReq(stage, dungeonRun().SelectFriend ? dungeonRun().SelectFriend->FriendUserPK : 0,
                                    ownSoldiers(formation()).keys);
        }
        return true;
    }

    static void BackBtn() {
        CPopupManager::GetInst().ClosePopup();
        windows().ClouseWindow("CGUIBattleReadyWin");
    }

    void enterBattle() override { frames().ChangeSceneClass<CFrameLoad_Battle>(Common::eSceneID::Frame_Load); }

    // Repeating

    // An ordinary stage can only be repeated automatically after a victory with three stars.
    static bool mayRepeat() {
        return stageType() != eMapType::Normal ||
               player().MemClearDungoenData.get(dungeonRun().SelectDungeon).Star == 3;
    }

    void AutoDelegate() {
        const bool on = battle().MemMecro;
        if (!on && !mayRepeat()) return void(notice(1449, 1671, 1448));
        battle().SetMecro(!on);
        showRepeat();
    }

    void showRepeat() {
        MemMecro->alpha(mayRepeat() ? 1 : 0.5f);
        MemMecroCheck->show(battle().MemMecro);
        MemMecroText->text(battle().MemMecro ? "[B5FF62]" : "[919191]", GetString(1668));
    }

    void Update() override {
        // Updated in every frame, since an event with free entry may end.
        MemKeyCost.set(Price::keys, Entry::keyCost(dungeonRun().SelectDungeon));
        if (!MemAutoBattle || (MemAutoTimer -= Clock::realDt()) > 0) return;
        cancelAutoStart();
        if (!Entry::ChackDungeonEnter(dungeonRun().SelectDungeon) || stageType() == eMapType::Tower || !enter())
            EndAuto();
    }

    void cancelAutoStart() {
        if (std::exchange(MemAutoBattle, false) && MemWin) MemBlock->show(false);
        MemAutoTimer = 1;
    }

    void EndAuto() override {
        cancelAutoStart();
        battle().SetMecro(false);
        if (MemWin) showRepeat();
    }
};

const WindowClass<CGUIBattleReadyWin> known{"CGUIBattleReadyWin"};
}
