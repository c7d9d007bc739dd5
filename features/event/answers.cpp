#include "battle/news.h"
#include "features/event/roulette.h"
#include "features/quest/event_manager.h"
#include "net/answer.h"
#include "ui/open_window.h"

namespace {
const Listener afterBattle{News::battleLeft, [] { server().SendEventReq(); }, 1};  // after the mail's listener

// The server sends these without a request.
const Answer<C2G_PLAY_EVENT_LOAD_ACK> loaded{[](auto& ack) { events().EventDataLoad(ack); }};
const Answer<C2G_PLAY_EVENT_UPDATE_ACK> changed{[](auto& ack) { events().EventDataUpdate(ack); }};
const Answer<C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK> played{[](auto& ack) { events().EventDungeonDataUpdate(ack); }};
const Answer<C2G_EC_NTF> newExchange{[](auto&) { events().InitEventType1(); }};
// An error code is ignored, since the player hasn't requested anything.
void growthReceived(const C2G_GROW_PACKAGE_LOAD_ACK& ack) { events().SetGrowPackageState(ack); }
const Answer<C2G_GROW_PACKAGE_LOAD_ACK> growth{growthReceived, growthReceived};

const Answer<C2G_PLAY_EVENT_AUREL_PIECE_REWARD_ACK> exchanged{[](auto& ack) { events().EventType1Ack(ack); }};
const Answer<C2G_PLAY_EVENT_LEVEL_UP_REWARD_ACK> levelReward{[](auto&) { events().EventType2Ack(); }};
const Answer<C2G_PLAY_EVENT_DUNGEON_REWARD_ACK> starReward{[](auto& ack) { events().EventDunRewardAck(ack); }};
const Answer<C2G_GROW_PACKAGE_REWARD_ACK> growthReward{[](auto& ack) { events().GetGrowPackageReward(ack); }};
const Answer<C2G_GOOGLE_QUEST_REWARD_ACK> platformReward{[](auto&) {}};

const Answer<C2G_PLAY_EVENT_SPIN_ROLLETE_ACK> spun{[](auto& ack) {
    auto* wheel = findOpenWindow<CGUIEventUI_Roulette>(CGUIEventUI_Roulette::className);
    if (!wheel) return;
    events().MemEventRoultte.BuyCnt = ack.Buy_count;
    wheel->SelectPosition(std::max(ack.Index, 0) - 1);
}};
}
