#include "battle/versus_intro.h"
#include "data/tables.h"
#include "features/siege/match_data.h"
#include "player/player_manager.h"

namespace {
// Introduces the player and their opponent while a siege loads.
class CGUIBattleReady_BattleStartFX_Siege : public CVersusIntro {
    void fill() override {
        constexpr std::int64_t lowest = 1000;  // the lowest score shown for an opponent
        auto& siege = sieges();
        const auto& other = siege.GetDefensePlayerData();
        const auto& their = other.DuelUserData;
        show(MemTop, ownLeader(), player().Level, player().Nick, siege.MemScore, siege.MemRank);
        show(MemBottom, their.LeaderCode, their.PlayerLevel, their.PlayerName, std::max(other.Score, lowest),
             their.PlayerRank);
    }

    static void show(Side& side, std::uint32_t leader, int level, const std::string& name, std::int64_t score,
                     int rank) {
        const auto* tier = tables().GetSiegeTierData(score, rank);
        side.set(leader, level, name, tier ? tier->IconNum : 0);
        side.standing->text(score, GetString(3986));
    }
};

const WindowClass<CGUIBattleReady_BattleStartFX_Siege> known{"CGUIBattleReady_BattleStartFX_Siege"};
}
