// The scripted first battle of a new player. Tests only what the walks don't cover.
#include "tutorial/first_battle.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"
#include "tutorial/sheet.h"

namespace {
struct FirstBattle : Battle {
    const Formation own = roster().GetFormation(Common::eFormationSlot::Dungeon);
    std::string lastLine;

    FirstBattle() {
        player().Tutorial = 0;
        startBattle<CFrameLoad_FirstBattle>();
    }

    // Like within(), but also closes each dialogue, and remembers its text in lastLine.
    bool readUntil(float seconds, const std::function<bool()>& wanted) {
        return within(seconds, [&] {
            CSceneLoadingManager::GetInst().Update();
            const auto* talk = windows.find("CNGUIQuestDirect");
            if (talk && talk->MemOpen && talk->MemWin && !text("CNGUIQuestDirect", "Label_Contents").empty()) {
                lastLine = text("CNGUIQuestDirect", "Label_Contents");
                windows.ClouseWindow("CNGUIQuestDirect");
            }
            return wanted();
        });
    }
    // Plays on to the lobby. Returns whether the player's own formation is restored there.
    bool lobbyRestoresTheFormation() {
        EXPECT_TRUE(readUntil(120, [] {
            return frames().GetNowSceneID() == Common::eSceneID::Frame_Lobby && !frames().ChangingScene();
        }));
        EXPECT_EQ(player().Tutorial, 2);
        return roster().GetFormation(Common::eFormationSlot::Dungeon) == own;
    }
};
}

TEST_F(FirstBattle, CalledFriendAttacksAndIsThanked) {
    ASSERT_TRUE(readUntil(60, [] { return battleFrame().MemLoadLv == Common::eBattleProc::ATTACK_Wait; }));
    CSkillManager::GetInst().MemFriend = true;
    const auto thanks = tables().GetTutorialTalk(1015)->Talk.localized();
    EXPECT_TRUE(readUntil(30, [&] { return !lastLine.empty() && thanks.starts_with(lastLine); }));
    Prefs::set("AutoSkill", 1);
    EXPECT_TRUE(lobbyRestoresTheFormation());
}

TEST_F(FirstBattle, EarlyDefeatAlsoLeadsToTheLobby) {
    ASSERT_TRUE(readUntil(60, [] { return battleFrame().MemLoadLv == Common::eBattleProc::ATTACK_Wait; }));
    battle().MemLostProc = true;
    EXPECT_TRUE(readUntil(1, [] { return battleFrame().IsEndGame(); }));
    readUntil(0.1f, [] { return false; });
    EXPECT_FALSE(lessons().isRunning());
    EXPECT_TRUE(lobbyRestoresTheFormation());
}
