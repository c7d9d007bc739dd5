#pragma once
#include <map>
#include <optional>
#include <string>

#include "battle/dungeon_run.h"
#include "data/dungeon_tables.h"
#include "data/stage_id.h"
#include "engine/object.h"
#include "engine/singleton.h"
#include "player/player_data.h"

// The player's progress in the story.
class DungeonDataMgr : public CSingleton<DungeonDataMgr> {
public:
    using eDifficultType = Common::eDifficultType;

    // Called when the server has accepted an entry: stores the rewards, and starts the battle.
    void SetDungeonRewardData(const C2G_DUNGEON_ENTER_ACK& ack);
    void SetDestinyTowerEnterData(const C2G_DESINTY_TOWER_ENTER_ACK& ack);
    void SetWeekDunEnterData(const C2G_ANCIENTTEMPLE_ENTER_ACK& ack);
    void SetRewardSoldierCode(std::uint32_t code, int type, int value, int level, float exp);  // sets a floor's reward
    bool CheckEventDunCnt() const;  // false: the selected event stage has no tries left today

    // Difficulty (0 easy to 3 very hard; -1 for most stages outside of the story) and part map of a stage; without an
    // id, of the selected stage.
    static int GetDungoenLevel(std::uint32_t id) { return id ? StageId::difficulty(id) : 0; }
    int GetDungoenLevel() const { return StageId::difficulty(dungeonRun().SelectDungeon); }
    static int GetDungeonMapNum(std::uint32_t id = dungeonRun().SelectDungeon) { return StageId::partMap(id); }

    // The progress. Names that end in 2 belong to the second world. LastDungeon and LastDungeon2 are the highest
    // cleared stages; until the first victory, LastDungeon is 0 and LastDungeon2 the second world's first stage.
    std::uint32_t LastDungeon = 1101001, LastDungeon2 = 2101001;
    std::uint32_t LastDungeonOf(int world) const { return world == 1 ? LastDungeon : LastDungeon2; }
    std::uint32_t MemNextStageNum = 1101001, MemNextStageNum2 = 2101001;
    int SeverDifficultType = 0, SeverDifficultType2 = 0;  // the difficulty of the highest cleared stage
    eDifficultType DifficultType = eDifficultType::Easy;  // the difficulty chosen last on the story's map
    eDifficultType MemeDifficultType2 = eDifficultType::Easy;
    void ClearDungeonSetting();  // sets all of the above from the player's cleared stages
    // Sets SeverDifficultType and DifficultType to the difficulty of the selected stage, if that is Easy to Hard.
    void DifficultTypeSetting();
    // True: the selected stage is the first world's highest cleared one, and DifficultType isn't VeryHard.
    bool DungeonClearEffectStart() const;
    static std::uint32_t NextStage(std::uint32_t stage);  // 0: there is none. For 0, returns the first stage.
    static std::uint32_t NextOpenStage(std::uint32_t);    // the same, but 0 while the server keeps that stage closed
    static int GetMaxPartMapCount();                      // the number of the first world's last part map
    static int GetMaxPartMapCount2();                     // the same for the second world

    // Converts the server's record of a cleared stage. The stages of the first lessons, 1100001 to 1100003, count as
    // 1101001 to 1101003.
    static Common::SClearDungoen DungeonClearListParsing(const SClearDungoenData& data);
    static void storeClearedStage(const SClearDungoenData& data);                        // replaces an earlier record
    static SClearDungoenData ClearDungoenDataSetting(std::int64_t pk, std::int32_t id);  // a made-up record for lessons

    // Hell stages
    int HellDungeonInitMoney = 0;                      // price of the next reset
    int HellDungeonInitCount = 0;                      // number of resets today; at present, nothing reads it
    void resetHell(int nextPrice, int resets);         // makes today's tries available again
    static bool IsHellStageOpen(std::uint32_t stage);  // true: it is the first, or a cleared stage leads to it
    static std::optional<int> HellTriesLeft(std::uint32_t stage);  // today; empty: unknown at the player's VIP level
    static bool AnyHellTryUsed();                                  // true: a try has been used today, at any stage
    std::uint32_t HellDungeonMapID() const;                        // the last one that the player has reached; 0: none

    // Set by one screen for another. At present, no screen reads them.
    std::uint32_t NowMapNumber = 0;  // chosen on the world map: 100 + number of the part map
    std::uint8_t BattleEnd = 0;      // 1: the player returns to the map from the highest cleared stage

    // Remembers whether the shop has a package to offer after the stage that was just played. At present, no package is
    // offered, since only GetDungeonClear reads this.
    void CheckPackeagePoup();
    void ReSetDungeonClear() { MemDungeonClear = false; }

    std::map<std::string, Object*> MemPartMapAsset;  // templates of the chapters' sceneries, by bundle name

    // Not called by the game:
    bool GetDungeonClear() const { return MemDungeonClear; }
    // Unlocks the next difficulty, up to Hard, if exactly two of MaxStage stages aren't cleared yet.
    void DifficultUnLock();
    std::uint32_t ClearCount = 0;
    int MaxStage = 0;
    void HellDungeonOpenEffect();             // announces the hell stage HellDungeonMapID
    std::uint32_t OpenHellDungeonID = 0;      // the stage that was announced last
    bool MemHellOpen = false;                 // the announcement was closed
    bool HellDungeonEffectOpenChack = false;  // a victory has opened the first hell stage; at present, nothing sets it

private:
    bool MemDungeonClear = false;
};
inline DungeonDataMgr& dungeons() { return DungeonDataMgr::GetInst(); }
extern template class CSingleton<DungeonDataMgr>;
