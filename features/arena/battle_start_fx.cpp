#include "battle/versus_intro.h"
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"

namespace {
class CGUIBattleReady_BattleStartFX : public CVersusIntro {
    void fill() override {
        const auto &own = arena().MemArenaData, &other = arena().MemArenaEnemyData;
        show(MemTop, own, ownLeader());
        show(MemBottom, other, arena().GetMatchList().LeaderCode);
    }

    static void show(Side& side, const ArenaData& who, std::uint32_t leader) {
        const auto* band = tables().GetArenaData(who.S_Rank);
        side.set(leader, who.Lv, who.Name.value_or(""), band ? band->RankIcon : 0);
        side.standing->text(who.Rank ? std::to_string(who.Rank) : "--", GetString(3454));
    }
};

const WindowClass<CGUIBattleReady_BattleStartFX> known{"CGUIBattleReady_BattleStartFX"};
}
