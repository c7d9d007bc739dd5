#include "features/dungeon/loading.h"
#include "features/formation/formation_base.h"
#include "features/web_guild/hollin_data_manager.h"

namespace {
// Arranges the team for the web guild's dungeon, or for a raid.
class CGUIBattleReadyWin_NewGuild : public CGUIFormationBase {
public:
    CGUIBattleReadyWin_NewGuild()
        : CGUIFormationBase({.slot = Common::eFormationSlot::Dungeon,
                             .automatic = &CAutoFomationMgr::DungeonFomationSetting,
                             .backClicks = true}) {}

private:
    void Open() override {
        dungeonRun().SelectFriend.reset();
        CGUIFormationBase::Open();
    }

    // If the player turns back, none of these dungeons is selected any more.
    void Close() override {
        CGUIFormationBase::Close();
        if (!frames().ChangingScene()) dungeonRun().DungeonGuildRaid = DUNGEON_TYPE::none;
    }

    void start() override {
        if (!checkTeamSize()) return;
        constexpr int gold = 4;
        const auto* dungeon = webGuild().dungeon();
        const int reward = dungeon ? dungeon->rewardValue : 0;
        auto& run = dungeonRun().MemRewardData = {};
        run.MemRewardType = gold;
        run.MemGainGold = run.MemRewardGold = reward;
        BattleChackOK();
    }

    void enterBattle() override { frames().ChangeSceneClass<CFrameLoad_Battle>(Common::eSceneID::Frame_Load); }
};
const WindowClass<CGUIBattleReadyWin_NewGuild> dungeonReady{"CGUIBattleReadyWin_NewGuild"};
}
