#include "features/item/growth/craft_skill_book.h"
#include "features/item/growth/item_upgrade.h"
#include "features/town/factory.h"
#include "net/answer.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/open_window.h"

namespace {
void showResult(eItemUpgradeTab operation, std::int64_t item) {
    if (auto* window = findOpenWindow<NGUIItemUpgrade>("NGUIItemUpgrade")) window->CompleteAck(operation, item);
}

const Answer<C2G_ITEM_ENCHANT_ACK> strengthened{[](const auto& ack) {
    for (const auto pk : ack.DeleteItemPKList) ownItems().DeleteItem(pk);
    ownItems().AddItemList({ack.ItemData}, false);
    CPlayerManager::GetInst().PlayerGold(ack.ChangeMoney);
    showResult(eItemUpgradeTab::Strengthen, 0);
}};

const Answer<C2G_ITEM_ADVANCE_ACK> promoted{[](const auto& ack) {
    ownItems().AddItemList({ack.ChangeItem}, false);
    CPlayerManager::GetInst().PlayerGold(ack.ChangeMoney);
    showResult(eItemUpgradeTab::Promotion, ack.ChangeItem.item_pk);
}};

const Answer<C2G_ITEM_PRODUCE_ACK> produced{[](const auto& ack) {
    ownItems().ItemProduceAdd(ack);
    const auto item = ownItems().GetAllItem(ack.NewItem.item_pk);
    if (!item) return;
    if (auto* factory = findOpenWindow<CNGUITownGuildFactory>("CNGUITownGuildFactory"))
        return factory->StartEffect(item);
    if (!item->IsSkillBook()) return;
    if (auto* workshop = findOpenWindow<NGUIItemCraftSkillBook>("NGUIItemCraftSkillBook"))
        workshop->PromotionCompleteAct(item->ItemPk);
    else
        showResult(eItemUpgradeTab::CraftSkillBook, item->ItemPk);
}};
}
