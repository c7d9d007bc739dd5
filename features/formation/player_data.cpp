// Chooses the traveller, who lends the player a soldier once a day.
#include "app/news.h"
#include "features/formation/auto_fomation_mgr.h"
#include "protocol/records.h"

namespace {
void resetTraveller(bool hasHelped) {
    auto& manager = CAutoFomationMgr::GetInst();
    manager.SetSampleFriend();
    manager.MemSampleFriendUse = hasHelped;
}

const Listener loaded{News::playerLoaded,
                      [](const C2G_USER_DATA_ACK& data) { resetTraveller(data.UserData.dailybot == 1); }};
const Listener day{News::dayBegan, [](const C2G_DAILY_CLEAR_INFO_ACK&) { resetTraveller(false); }};
}
