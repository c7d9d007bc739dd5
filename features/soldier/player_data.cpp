// Loads the collection books with the player's data.
#include "app/news.h"
#include "features/soldier/collection_manager.h"

static const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                                 CCollectionManager::GetInst().SetData(data.SoldierCollectionList,
                                                                       data.ItemCollectionList);
                             }};
