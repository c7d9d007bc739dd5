#include "battle/versus_intro.h"
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"

namespace {
// Introduces the player and their opponent while an arena battle loads.
class CGUIBattleReady_BattleStartFX : public CVersusIntro {
    void fill() override {
        const auto &own = arena().MemArenaData, &other = arena().MemArenaEnemyData;
        show(MemTop, own, ownLeader());
        show(MemBottom, other, arena().GetMatchList().LeaderCode);
    }

    static void show(Side& side, const ArenaData& player, std::uint32_t leader) {
        const auto* tier = tables().GetArenaData(player.S_Rank);
        side.set(leader, player.Lv, player.Name.value_or(""), tier ? tier->RankIcon : 0);
        side.standing->text(player.Rank ? std::to_string(player.Rank) : "--", GetString(3454));
    }
};

const WindowClass<CGUIBattleReady_BattleStartFX> known{"CGUIBattleReady_BattleStartFX"};
}
