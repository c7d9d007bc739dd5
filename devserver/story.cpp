#include "devserver/story.h"

#include "devserver/rules.h"

namespace Server::Story {
namespace {
bool isLesson(std::int32_t stage) { return stage >= 1100001 && stage <= 1100003; }
}

std::int32_t after(std::int32_t stage) {
    const auto rows = tables().GetDungeonMonsterDB(stage);
    return rows.empty() ? 0 : rows.front()->MemNextID;
}

bool isStage(std::int32_t stage) {
    const auto* base = tables().GetDungeonBaseData(stage);
    return base && base->Type <= Common::eMapType::Boss && !tables().GetDungeonMonsterDB(stage).empty();
}

bool isOpen(const User& user, std::int32_t stage) {
    return stage == first || isLesson(stage) || std::ranges::any_of(user.data.DungeonDataList, [&](auto& won) {
               return won.mapid == stage || after(won.mapid) == stage || (won.mapid == gate && stage == firstOfWorld2);
           });
}

SClearDungoenData recordWin(User& user, std::int32_t stage, int stars, int seconds, DateTime now,
                            const std::function<Key()>& nextPk) {
    if (isLesson(stage)) stage += 1000;
    auto& records = user.data.DungeonDataList;
    auto* record = find(records, &SClearDungoenData::mapid, stage);
    if (!record) record = &records.emplace_back(SClearDungoenData{user.pk(), nextPk(), stage});
    if (stars > record->star) {
        user.data.StarData.dungeon_count += stars - record->star;
        record->star = static_cast<std::int8_t>(stars);
    }
    ++record->clearcount;
    record->cleartimetick = static_cast<std::int16_t>(seconds);
    record->cleartime = now;
    user.own().last_clear_dungeon = stage;
    return *record;
}

}
