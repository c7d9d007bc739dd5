// The things that the guide's quests lend to the player. Tests only what the walks don't cover.
#include <fstream>

#include "data/tables.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "tests/game/lobby.h"
#include "tutorial/player_data.h"
#include "tutorial/quest_lessons.h"
#include "tutorial/quests.h"

namespace {
struct GuideQuests : Lobby {
    GuideQuests() {
        enterLobby();
        advance(1);
        windows.ALLCloseWindow();
    }
    ~GuideQuests() override {
        lessons().stop();
        windowLessons().Init();
    }

    // Returns everything that the player owns, and the stored preferences, as text.
    std::string belongings() const {
        std::string all;
        const auto add = [&](const auto&... values) { ((all += fmt::format("{} ", values)), ...); };
        for (auto& [pk, soldier] : roster().MemSoldierData)
            add(pk, soldier->MemMercenaryBase->MemCode, soldier->MemLevel);
        for (auto& [pk, item] : ownItems().MemAllItemDataList) add(pk, item->EquipPk);
        for (auto& [pk, stones] : ownItems().MemStoneLIst) add(pk, stones->ItemCount);
        for (const auto pk : roster().GetFormation(Common::eFormationSlot::Dungeon)) add(pk);
        for (int engine = 1; engine <= 6; ++engine)
            add(CTownUnitManager::GetInst().unit(SiegeRules::Side::Siege, engine).UnitID);
        add(roster().MemLeaderServerID, player().Gold, player().FreeCash, player().BuyCash, player().AurelLight);
        std::ifstream file(save / "preferences.json");
        return all + std::string(std::istreambuf_iterator<char>(file), {});
    }
};
}

TEST_F(GuideQuests, RestoreEverythingThatThePlayerOwns) {
    const auto before = belongings();
    for (auto& quest : tables().MemTutorialQuestList) {
        if (!CTutorialMngr::listed(quest)) continue;
        ASSERT_TRUE(CTutorialMngr::GetInst().Open(quest));
        EXPECT_NE(belongings(), before) << "quest " << quest.Index << " must lend the player something";
        roster().FormationChange(1, 3, Common::eFormationSlot::Dungeon);
        EXPECT_TRUE(roster().SaveFormationData());
        Prefs::set("set during a quest", quest.Index);
        lessons().stop();
        EXPECT_EQ(belongings(), before) << "quest " << quest.Index << " must restore what the player owned";
        EXPECT_FALSE(Prefs::has("set during a quest"));
    }
}

TEST_F(GuideQuests, QuestLessonStartsOnlyOnce) {
    const auto& lesson = *QuestLesson::named("CSoldierUpTutorialManager");
    player().Tutorial = 0;
    EXPECT_EQ(lesson.TutorialState(), lesson.end);
    ASSERT_TRUE(lesson.start());
    EXPECT_EQ(lesson.TutorialState(), 1);
    lessons().stop();
    player().Tutorial = lesson.begun;
    EXPECT_FALSE(lesson.start()) << "the lesson must start only once";
    EXPECT_FALSE(QuestLesson::named("CSkillBookTutorialManager")->start());
}

TEST_F(GuideQuests, PretendedPlayerHasTheRewardsOfFinishedLessons) {
    using enum Common::eTutorial;
    const struct {
        std::vector<Common::eTutorial> passed;
        int level, soldiers, keys, stages;
    } cases[] = {{{}, 1, 2, 10, 0},
                 {{Start}, 1, 3, 9, 1},
                 {{Start, SoldierFormation_Two}, 2, 4, 8, 2},
                 {{Start, SoldierFormation_Two, Battle_SoldierUpGrade}, 1, 3, 12, 2}};
    const auto before = belongings();
    for (auto& one : cases) {
        const PretendedState pretended(*CTutorialMngr::find(1));
        Prefs::set(server().GetAccountID(), "known");  // otherwise the lessons begin again, as for a new account
        for (const auto lesson : one.passed) windowLessons().TutorialSavePoint(lesson);
        const CTutorialPlayerData pretendedPlayer;
        const auto& data = pretendedPlayer.GetTutorialPlayerData();
        EXPECT_EQ(data.UserData.level, one.level);
        EXPECT_EQ(std::ssize(roster().MemSoldierData), one.soldiers);
        EXPECT_EQ(data.KeyDataList.at(0).key_count, one.keys);
        EXPECT_EQ(std::ssize(data.DungeonDataList), one.stages);
        EXPECT_TRUE(std::exchange(runningLesson.MemBattleTutorialEnd, false));
    }
    EXPECT_EQ(belongings(), before);
}
