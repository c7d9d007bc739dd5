#pragma once
#include <deque>
#include <optional>

#include "engine/singleton.h"
#include "player/all_result_data.h"
#include "protocol/records.h"

struct CMailRewardData;

namespace Common {
enum class eMailItemType {
    Key = 1,
    Gold,
    Honor,
    Cash,
    SoldierGacha,
    ItemGacha,
    Item,
    Gallon,
    OtherGacha,
    BuyCash = 15,
    ArenaPoint = 19,
    Trophy,
    AurelLight,
    WeekTicket
};
enum class eMailPurposeType { Event, Friend, Check, Tutorial };

struct SMailData {
    std::int64_t Pk = 0;
    std::string UserName;  // of the sender
    std::int32_t IconNumber = 0;
    std::int32_t Purpose = 0;
    std::int32_t RewardCode = 0;
    DateTime LimteTime;  // when it expires; the next list removes it

    const CMailRewardData& reward() const;
    eMailItemType kind() const;
};
}

// The player's mails, each with one reward. Takes the rewards, one by one or all at once.
class CMailManager : public CSingleton<CMailManager> {
public:
    using Mails = std::vector<Common::SMailData>;

    void SetMailData(const std::vector<SMailBox>& list);  // leaves out mails with unknown rewards
    void SetLoadAck(const C2G_MAILBOX_LOAD_ACK& ack) { SetMailData(ack.Mail); }

    int GetMailCnt() const { return static_cast<int>(MemMailDataList.size()); }
    bool CheckMailPk(std::int64_t pk) const;
    Mails GetMailList_byType(int tab) const;  // tab 1: all others, 2: summons, 3: keys, 4: honor

    void ReciveMail(const C2G_MAILBOX_REWARDGET_ACK& ack);

    // Takes the rewards one after the other, except summons, and shows the total at the end.
    void AllRecieveMail(const Mails& mails);
    // Skips the refused mail and goes on with the next. False: AllRecieveMail isn't in progress.
    bool skipRefused(int refusal);
    void EndAllRecieve(bool showTotal);  // ends the taking, also early; `showTotal`: shows the total so far
    void Update();

private:
    void scheduleNext();
    void requestNext();

    Mails MemMailDataList;  // in the server's order

    bool MemIsAllRecive = false;
    std::deque<std::int64_t> MemReciveList;       // not taken yet
    std::optional<CAllResultData> AllResultData;  // the total so far; empty: nothing was taken
    int refusalCode = 0;                          // why the last skipped mail was refused; 0: none was
    bool MemDelayUpdate = false;                  // a pause before the next mail
    float MemDelayTime = 0;
};
