#include "devserver/story.h"

#include "data/stage_id.h"
#include "devserver/rules.h"

namespace Server::Story {
namespace {
bool isTutorial(std::int32_t stage) { return stage >= 1100001 && stage <= 1100003; }
}

std::int32_t nextStage(std::int32_t stage) {
    const auto rows = tables().GetDungeonMonsterDB(stage);
    return rows.empty() ? 0 : rows.front()->MemNextID;
}

bool isStage(std::int32_t stage) {
    const auto* base = tables().GetDungeonBaseData(stage);
    return base && base->Type <= Common::eMapType::Boss && !tables().GetDungeonMonsterDB(stage).empty();
}

bool isHell(std::int32_t stage) {
    return std::ranges::any_of(tables().MemHellPartMapData, [&](auto& map) {
        return std::ranges::count(map.PartMapInDungeonID, static_cast<std::uint32_t>(stage)) > 0;
    });
}

bool isOpen(const User& user, std::int32_t stage) {
    const auto leadsThere = [&](const SClearDungoenData& won) {
        if (won.mapid == gate && stage == firstOfWorld2) return true;
        return std::ranges::any_of(tables().GetDungeonMonsterDB(won.mapid),
                                   [&](auto* enemy) { return std::cmp_equal(enemy->MemNextID, stage); });
    };
    return stage == first || stage == StageId::firstHell || isTutorial(stage) ||
           find(user.data.DungeonDataList, &SClearDungoenData::mapid, stage) ||
           std::ranges::any_of(user.data.DungeonDataList, leadsThere);
}

SClearDungoenData recordWin(User& user, std::int32_t stage, int stars, int seconds, DateTime now,
                            const std::function<Key()>& nextPk) {
    if (isTutorial(stage)) stage += 1000;
    auto& records = user.data.DungeonDataList;
    auto* record = find(records, &SClearDungoenData::mapid, stage);
    if (!record) record = &records.emplace_back(SClearDungoenData{user.pk(), nextPk(), stage});
    if (stars > record->star) {
        if (!isHell(stage)) user.data.StarData.dungeon_count += stars - record->star;
        record->star = static_cast<std::int8_t>(stars);
    }
    ++record->clearcount;
    record->cleartimetick = static_cast<std::int16_t>(seconds);
    record->cleartime = now;
    if (!isHell(stage)) user.own().last_clear_dungeon = stage;
    return *record;
}

}
