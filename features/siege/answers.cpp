// Responses for the siege's lobby and the start of a siege. The workshop and the battle have files of their own.
#include "features/item/inventory_mngr.h"
#include "features/siege/loading.h"
#include "features/siege/match_data.h"
#include "features/social/friend_manager.h"
#include "net/answer.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"

namespace {
const Answer<C2G_SIEGE_MYDATA_ACK> standing{[](const auto& ack) {
    sieges().MyDataUpdate(ack);
    windows().OpenWindow("CGUISiegeUI_Ready");
}};
const Answer<C2G_SIEGE_RANKING_ACK> ranking{[](const auto& ack) { sieges().MatchTopRankingView(ack); }};
const Answer<C2G_SIEGE_BATTLERECORD_ACK> records{
    [](const auto& ack) { sieges().BattleRecordData(ack.SiegeBattleRecordDataList); }};
const Answer<C2G_SIEGE_BATTLEEND_NTF> besieged{[](const auto&) { sieges().ChackRecord = true; }};

const Answer<C2G_SIEGE_SEARCH_DETAIL_ACK> details{[](const auto& ack) {
    windows().ClouseWindow("CGUIMatchRankPopup");  // it would cover the soldiers
    friends().SiegeInfoDataSetting(ack);
    inventory().SetFriendSoldierInven();
    windows().OpenWindow("CGUIInventoryWin", std::string("Friend"));
}};

void startSiege(const C2G_SIEGE_STARTBATTLE_ACK& ack) {
    if (ack.SpendCarat == 1) CPlayerManager::GetInst().PlayerCash(ack.ChangeCash, ack.ChangeBuyCash);
    sieges().SelectMatchConverter(ack.MatchUser_Defence, ack.MatchUser_Soldier, ack.MatchUser_SoldierItem,
                                  ack.MatchUser_Rank);
    CFrameLoad_Warfare::begin();
}
void siegeRefused(const C2G_SIEGE_STARTBATTLE_ACK& ack) {
    if (ack.Result != ERR_SIEGE_BLOCK_PAUSETIME) return server().ErrorPopup(ack.Result);
    windows().ClouseWindow("CGUIMatchFormationAttack");
    notice(982, 2190);  // the sieges are closed for their weekly break
}
const Answer<C2G_SIEGE_STARTBATTLE_ACK> started{startSiege, siegeRefused};

const Answer<C2G_SIEGEKEY_RESET_ACK> keysFilled{[](const auto& ack) {
    CPlayerManager::GetInst().PlayerCash(ack.UpdateCash, ack.UpdateBuyCash);
    CPlayerManager::GetInst().SetKeyData(ack.KeyData);
}};
}
