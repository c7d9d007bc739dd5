#include "features/guild_battle/loading.h"

#include "features/guild_battle/guild_battle_manager.h"

CFrameLoad_Opponent::Way CFrameLoad_GuildBattle::way() const {
    const auto* place = CGuildBattleManager::place(guildBattle().MemMapIdx);
    return {Common::eFormationSlot::GuildBattleAtt, guildBattle().MemDefenceInfo.Soldier,
            std::string(place ? place->ResourceName[0] : ""), place ? place->DungeonID : 0,
            Common::eSceneID::Frame_GuildBattle};
}
