#include "features/guild_battle/loading.h"

#include "features/guild_battle/guild_battle_manager.h"

CFrameLoad_Opponent::Setup CFrameLoad_GuildBattle::setup() const {
    const auto* stage = CGuildBattleManager::stageOf(guildBattle().MemMapIdx);
    return {Common::eFormationSlot::GuildBattleAtt, guildBattle().MemDefenceInfo.Soldier,
            std::string(stage ? stage->ResourceName[0] : ""), stage ? stage->DungeonID : 0,
            Common::eSceneID::Frame_GuildBattle};
}
