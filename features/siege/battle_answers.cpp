// The response to a siege's result.
#include "battle/result/answer.h"
#include "features/siege/frame_warfare.h"
#include "features/siege/match_data.h"
#include "net/answer.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"

namespace {
void ended(const C2G_SIEGE_ENDBATTLE_ACK& ack) {
    CPlayerManager::GetInst().PlayerHonor(ack.ChangeHonor);
    sieges().MatchAttCount = ack.Siege_AtkCount;
    sieges().MemScore = ack.ChangeScore;
    for (auto& stack : ack.ChangeMaterialItem) ownItems().AddNewStoneItem(stack);
    if (auto* siege = dynamic_cast<CFrameWarfare*>(IFrameBattle::awaitingResponse(Common::eSceneID::Frame_Warfare)))
        siege->StartBattleReward(ack);
}

const auto leaveSiege = onInvalidResult(Common::eSceneID::Frame_Warfare);
const Answer<C2G_SIEGE_ENDBATTLE_ACK> result{ended, [](const auto&) { leaveSiege(); }, leaveSiege};
}
