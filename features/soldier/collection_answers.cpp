// Messages about the collection book, which the server sends without a request.
#include "features/soldier/collection_manager.h"
#include "net/answer.h"

static const Answer<C2G_ITEM_COLLECTION_ACK> itemsCollected{
    [](const auto& ack) { CCollectionManager::GetInst().InsertItemCollection(ack); }};

static const Answer<C2G_SOLDIER_COLLECTION_ACK> soldiersCollected{
    [](const auto& ack) { CCollectionManager::GetInst().InsertSoldierCollection(ack); }};

// Registered only so that a refusal is shown to the player.
static const Answer<C2G_REWARD_COLLECTION_ACK> rewarded{[](const auto&) {}};
