// Chooses the traveller, who lends the player a soldier once a day.
#include "app/news.h"
#include "features/formation/auto_fomation_mgr.h"
#include "protocol/records.h"

namespace {
void travellerComes(bool hasHelped) {
    auto& lender = CAutoFomationMgr::GetInst();
    lender.SetSampleFriend();
    lender.MemSampleFriendUse = hasHelped;
}

const Listener loaded{News::playerLoaded,
                      [](const C2G_USER_DATA_ACK& data) { travellerComes(data.UserData.dailybot == 1); }};
const Listener day{News::dayBegan, [](const C2G_DAILY_CLEAR_INFO_ACK&) { travellerComes(false); }};
}
