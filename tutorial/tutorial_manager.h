#pragma once
#include <functional>

#include "protocol/records.h"
#include "tutorial/lessons.h"
#include "tutorial/tutorial_win.h"

namespace Common {
enum class eTutorial {
    None,
    DungeonStage = 4,
    Battle = 6,
    SoldierFormation_Two = 8,
    SoldierFormation_FriendSummon = 9,
    Battle_FriendSummon = 10,
    Battle_SoldierUpGrade = 11,
    Auto_BattleReady = 12,
    Auto_Battle = 13,
    FirstTutorialEnd = 15,
    End = 32
};
enum class BattleTutorial {
    eNONE,
    eINTRO_TALK,
    eINTRO_CREATE_ZOOM,
    eINTRO_CREATE,
    eINTRO_CREATE_OUT,
    eINTRO_CREATE_OUT_END,
    eINTRO_TALK_START,
    eINTRO_TALK2,
    eNORMAL_ATTACK,
    eNORMAL_ATTACK_END,
    eSKILL_ATTACK,
    eSKILL_ATTACK_END,
    eTURN_OVER,
    eTURN_OVER_END,
    eFREE_ATTACK1,
    eFREE_ATTACK1_END,
    eFREE_ATTACK2,
    eFREE_ATTACK2_END,
    eFREE_ATTACK3,
    eFREE_ATTACK3_END,
    eAUTO_ATTACK,
    eAUTO_ATTACK_WAIT,
    eAUTO_END,
    eAUTO_CHANGE,
    eFLORA_TALK,
    eFRIEND_ATTACK,
    eACTION_FRIEND,
    eEND_FRIEND_TALK,
    eEND_FRIEND,
    eENEMY_ALL_DEAD,
    eCHR_MOVE_1,
    eEND_CHR_MOVE_TALK_1,
    eEND_CHR_MOVE_2,
    eEND_CHR_MOVE_TALK_2,
    eCHANGE_DORIZ,
    eDORIZ_TALK,
    eDORIZ_ATTACK,
    eEND_TUTORIAL
};
enum class eTutorialNavi {
    None = 0,
    Tutorial_HellDungeon = 6,
    Tutorial_SkillBookCraft,
    Tutorial_DesintyTower = 10,
    Tutorial_Guild,
    Tutorial_End = 14
};
}

// The player's first battle.
class CBattleTutorialManager : public CSingleton<CBattleTutorialManager> {
public:
    Common::BattleTutorial TutorialState = Common::BattleTutorial::eEND_TUTORIAL;
    // Its party is not the player's: soldier codes, and their keys in the battle.
    std::array<std::uint32_t, 9> MemFormation{10005, 10009, 10017, 10007, 10006, 10008};
    std::array<std::int64_t, 9> MemSerID{1, 2, 3, 4, 5, 6};
    int MemLv = 30;
    bool runs() const { return TutorialState != Common::BattleTutorial::eEND_TUTORIAL; }
    void Init();  // it is about to begin
};
inline CBattleTutorialManager& battleLesson() { return CBattleTutorialManager::GetInst(); }

enum class eLobbyTutorialState { NeedCheck, NoPlay, Playing, Reserved };
class CGUITutorialMgr : public CSingleton<CGUITutorialMgr> {
public:
    bool MemLobbyTutorialStart = false, MemNicknameCreated = false;
    eLobbyTutorialState MemLobbyTutorialState = eLobbyTutorialState::NeedCheck;
    bool MemBattleTutorialEnd = false;  // the first battle is over, and its lessons go on
    Common::eTutorial MemTutorialState = Common::eTutorial::None;
    void Init() { DestroyInst(); }  // each login begins without a lesson
    int MemTutorialStageNumber = 0;
    void SoldierPositionProcess(int /*step*/) { notBuiltYet("the lesson on placing soldiers"); }

    // On the story's map
    bool MemDungeonStageOne = false;
    void TutorialNextStageOpen() { notBuiltYet("the lessons on the story's map"); }
    void TutorialWindowRenew(Common::eTutorial, int /*stage*/) { notBuiltYet("the lessons on the story's map"); }
    void DungeonSelectBtnSetting(std::function<void()> /*tapped*/, int /*button*/) {
        notBuiltYet("the lessons on the story's map");
    }

    // In the window where soldiers grow
    std::int64_t SoldierUpGradePk = 0, SoldierUpGradeMaterialPk = 0;
    CGUITutorialWin& GetTutorialWin() { return lobbyWindow; }
    void Battle_SoldierUpGradeProcess(int /*step*/, std::int64_t /*material*/ = 0) {
        notBuiltYet("the first training");
    }
    void SoldierEvolutionProcess(int /*step*/) { notBuiltYet("the first evolution"); }

private:
    CGUITutorialWin lobbyWindow;
};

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
