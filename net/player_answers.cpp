// Messages about the player that can come at any time, in any scene.
#include "app/news.h"
#include "app/time_manager.h"
#include "net/answer.h"
#include "player/player_manager.h"

namespace {
const Answer<C2G_DAILY_CLEAR_INFO_ACK> newDay{[](const auto& ack) {
    player().MemOneDayInitTime = ack.NextTime;
    News::dayBegan.announce(ack);
}};

// Sets the clock first. If the clock were late, keys that are already full would seem to be still refilling, and the
// player would lose those above the limit.
const Answer<C2G_KEY_LOAD_ACK> keys{[](const auto& ack) {
                                        CTimeManager::GetInst().SetServerTime(ack.ServerTime.ticks);
                                        CPlayerManager::GetInst().SetKeyData(ack.KeyData);
                                    },
                                    [](const auto&) {}};

// The server sends this when the player reaches a new VIP level.
const Answer<C2G_VIP_LEVELUP_ACK> vipLevel{[](const auto& ack) {
    auto& player = CPlayerManager::GetInst();
    player.MemPlayerData.VipLevel = ack.Vip_Level;
    player.MemPlayerData.VipExp = ack.Vip_Exp;
    if (!ack.KeyData.key_pk) return;
    player.SetKeyData(ack.KeyData);
    player.PlayerKey(ack.KeyData.key_count);
}};
}
