#pragma once
#include "protocol/records.h"
#include "tutorial/lessons.h"

namespace Common {
enum class eTutorialNavi {
    None = 0,
    Tutorial_HellDungeon = 6,
    Tutorial_SkillBookCraft,
    Tutorial_DesintyTower = 10,
    Tutorial_Guild,
    Tutorial_End = 14
};
}

struct CTutorialList;

// What the guide's tasks wait for.
enum GuideTask { equippingTask = 2, combiningTask = 4, strengtheningTask, promotingTask, collectionTask, sellingTask };

// Guides the player by small tasks.
class CTutorialMngr : public CSingleton<CTutorialMngr> {
public:
    int MemIndex = 0;                // of the task that runs; 0: none
    int MemTurorialCompleteIdx = 0;  // the task whose end was reported last
    bool Open(const CTutorialList&) {
        notBuiltYet("tutorial quests");
        return false;
    }  // true: it runs
    // The player did what this task waits for; false: it doesn't run.
    bool NextAct(int /*index*/) {
        notBuiltYet("tutorial quests");
        return false;
    }
    void EndTalk() {  // a talk has ended, for which a task may wait
        if (MemIndex) notBuiltYet("tutorial quests");
    }
    // In place of the server, with the items of a task
    void ReceiveEnchantItem() { notBuiltYet("the guide's tasks"); }
    void ReceivePromotionItem() { notBuiltYet("the guide's tasks"); }
    // While a task runs, these stand in for the server. `type`: 1 put on, 2 in place of another, 3 taken off.
    void ItemEquip(int /*type*/, std::int64_t /*soldier*/, std::int64_t /*item*/, int /*part*/) {
        notBuiltYet("tutorial quests");
    }
    void ReceiveMaterial(int /*code*/) { notBuiltYet("tutorial quests"); }
    void ReceiveSellSoldier() { notBuiltYet("tutorial quests"); }
    void DeleteTutorial() { notBuiltYet("the guide's tasks"); }
    // The server has rewarded a task; or had done so before.
    void ResultSetting(const C2G_USER_TUTORIALQUEST_ACK&) { notBuiltYet("the rewards of the guide's tasks"); }
    void ErrResultSetting() { notBuiltYet("the rewards of the guide's tasks"); }

    // A task answers these in the server's place.
    void SoldierEnchant(std::int64_t, const std::vector<std::int64_t>&) { notBuiltYet("the guide's tasks"); }
    void ReceiveEvolution(std::int64_t, std::uint32_t /*code*/) { notBuiltYet("the guide's tasks"); }
    void ReceiveCombineSoldier() { notBuiltYet("the guide's tasks"); }
    void ReceiveSoldierTranscend() { notBuiltYet("the guide's tasks"); }
};

// Explains a feature when it is first used.
class CTutorialManager : public CSingleton<CTutorialManager> {
public:
    bool TutorialState = false;                                        // one runs
    Common::eTutorialNavi TutorialNavi = Common::eTutorialNavi::None;  // the one started last
    bool ChackPlayed(Common::eTutorialNavi) const {
        notBuiltYet("the tutorials of features");
        return false;
    }
    void SaveTutorialPlay(Common::eTutorialNavi) { notBuiltYet("the tutorials of features"); }
    void ResetTutorialPlay(Common::eTutorialNavi) { notBuiltYet("the tutorials of features"); }

    // None and Tutorial_End end the one that runs.
    void StartTutorial(Common::eTutorialNavi which) {
        using enum Common::eTutorialNavi;
        if (which == None || which == Tutorial_End)
            TutorialState = false;
        else
            notBuiltYet("the tutorials of features");
    }
    void TutorialUpdate() {
        if (TutorialState) notBuiltYet("the tutorials of features");
    }
};
