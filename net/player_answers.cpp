// What the server tells of the player by itself, in any scene.
#include "app/news.h"
#include "app/time_manager.h"
#include "net/answer.h"
#include "player/player_manager.h"

namespace {
const Answer<C2G_DAILY_CLEAR_INFO_ACK> midnight{[](const auto& ack) {
    player().MemOneDayInitTime = ack.NextTime;
    News::dayBegan.tell(ack);
}};

// The clock first: by one that lags, keys that have just become full would lose their surplus.
const Answer<C2G_KEY_LOAD_ACK> keys{[](const auto& ack) {
                                        CTimeManager::GetInst().SetServerTime(ack.ServerTime.ticks);
                                        CPlayerManager::GetInst().SetKeyData(ack.KeyData);
                                    },
                                    [](const auto&) {}};

// Without it the new level would show only after the next login.
const Answer<C2G_VIP_LEVELUP_ACK> vipLevel{[](const auto& ack) {
    auto& player = CPlayerManager::GetInst();
    player.MemPlayerData.VipLevel = ack.Vip_Level;
    player.MemPlayerData.VipExp = ack.Vip_Exp;
    if (!ack.KeyData.key_pk) return;
    player.SetKeyData(ack.KeyData);
    player.PlayerKey(ack.KeyData.key_count);
}};
}
