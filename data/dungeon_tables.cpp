#include "data/dungeon_tables.h"

#include "data/tower_floors.h"

DungeonTables::DungeonTables() = default;

void columns(Columns& c, const DungeonBase& r) {
    c("stage", r.DungeonID);
    c("type", r.Type);
    c.list("stars", r.StarID);
    c("maps", r.ResourceName);
    c("effect", r.MapEffect);
    c.list("angles", r.CharAngle);
    c("pos", r.StagePos);
    c.list("soldiers", r.MemCharReward);
    c.list("items", r.MemItemReward);
    c("npc", r.MemNpcTextures);
    c("name", r.DungeonName);
    c("story", r.Story);
    c("reward", r.Reward);
    c("starTurns", r.Star_Trun);
}

void columns(Columns& c, const WorldData& r) {
    c("world", r.WorldID);
    c("name", r.WorldName);
    c("partMaps", r.WorldInPartMapCount);
}

void columns(Columns& c, const PartMapData& r) {
    c("partMap", r.PartMapID);
    c.list("stages", r.PartMapInDungeonID);
    c("map", r.ResourceName);
    c("name", r.PartMapName);
}

void columns(Columns& c, const ServerDungeonData& r) {
    c("stage", r.MemMapId);
    c("wave", r.MemWave);
    c("place", r.MemMonsterPosition);
    c("monster", r.MemMonsterCode);
    c("level", r.MemMonsterLevel);
    c("drop", r.MemDropMoney);
    c("exp", r.MemEXP);
    c("minGold", r.MemMinGold);
    c("maxGold", r.MemMaxGold);
    c("next", r.MemNextID);
    c("draw", r.MemGachaCode);
    c("hell", r.MemHell);
    c("boss", r.MemBoss);
    c("bossSize", r.BossSize);
    c("bossHeight", r.BossHeight);
    c("keys", r.KeyValue);
}

void columns(Columns& c, const DungeonInfo& r) {
    c("stage", r.DungeonID);
    c.list("monsters", r.MonsterID);
    c("exp", r.EXP);
    c.list("gold", r.Money);
    c.list("next", r.NextID);
    c("draw", r.GachaCode);
}

void columns(Columns& c, const CDungeonDialogue& r) {
    c("id", r.DungeonID);
    c("portrait", r.TexName);
    c("side", r.PositionType);
    c("next", r.Order);
    c("speaker", r.NpcName);
    c("text", r.TalkText);
}

void columns(Columns& c, const CDungeonItemRewardInfo& r) {
    c("index", r.Index);
    c("icon", r.Icon);
    c("text", r.Text);
}

void columns(Columns& c, const CNpcTalkPosition& r) {
    c("portrait", r.TexName);
    c("left", r.PosL);
    c("right", r.PosR);
    c("startSize", r.SizeStart);
    c("endSize", r.SizeEnd);
}

void columns(Columns& c, const CWebToonTextData& r) {
    c("page", r.Page);
    c("text", r.TextNum);
    c.list("pos", r.Pos);
    c("align", r.LineUp);
}

void columns(Columns& c, const CStarData& r) {
    c("id", r.ID);
    c("next", r.NextID);
    c("type", r.Type);
    c("stars", r.MaxValue);
    c("reward", r.MailRewardCode);
    c("icon", r.IconNumber);
    c("title", r.Title);
    c("text", r.Text);
}

const char* faultOf(const DungeonBase& r) {
    return isTowerFloor(r) && r.MemCharReward.empty()
               ? "a floor of the destiny tower needs the icon of its reward in the column \"soldiers\""
               : nullptr;
}
bool finishRow(DungeonBase& r) { return !faultOf(r); }

// A single digit can't be the id of a stage.
bool finishRow(ServerDungeonData& r) { return r.MemMapId >= 10; }

int DungeonTables::HighestPartMap(int world) const {
    int highest = 0;
    for (auto& stage : MemDungeonBaseData)
        if (stage.Type <= Common::eMapType::Boss && std::to_string(stage.DungeonID)[0] - '0' == world)
            highest = std::max<int>(highest, stage.DungeonID % 10000 / 1000);
    return highest;
}

std::span<ServerDungeonData* const> DungeonTables::GetDungeonData(std::uint32_t stage) const {
    static ServerDungeonData beginning{.MemNextID = 1101001};
    static ServerDungeonData* const rows[] = {&beginning};
    return stage ? GetDungeonMonsterDB(stage) : rows;
}

std::vector<std::int32_t> DungeonTables::GetDungeonMonster(std::uint32_t stage) const {
    std::vector<std::int32_t> codes;
    for (auto row : GetDungeonMonsterDB(stage))
        if (!std::ranges::count(codes, row->MemMonsterCode)) codes.push_back(row->MemMonsterCode);
    return codes;
}

std::int32_t DungeonTables::GetDungeonWaveCount(std::uint32_t stage) const {
    const auto rows = GetDungeonMonsterDB(stage);
    return rows.empty() ? -1 : rows.back()->MemWave;
}

std::vector<CStarData*> DungeonTables::GetStarDataList(Common::eStarType type) const {
    std::vector<CStarData*> goals;
    for (auto& goal : MemStarData)
        if (goal.Type == type) goals.push_back(&goal);
    return goals;
}
