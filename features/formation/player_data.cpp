// What the server tells of the lent soldier when it tells of the player.
#include "app/news.h"
#include "features/formation/auto_fomation_mgr.h"
#include "protocol/records.h"

static const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                                 CAutoFomationMgr::GetInst().MemSampleFriendUse = data.UserData.dailybot == 1;
                             }};
