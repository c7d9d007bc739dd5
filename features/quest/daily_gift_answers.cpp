#include "data/tables.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/event_attendance_check.h"
#include "features/quest/event_manager.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
const Answer<C2G_TR_ACCESSTIME_REWARD_ACK> timeOnline{[](const auto& ack) {
    if (ack.Item1_Value != 0) CAsscessTimeManager::GetInst().SetRewardAck(ack);
}};

const Answer<C2G_TR_KEYREWARD_REWARD_ACK> timeKey{[](const auto& ack) {
    constexpr int keys = 3;
    if (const auto* step = tables().MemKeyRewardData.find(events().ProgressCount()))
        windows().OpenWindow("CGUIOneBtValuePopup", keys, step->Key);
    events().SetServerDataSelect(ack.TR_KeyReward);
}};

// Tells the player why a welcome gift was refused. `ineligible` is the error for players who don't get this kind of
// gift, and `ineligibleText` is its text id.
template <ERR_CODE ineligible, int ineligibleText>
void refused(const auto& ack) {
    constexpr std::pair<ERR_CODE, int> refusals[] = {{ineligible, ineligibleText},
                                                     {ERR_NOT_REWARD_STATE_USER, 2582},
                                                     {ERR_ALREADY_REWARD_TODAY, 2573},
                                                     {ERR_NOFIND_REWARD, 2583}};
    for (auto& [code, text] : refusals)
        if (ack.Result == code) return void(notice(1843, text, 1844));
    server().ErrorPopup(ack.Result);
}

const Answer<C2G_NEWUSER_REWARD_ACK> newcomer{
    [](const auto& ack) { Welcome::newcomer.received(ack.Reward_Num, ack.Reward_Date); },
    [](const auto& ack) { refused<ERR_NOT_NEWUSER, 2581>(ack); }};
const Answer<C2G_COMEBACKUSER_REWARD_ACK> comeback{
    [](const auto& ack) { Welcome::comeback.received(ack.Reward_Num, ack.Reward_Date); },
    [](const auto& ack) { refused<ERR_NOT_COMEBACKUSER, 2580>(ack); }};

// The gifts taken so far, sent with the player's data.
const Answer<C2G_USER_DATA_NEW_ATTENDANCE_ACK> newcomerGifts{[](const auto& ack) {
    CPlayerManager::GetInst().NewUserRewardNum = ack.NewUser_RewardNum;
    CPlayerManager::GetInst().NewUserRewardTime = ack.NewUser_RewardDate;
}};
const Answer<C2G_USER_DATA_REWARD_ATTENDANCE_ACK> comebackGifts{[](const auto& ack) {
    CPlayerManager::GetInst().ReturnUserRewardNum = ack.Comeback_RewardNum;
    CPlayerManager::GetInst().ReturnUserRewardTime = ack.Comeback_RewardDate;
}};
}
