#include "battle/dungeon_run.h"
#include "features/dungeon/entry.h"
#include "features/dungeon/loading.h"
#include "features/dungeon/requests.h"
#include "features/formation/formation_base.h"
#include "net/server_manager.h"
#include "ui/price.h"

namespace {
using Common::eFormationSlot;

// Lets the player arrange soldiers for the selected hell stage, and enter it. The formation is that of the story, but
// the list of soldiers is sorted as for the crusade. A friend's soldier doesn't take part, but its place is kept.
class CGUIBattleReadyWin_Hell : public CGUIFormationBase {
    Price MemKeyCost = at("InvenBG/Soldier_Promotion/Keys");

public:
    CGUIBattleReadyWin_Hell()
        : CGUIFormationBase({.slot = eFormationSlot::Dungeon,
                             .order = {.first = eFormationSlot::HellDun, .fallenLast = true},
                             .automatic = &CAutoFomationMgr::DungeonFomationSetting,
                             .lines = FormationKind::Lines::twoLabels}) {}

private:
    void Open() override {
        dungeonRun().SelectFriend.reset();
        dungeonRun().FormationSlot = kind.slot;
        CGUIFormationBase::Open();
    }
    void Update() override { MemKeyCost.set(Price::keys, Entry::keyCost(dungeonRun().SelectDungeon)); }

    void start() override {
        if (!Entry::checkRewardSpace() || !checkTeamSize() || !server().MemDunEnterSendable) return;
        server().MemDunEnterSendable = false;
        SendDungeonEnterReq(static_cast<int>(dungeonRun().SelectDungeon), 0, ownSoldiers(formation()).keys);
    }

    void enterBattle() override { frames().ChangeSceneClass<CFrameLoad_Battle>(Common::eSceneID::Frame_Load); }
};

const WindowClass<CGUIBattleReadyWin_Hell> known{"CGUIBattleReadyWin_Hell"};
}
