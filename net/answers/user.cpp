#include "net/answer.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "tutorial/tutorial_manager.h"

namespace {
const Answer<C2G_USER_TUTORIAL_ACK> tutorial{
    [](const auto& ack) { CPlayerManager::GetInst().MemPlayerData.Tutorial = ack.SideTutorial; }};

const Answer<C2G_USER_TUTORIALQUEST_ACK> taskRewarded{
    [](const auto& ack) { CTutorialMngr::GetInst().ResultSetting(ack); },
    [](const auto& refused) {
        server().ErrorPopup(refused.Result);
        if (refused.Result == ERR_TUTORIALQUEST_ALREADYSUCCESS) CTutorialMngr::GetInst().ErrResultSetting();
    }};

const Answer<C2G_USER_ZENDESK_ACK> inquiry{[](const auto&) { notice(854, 4996, 1386); }};  // thank you

// Comes by itself. Without it the new level would show only after the next login.
const Answer<C2G_VIP_LEVELUP_ACK> vipLevel{[](const auto& ack) {
    auto& player = CPlayerManager::GetInst();
    player.MemPlayerData.VipLevel = ack.Vip_Level;
    player.MemPlayerData.VipExp = ack.Vip_Exp;
    if (!ack.KeyData.key_pk) return;
    player.SetKeyData(ack.KeyData);
    player.PlayerKey(ack.KeyData.key_count);
}};
}
