#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::SendItemEnchant(std::int64_t item, const Keys& materials) {
    Ask(C2G_ITEM_ENCHANT_REQ{.EnchantItemPK = item, .MaterialItemPKList = materials});
}

void ServerManager::SendItemUpGrade(std::int64_t item, int type) {
    Ask(C2G_ITEM_ADVANCE_REQ{.ItemPK = item, .Type = static_cast<std::int8_t>(type)});
}

void ServerManager::SendItemProduce(int type, std::int64_t first, std::int64_t second, std::int64_t stones,
                                    std::int64_t moreStones) {
    Ask(C2G_ITEM_PRODUCE_REQ{static_cast<std::int8_t>(type), first, second, stones, moreStones});
}
