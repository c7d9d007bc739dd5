// What the end of a siege is told.
#include "battle/result/answer.h"
#include "data/tables.h"
#include "features/siege/frame_warfare.h"
#include "features/siege/match_data.h"
#include "net/answer.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"

namespace {
// Numbers are totals, and what a siege has changed shows before they are taken over.
void ended(const C2G_SIEGE_ENDBATTLE_ACK& ack) {
    SiegeResult result{.honor = ack.ChangeHonor - player().Honor,
                       .score = ack.ChangeScore - static_cast<int>(sieges().MemScore)};
    for (auto& stack : ack.ChangeMaterialItem) {
        const auto* item = stack.item_pk ? tables().GetBaseItem(stack.item_code) : nullptr;
        if (!item) continue;
        result.materials.push_back({item->IconNumber, stack.itemcount - store().GetStoneItemCount(stack.item_code)});
        store().AddNewStoneItem(stack);
    }
    CPlayerManager::GetInst().PlayerHonor(ack.ChangeHonor);
    sieges().MatchAttCount = ack.Siege_AtkCount;
    sieges().MemScore = ack.ChangeScore;
    if (auto* siege = dynamic_cast<CFrameWarfare*>(IFrameBattle::awaitingAnswer(Common::eSceneID::Frame_Warfare)))
        siege->StartBattleReward(std::move(result));
}

const auto nothing = noResult(Common::eSceneID::Frame_Warfare);
const Answer<C2G_SIEGE_ENDBATTLE_ACK> result{ended, [](const auto&) { nothing(); }, nothing};
}
