#include "app/news.h"
#include "battle/result/answer.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/requests.h"
#include "net/answer.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

using Common::eSceneID::Frame_GuildBattle;

namespace {
const Answer<C2G_GUILD_BATTLE_TIME_NTF> hours{[](const auto& ntf) { guildBattle().SetBattleTime(ntf); }};

const Answer<C2G_GUILD_BATTLE_INFO_ACK> guildsReceived{[](const auto& ack) {
    guildBattle().SetFightKeys(ack.fightcount, ack.fightcount_max);
    guildBattle().SetGuildBattleInfo(ack.GuildBattleInfo, ack.GuildBattleJoinMember);
    windows().OpenWindow("CNGUIGuildBattleReadyUI");
}};

const Answer<C2G_GUILD_BATTLE_DEFENCE_SETTING_ACK> defencePlaced{[](const auto&) {
    using enum Common::eFormationSlot;
    roster().SetFormation(GuildBattleDef, roster().GetFormation(GuildBattlePlan));
    roster().SetFormationTap(GuildBattleDef, roster().GetFormationTap(GuildBattlePlan));
    roster().SaveFormationData();
    windows().ClouseWindow("CGUIGuildBattleFormationDefence");
    SendGuildBattleInfo();
}};

const Answer<C2G_GUILD_BATTLE_RANK_ACK> rankingReceived{[](const auto& ack) {
    guildBattle().SetRankInfo(ack.GuildBattleRank);
    windows().OpenWindow("CGUIGuildBattleRankPopup");
}};

const Answer<C2G_GUILD_BATTLE_OCCUPY_INFO_ACK> zonesReceived{[](const auto& ack) {
    guildBattle().SetOccupy(ack.GuildOccupyInfo, ack.MyGuildScore, ack.EnemyGuildScore);
    windows().OpenWindow("CNGUIGuildBattleEnterUI");
}};

const Answer<C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_ACK> zoneReceived{[](const auto& ack) {
    guildBattle().SetDefence(ack.GuildBattleDefence);
    windows().OpenWindow("CGUIGuildBattleEnterUI_Popup");
}};

const Answer<C2G_GUILD_BATTLE_START_ACK> started{[](const auto& ack) {
    guildBattle().SetFightKeys(ack.fightcount, ack.fightcount_max);
    CGuildBattleManager::battleStart();
}};

// The response to taking a free zone, or to the result of a fight. If a battle still waits for its result, the next
// notification about the zones (zonesChanged) shows it.
void occupied(const C2G_GUILD_BATTLE_OCCUPY_ACK&) {
    guildBattle().MemDelayTime = 30;
    if (IFrameBattle::awaitingResponse(Frame_GuildBattle)) guildBattle().MemACKPacket = true;
    if (!guildBattle().zoneWasFree) return;
    windows().ClouseWindow("CGUIGuildBattleEnterUI_Popup");
    notice(1446, 2627, 1448);  // the zone belongs to the player
}
const Answer<C2G_GUILD_BATTLE_OCCUPY_ACK> taken{occupied, onRefusedResult(Frame_GuildBattle),
                                                onInvalidResult(Frame_GuildBattle)};

void showResult() {
    auto* frame = IFrameBattle::awaitingResponse(Frame_GuildBattle);
    if (std::exchange(guildBattle().MemACKPacket, false) && frame) frame->StartBattleReward();
}
const Answer<C2G_GUILD_BATTLE_OCCUPY_NTF> zonesChanged{[](const auto& ntf) {
    guildBattle().SetOccupy(ntf.GuildOccupyInfo, ntf.myteamscore, ntf.otherteamscore);
    showResult();
}};
// The notification may have been lost with the connection.
const Listener reconnected{News::reconnected, showResult};
}
