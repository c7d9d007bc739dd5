#include "features/quest/achievement_window.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/player_manager.h"

namespace {
// The server sends this without a request.
const Answer<C2G_UPDATE_ACHIEVEMEN_ACK> progress{[](const auto& ack) { achievements().AchievementUpDate(ack); }};

void refused(const C2G_ACHIEVEMENT_REWARD_ACK& ack) {
    achievements().m_RewardVP = 0;
    server().ErrorPopup(ack.Result);
}
const Answer<C2G_ACHIEVEMENT_REWARD_ACK> reward{[](const auto& ack) { achievements().ResultSetting(ack); }, refused};

// The player's VP have been transferred to the outside item market.
const Answer<C2G_ACHIEVEMENT_VELMORA_REWARD_ACK> points{[](const auto&) {
    CPlayerManager::GetInst().MemVP = 0;
    if (auto* window = CNGUIAchievement::opened()) window->SetVP();
    notice(854, 96702);  // the points are at the market now
}};
}
