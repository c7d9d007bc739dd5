#pragma once
#include "engine/log.h"
#include "engine/ordered_map.h"
#include "engine/singleton.h"
#include "protocol/records.h"

namespace Common {
struct SMailData {
    std::int64_t Pk = 0;
    std::string UserName;  // of the sender
    std::int32_t IconNumber = 0;
    std::int32_t Purpose = 0;
    std::int32_t RewardCode = 0;
    DateTime LimteTime;  // when it expires; it stays until the next list comes
};
}

// The player's mail box.
class CMailManager : public CSingleton<CMailManager> {
public:
    OrderedMap<std::int64_t, Common::SMailData> MemMailDataList;  // in the server's order
    bool MemAskMailData = false;                                  // the list was asked for
    bool MemSetMaillData = false;                                 // and that was answered

    void SetMailData(const std::vector<SMailBox>& list);
    void SetLoadAck(const C2G_MAILBOX_LOAD_ACK& ack);
    int GetMailCnt() const { return static_cast<int>(MemMailDataList.size()); }
    void Update() { notBuiltYet("taking all mails at once"); }
};
