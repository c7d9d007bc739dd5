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
    DateTime LimteTime;  // when it expires; it stays until the next list comes

    const CMailRewardData& reward() const;
    eMailItemType kind() const;
};
}

// The player's mails, each with one reward, and the taking of them.
class CMailManager : public CSingleton<CMailManager> {
public:
    using Mails = std::vector<Common::SMailData>;

    void SetMailData(const std::vector<SMailBox>& list);  // without those whose reward the tables lack
    void SetLoadAck(const C2G_MAILBOX_LOAD_ACK& ack) { SetMailData(ack.Mail); }

    int GetMailCnt() const { return static_cast<int>(MemMailDataList.size()); }
    bool CheckMailPk(std::int64_t pk) const;
    Mails GetMailList_byType(int tab) const;  // 1 the rest, 2 summons, 3 keys, 4 honor

    void ReciveMail(const C2G_MAILBOX_REWARDGET_ACK& ack);

    // Takes one after the other, but for summons, and tells the sum at the end.
    void AllRecieveMail(const Mails& mails);
    bool passOver(int refusal);     // the mail that was refused stays, and those behind it come; false: none was asked
    void EndAllRecieve(bool tell);  // also early; `tell`: what it has brought so far
    void Update();

private:
    void goOn();
    void askForNext();

    Mails MemMailDataList;  // in the server's order

    bool MemIsAllRecive = false;
    std::deque<std::int64_t> MemReciveList;       // still to be taken
    std::optional<CAllResultData> AllResultData;  // from the first that was
    int refused = 0;                              // why the last one stays that was passed over
    bool MemDelayUpdate = false;                  // the pause between two
    float MemDelayTime = 0;
};
