#include "features/guild_battle/loading.h"

#include "features/guild_battle/guild_battle_manager.h"

CFrameLoad_Opponent::Way CFrameLoad_GuildBattle::way() const {
    const auto* stage = CGuildBattleManager::stageOf(guildBattle().MemMapIdx);
    return {Common::eFormationSlot::GuildBattleAtt, guildBattle().MemDefenceInfo.Soldier,
            std::string(stage ? stage->ResourceName[0] : ""), stage ? stage->DungeonID : 0,
            Common::eSceneID::Frame_GuildBattle};
}
