#pragma once
#include "data/store.h"

namespace Common {
enum class eDifficultType { Easy, Normal, Hard, VeryHard };
// Kinds of stages. Dailly stands for the weekly dungeons, Warfare for sieges.
enum class eMapType : std::uint32_t { Normal, Boss, Hell, Tower, Arena, Dailly, Event, Warfare, Raid, Guild };
enum class eQuestPortraitPos { None, Left, Right };
enum class eStarType { Dungeon = 1, Arena, Warfare, Collection, EventDun, Vevuve };
}

// A stage as the map shows it. The id 1203004 means world 1, difficulty Normal, part map 3, stage 4; its part map's id
// is 1203.
struct DungeonBase {
    std::uint32_t DungeonID = 0;
    Common::eMapType Type{};
    std::vector<std::uint32_t> StarID;             // not used
    std::array<std::string_view, 3> ResourceName;  // the battle's map; the other two names aren't used
    std::string_view MapEffect;                    // "0" for none
    std::array<std::int32_t, 3> CharAngle{};       // rotation of the player's figure on the stage, in degrees
    glm::vec3 StagePos{};
    // Codes of the soldiers that the stage's popup shows. For a tower floor, the icon of its reward
    std::vector<std::uint32_t> MemCharReward;
    std::vector<std::int32_t> MemItemReward;
    std::string_view MemNpcTextures;
    Localized<std::string_view> DungeonName, Story, Reward;
    std::int32_t Star_Trun = 0;  // not used
};
void columns(Columns& c, const DungeonBase& r);
const char* faultOf(const DungeonBase& r);
bool finishRow(DungeonBase& r);

struct WorldData {
    std::uint32_t WorldID = 0;
    std::string_view WorldName;
    std::int32_t WorldInPartMapCount = 0;
};
void columns(Columns& c, const WorldData& r);

// A part map: a chapter at one difficulty, with its stages.
struct PartMapData {
    std::uint32_t PartMapID = 0;
    std::vector<std::uint32_t> PartMapInDungeonID;
    std::string_view ResourceName;
    Localized<std::string_view> PartMapName;
};
void columns(Columns& c, const PartMapData& r);

// An enemy in a wave of a stage. Values that apply to the whole stage are read from the stage's first row.
struct ServerDungeonData {
    std::uint32_t MemMapId = 0;
    std::int32_t MemWave = 0;             // counted from 1; the last row of a stage belongs to its last wave
    std::int32_t MemMonsterPosition = 0;  // 0 to 11
    std::int32_t MemMonsterCode = 0, MemMonsterLevel = 0;
    std::int32_t MemDropMoney = 0;  // gold that this enemy drops
    std::uint32_t MemEXP = 0;
    std::int32_t MemMinGold = 0, MemMaxGold = 0;  // range of the stage's reward, if that is gold
    std::uint32_t MemNextID = 0;                  // stage that opens after this one; each row can name a different one
    // Sets the grade of the items that are found (content/server/drops.json). On a tower floor, the mail reward
    std::int32_t MemGachaCode = 0;
    std::int32_t MemHell = 0, MemBoss = 0;  // MemHell: 1 in a hell stage; MemBoss: 1 a boss, 2 one who returns
    float BossSize = 0;
    glm::vec3 BossHeight{};
    std::int32_t KeyValue = 0;  // keys that the entry costs
};
void columns(Columns& c, const ServerDungeonData& r);
bool finishRow(ServerDungeonData& r);

// A stage in a single row. None of the game's tables has this form.
struct DungeonInfo {
    std::uint32_t DungeonID = 0;
    std::vector<std::uint32_t> MonsterID;
    std::uint32_t EXP = 0;
    std::array<std::int32_t, 2> Money{};  // minimum and maximum
    std::vector<std::string_view> NextID;
    std::uint32_t GachaCode = 0;
};
void columns(Columns& c, const DungeonInfo& r);

// A line of dialogue in a stage. It belongs either to the stage, or to a quest that is played there.
struct CDungeonDialogue {
    std::uint32_t DungeonID = 0;  // the stage; for a quest, the id of the line
    std::string_view TexName;
    Common::eQuestPortraitPos PositionType{};
    // For a stage, the position of the line, counted from 0; for a quest, the id of the next line, or 0 for the last
    std::int32_t Order = 0;
    Localized<std::string_view> NpcName, TalkText;
};
void columns(Columns& c, const CDungeonDialogue& r);

// A kind of reward in the list that a stage's popup shows (DungeonBase::MemItemReward).
struct CDungeonItemRewardInfo {
    std::int32_t Index = 0;
    std::int32_t Icon = 0;
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CDungeonItemRewardInfo& r);

// Placement of a speaker's portrait. PosL is where it slides in from, PosR its final position; SizeStart is its scale
// on the left side, SizeEnd on the right.
struct CNpcTalkPosition {
    std::string_view TexName;
    glm::vec3 PosL{}, PosR{}, SizeStart{}, SizeEnd{};
};
void columns(Columns& c, const CNpcTalkPosition& r);

// A caption on a page of a picture story.
struct CWebToonTextData {
    std::int32_t Page = 0;
    std::int32_t TextNum = 0;
    std::array<std::int32_t, 2> Pos{};
    std::int32_t LineUp = 0;  // 1 left, 2 centre, 3 right
};
void columns(Columns& c, const CWebToonTextData& r);

// A reward for collecting a number of stars.
struct CStarData {
    std::uint32_t ID = 0, NextID = 0;
    Common::eStarType Type{};
    std::int32_t MaxValue = 0;
    std::uint32_t MailRewardCode = 0;
    std::int32_t IconNumber = 0;
    Localized<std::string_view> Title, Text;
};
void columns(Columns& c, const CStarData& r);

struct DungeonTables {
    DungeonTables();
    FirstRow<&DungeonBase::DungeonID> MemDungeonBaseData;
    FirstRow<&DungeonInfo::DungeonID> MemDungeonInfoData;
    FirstRow<&WorldData::WorldID> MemWorldData;
    FirstRow<&PartMapData::PartMapID> MemPartMapData;
    LastRow<&PartMapData::PartMapID> MemHellPartMapData;
    Groups<&ServerDungeonData::MemMapId> MemServerDungeonData;
    // [0]: the dialogues when a stage is entered, and those of quests; [1]: those before the wave with the boss
    std::array<Groups<&CDungeonDialogue::DungeonID>, 2> MemDungeonDialogueData;
    LastRow<&CDungeonItemRewardInfo::Index> MemDungeonItemRewardInfo;
    LastRow<&CNpcTalkPosition::TexName> MemNpcTalkData;
    Groups<&CWebToonTextData::Page> MemWebToonData;
    FirstRow<&CStarData::ID> MemStarData;

    DungeonBase* GetDungeonBaseData(std::uint32_t stage) const { return MemDungeonBaseData.find(stage); }
    int HighestPartMap(int world) const;  // the number of the last chapter that has story stages

    // Returns the rows of a stage, or nothing if it is unknown. Stage 0 stands for the progress of a new player: its
    // row leads to the first stage.
    std::span<ServerDungeonData* const> GetDungeonData(std::uint32_t stage) const;
    std::span<ServerDungeonData* const> GetDungeonMonsterDB(std::uint32_t stage) const {
        return MemServerDungeonData.group(stage);
    }
    std::vector<std::int32_t> GetDungeonMonster(std::uint32_t stage) const;  // without duplicates
    std::int32_t GetDungeonWaveCount(std::uint32_t stage) const;             // -1 for an unknown stage

    CStarData* GetStarData(std::uint32_t id) const { return MemStarData.find(id); }
    std::vector<CStarData*> GetStarDataList(Common::eStarType type) const;
};
