#include "app/define.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/result/versus_result.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "player/player_manager.h"

namespace {
constexpr BattleExit backToMap() { return {.town = Common::eReturnTown::GuildBattle}; }

// Shows how a fight for a zone has ended, and leads back to the map with the zones.
class GuildBattleResult : public VersusResult {
public:
    GuildBattleResult() : VersusResult(backToMap()) {}

private:
    Ref<Label> MemTxt = at("Ani/Board/Body/DG_Info/0Text");

    void Init() override { setExit("Ani/0Btn_Exit", backToMap()); }

    void Open() override {
        const auto* frame = IFrameBattle::current();
        const bool holdsZone = guildBattle().GetSelectGuildBattleInfo().user_pk == player().userpk;
        const bool timeIsLeft = Define::GuildBattleEndTIME - battle().MemSecond > 0;
        const bool won = frame && frame->outcome == IFrameBattle::Outcome::won;
        MemTxt->showText(won ? (holdsZone ? 2613 : 2614) : timeIsLeft ? 2615 : 2616);
        uncoverBattle();
    }
};
const WindowClass<GuildBattleResult> won{"CGuildBattleVictory"}, lost{"CGuildBattleLose"};
}
