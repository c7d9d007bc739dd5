#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
struct Quests : ServerWorld {
    C2G_QUEST_COMPLETE_ACK complete(int id) {
        return ask<C2G_QUEST_COMPLETE_ACK>(C2G_QUEST_COMPLETE_REQ{static_cast<std::int16_t>(id)});
    }
    void countDeed(Deed deed, int times = 1, int target = 0) {
        change([&](User& user) { count(*world, user, deed, times, target); });
    }
    // Returns the id and the count of each quest, and "!" if it is completed: "1001 1!"
    static std::string listed(const std::vector<SQuest>& quests) {
        std::string all;
        for (auto& one : quests)
            all += fmt::format("{}{} {}{}", all.empty() ? "" : ", ", one.quest_id, one.progress_count,
                               one.progress_state == 2 ? "!" : "");
        return all;
    }
    std::string questList() const { return listed(dataOf(*world, user()).QuestList); }
    std::string update() const { return listed(received<C2G_QUEST_UPDATE_ACK>().UpdateQuestDataList); }
};
}

TEST_F(Quests, RewardsArePaidOnceWhenEarned) {
    play();
    EXPECT_EQ(complete(1001).Result, ERR_NO_QUESTSTATE);
    EXPECT_EQ(complete(1002).Result, ERR_NO_QUEST);
    countDeed(Deed::stageWon, 1, 1101002);
    EXPECT_EQ(questList(), "1001 0");
    countDeed(Deed::stageWon, 2, 1101001);
    EXPECT_EQ(update(), "1001 1!");

    const auto ack = complete(1001);
    EXPECT_EQ(std::tuple(ack.ChangeGold, ack.ChangeHonor, ack.ChangeCash, ack.UserLevel),
              std::tuple(21000, 100, 300, 1));
    EXPECT_EQ(listed(ack.NextQuestDataList), "1002 0");
    restart(noon);
    reconnect();
    EXPECT_EQ(complete(1001).Result, ERR_NO_QUEST);
    EXPECT_EQ(std::pair(user().own().gold, keys()), std::pair(21000, 15));
}

TEST_F(Quests, QuestsWaitWhileTheBagIsFull) {
    play("past-tutorial", {"quests=[1002]", "itemRoom=2"});
    countDeed(Deed::stageWon, 1, 1101003);
    EXPECT_EQ(complete(1002).Result, ERR_ITEM_INVEN_OVER);
    EXPECT_EQ(questList(), "1002 1!");
    EXPECT_EQ(user().own().gold, 20000);
}

TEST_F(Quests, TheStorysQuestsFormOneChain) {
    play("returning", {"quests=[1001]", "cleared=2304010"});
    countDeed(Deed::stageWon, 1, 1101001);
    std::size_t links = 0;
    for (int id = 1001; id; ++links) {
        countDeed(Deed::towerTry);
        countDeed(Deed::stageWon, 1, 1406010);  // a quest needs this victory, but `cleared` doesn't include it
        const auto ack = complete(id);
        ASSERT_EQ(ack.Result, 0) << id;
        ASSERT_LE(ack.NextQuestDataList.size(), 1u);
        id = ack.NextQuestDataList.empty() ? 0 : ack.NextQuestDataList[0].quest_id;
    }
    EXPECT_EQ(links, tables().MemDungeonQuestData.size() + tables().MemTownQuestData.size());

    countDeed(Deed::stageWon, 3, 1101006);
    EXPECT_EQ(questList(), "4001 0");
}

TEST_F(Quests, OldSavesContinueAfterTheFormerLastQuest) {
    tables().MemDungeonQuestData.first([](auto& row) { return row.m_ID == 1022; })->m_NextQuestID = {2002};
    for (auto& [stage, quests] : std::map<std::string, std::string>{{"1106010", "1014 0"}, {"2304010", "2002 10!"}}) {
        play("returning", {"quests=[]", "cleared=" + stage}, stage);
        world->setTime(world->now + 24h);
        EXPECT_EQ(questList(), quests);
        EXPECT_EQ(update(), quests) << "new quests must also be sent to a game that runs at midnight";
    }
}

TEST_F(Quests, APlayerWhoFinishedTheStoryGetsItsNewQuests) {
    play("returning", {"quests=[1002]"});
    auto& next = tables().MemDungeonQuestData.first([](auto& row) { return row.m_ID == 1002; })->m_NextQuestID;
    const auto grown = std::exchange(next, {});
    countDeed(Deed::stageWon, 1, 1101003);
    complete(1002);
    next = grown;
    world->setTime(world->now + 24h);
    EXPECT_EQ(questList(), "1003 1!");
}

TEST_F(Quests, LevelQuestsNeedNoDeed) {
    play("past-tutorial", {"quests=[2002]", "level=9"});
    change([&](User& user) { gainExp(*world, user, 1100); });
    EXPECT_EQ(update(), "2002 10!");
}

TEST_F(Quests, DailyAndSpecialQuestsCountIfThePresetHasThem) {
    play("past-tutorial", {"quests=[3001,4001]"});
    countDeed(Deed::monsters, 31, 7011);
    countDeed(Deed::stageWon, 3, 1101006);
    EXPECT_EQ(complete(3001).Result, 0);
    EXPECT_EQ(complete(3001).Result, ERR_NO_QUESTSTATE);
    EXPECT_EQ(complete(4001).Reward_MaterialItemDataList.at(0).itemcount, 10);
    EXPECT_EQ(questList(), "4002 0");
    world->setTime(noon + 24h);
    EXPECT_EQ(update(), "3001 0");
}
