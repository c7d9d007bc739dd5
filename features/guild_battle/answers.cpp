#include "app/news.h"
#include "battle/result/answer.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/requests.h"
#include "net/answer.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

using Common::eSceneID::Frame_GuildBattle;

namespace {
const Answer<C2G_GUILD_BATTLE_TIME_NTF> hours{[](const auto& told) { guildBattle().SetBattleTime(told); }};

const Answer<C2G_GUILD_BATTLE_INFO_ACK> guildsTold{[](const auto& ack) {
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

const Answer<C2G_GUILD_BATTLE_RANK_ACK> seasonTold{[](const auto& ack) {
    guildBattle().SetRankInfo(ack.GuildBattleRank);
    windows().OpenWindow("CGUIGuildBattleRankPopup");
}};

const Answer<C2G_GUILD_BATTLE_OCCUPY_INFO_ACK> zonesTold{[](const auto& ack) {
    guildBattle().SetOccupy(ack.GuildOccupyInfo, ack.MyGuildScore, ack.EnemyGuildScore);
    windows().OpenWindow("CNGUIGuildBattleEnterUI");
}};

const Answer<C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_ACK> zoneTold{[](const auto& ack) {
    guildBattle().SetDefence(ack.GuildBattleDefence);
    windows().OpenWindow("CGUIGuildBattleEnterUI_Popup");
}};

const Answer<C2G_GUILD_BATTLE_START_ACK> begins{[](const auto& ack) {
    guildBattle().SetFightKeys(ack.fightcount, ack.fightcount_max);
    CGuildBattleManager::battleStart();
}};

// A zone is taken, or a fight's result. That shows with the notice that follows; one that comes late says nothing.
void occupied(const C2G_GUILD_BATTLE_OCCUPY_ACK&) {
    guildBattle().MemDelayTime = 30;
    if (IFrameBattle::awaitingAnswer(Frame_GuildBattle)) guildBattle().MemACKPacket = true;
    if (!guildBattle().wasFree) return;
    windows().ClouseWindow("CGUIGuildBattleEnterUI_Popup");
    notice(1446, 2627, 1448);
}
const Answer<C2G_GUILD_BATTLE_OCCUPY_ACK> taken{occupied, resultRefused(Frame_GuildBattle),
                                                noResult(Frame_GuildBattle)};

void showResult() {
    auto* frame = IFrameBattle::awaitingAnswer(Frame_GuildBattle);
    if (std::exchange(guildBattle().MemACKPacket, false) && frame) frame->StartBattleReward();
}
const Answer<C2G_GUILD_BATTLE_OCCUPY_NTF> zonesChanged{[](const auto& told) {
    guildBattle().SetOccupy(told.GuildOccupyInfo, told.myteamscore, told.otherteamscore);
    showResult();
}};
// The notice may have been lost with the link.
const Listener linkBack{News::linkIsBack, showResult};
}
