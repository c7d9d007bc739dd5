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

// Where the player stands in the story.
class DungeonDataMgr : public CSingleton<DungeonDataMgr> {
public:
    using eDifficultType = Common::eDifficultType;

    // An accepted entry: its rewards are kept, and the battle follows.
    void SetDungeonRewardData(const C2G_DUNGEON_ENTER_ACK& ack);
    void SetDestinyTowerEnterData(const C2G_DESINTY_TOWER_ENTER_ACK& ack);
    void SetWeekDunEnterData(const C2G_ANCIENTTEMPLE_ENTER_ACK& ack);
    void SetRewardSoldierCode(std::uint32_t code, int type, int value, int level, float exp);  // of a cleared floor
    bool CheckEventDunCnt() const;  // false: an event stage that has no tries left today

    // How hard a stage is (0 easy to 3 very hard), and its part map. Without an id, the selected one.
    static int GetDungoenLevel(std::uint32_t id) { return id ? StageId::difficulty(id) : 0; }
    int GetDungoenLevel() const { return StageId::difficulty(dungeonRun().SelectDungeon); }
    static int GetDungeonMapNum(std::uint32_t id) { return StageId::partMap(id); }
    int GetDungeonMapNum() const { return StageId::partMap(dungeonRun().SelectDungeon); }

    // The way through the story. A name with 2 is of the second world.
    std::uint32_t LastDungeon = 1101001, LastDungeon2 = 2101001;  // the highest cleared stage; in world 1, 0: none
    std::uint32_t LastOf(int world) const { return world == 1 ? LastDungeon : LastDungeon2; }
    std::uint32_t MemNextStageNum = 1101001, MemNextStageNum2 = 2101001;
    int SeverDifficultType = 0, SeverDifficultType2 = 0;  // the highest difficulty reached
    eDifficultType DifficultType = eDifficultType::Easy;  // that the story's map shows
    eDifficultType MemeDifficultType2 = eDifficultType::Easy;
    void ClearDungeonSetting();                           // works all this out from the player's cleared stages
    void DifficultTypeSetting();                          // takes the difficulty of the selected stage
    bool DungeonClearEffectStart() const;                 // the selected stage is the highest that is cleared
    static std::uint32_t NextStage(std::uint32_t stage);  // 0: none. Stage 0 leads to the first one.
    static std::uint32_t NextOpenStage(std::uint32_t);    // 0, too, while the server keeps that one shut
    static int GetMaxPartMapCount();
    static int GetMaxPartMapCount2();

    std::uint32_t ClearCount = 0;
    int MaxStage = 0;
    void DifficultUnLock();  // the next difficulty, up to Hard, when two stages are left

    // A cleared stage, as the game counts it: the first battles are known under their later numbers.
    static Common::SClearDungoen DungeonClearListParsing(const SClearDungoenData& told);
    static void record(const SClearDungoenData& told);  // among the player's, in place of what was known of it
    static SClearDungoenData ClearDungoenDataSetting(std::int64_t pk, std::int32_t id);  // made up, with three stars

    // Hell stages
    int HellDungeonInitMoney = 0, HellDungeonInitCount = 0;  // of trying them again today
    void resetHell(int nextPrice, int resets);               // today's tries begin anew
    static bool HellStageOpen(std::uint32_t stage);          // a won stage has led there; the first is always open
    static std::optional<int> HellTriesLeft(std::uint32_t stage);  // today; none: nobody can say at this VIP level
    static bool HellTriesUsed();                                   // today, at any stage
    std::uint32_t HellDungeonMapID() const;                        // the last one that the player has got to; 0: none
    void HellDungeonOpenEffect();                                  // announces it
    std::uint32_t OpenHellDungeonID = 0;                           // the one announced last
    bool HellDungeonEffectOpenChack = false, MemHellOpen = false;

    // What one screen leaves for the next
    std::uint32_t NowMapNumber = 0;  // chosen on the world map: 100 + the part map
    std::uint8_t BattleEnd = 0;      // 1: back on the map from the highest cleared stage

    // A package that the shop offers for the stage just played
    void CheckPackeagePoup();
    bool GetDungeonClear() const { return MemDungeonClear; }
    void ReSetDungeonClear() { MemDungeonClear = false; }

    std::map<std::string, Object*> MemPartMapAsset;  // templates of the stage maps, by their bundles

private:
    bool MemDungeonClear = false;
};
inline DungeonDataMgr& dungeons() { return DungeonDataMgr::GetInst(); }
extern template class CSingleton<DungeonDataMgr>;
