#pragma once
#include <array>

#include "app/time_manager.h"
#include "data/limits.h"
#include "features/quest/star_data_manager.h"
#include "protocol/records.h"

struct CEventType1Data;

struct CEventData {
    EVENT_TYPE Type{};
    DateTime StartTime, EndTime;
    float EventValue = 0;  // a factor or a code, depending on the type
    int code() const;
};

// The exchange of coins for gifts.
struct CEventType1 {
    int ListCount = 0;                                // number of exchanges; at present, nothing reads it
    int CostValue = 0;                                // the player's coins
    std::vector<SEventDungeonRewardInfo> rewardInfo;  // the gifts, whose indices start at 1
};
// A reward for a player level.
struct CEventType2 {
    enum { ahead, ready, taken };
    int Value = 0, State = ahead;
};
// The growth package. Its first reward comes with the purchase.
struct CeventType3 {
    std::array<int, 6> State{};  // 0: not received
};
struct CEventRoultteType {
    int count = 0, BuyCnt = 0;  // the player's points; today's spins
};
struct CEventDungeon {
    static constexpr int clearsPerDay = Limits::festivalWins;
    std::array<int, 4> DunClearCnt{};  // today's wins, by group of stages
    int DunPlayCnt = 0;
    std::vector<CServerStarData> RewardInfo;
};

// A window that shows the progress of an event.
class EventDisplay {
public:
    virtual ~EventDisplay() = default;
    virtual void EventDataUpdate() = 0;
    static void redraw(const std::string& className);  // updates the window if it is open
};

// The server's events, and the player's progress in them.
class CEventManager : public CSingleton<CEventManager> {
public:
    std::vector<CEventData> MemEventList;
    void SettingServerData(const C2G_PROCESS_EVENT_ACK& ack);
    const CEventData* GetEventData(EVENT_TYPE type) const;  // the first running event of this type, or null
    bool CheckEvent(EVENT_TYPE type) const { return GetEventData(type) != nullptr; }
    float factor(EVENT_TYPE type) const { return CheckEvent(type) ? GetEventData(type)->EventValue : 1; }
    std::vector<CEventData> GetNowEventList() const;

    // Set by the lobby from the events that are running. At present, nothing reads MemDunFreeKey and MemCachaEvent.
    bool MemGoldenWeek = false, MemDunFreeKey = false, MemAncientCoin = false;
    int MemCachaEvent = 0, MemAncientEvent = 0;  // codes of the summon event and of the exchange of coins; 0: none

    // The free keys, which the player gets for waiting
    void SetServerDataSelect(const STR_KeyReward& reward);
    void SetKeyRewardInit();                                            // on a new day: back to the first step
    bool SetKeyGetTimeState() const;                                    // the next keys can be taken
    int ProgressCount() const { return MemProgressCount; }              // the current row in the table of free keys
    DateTime GetKeyRewardTime() const { return MemKeyRewardLastTime; }  // when its keys can be taken

    CEventType1 MemEventType1;
    std::vector<CEventType2> MemEventType2;  // in the order of their table
    CeventType3 MemEventType3;
    CEventRoultteType MemEventRoultte;
    CEventDungeon MemEventDungeon;
    int SelectEventType1Index = 0, SelectEventType2Index = 0;  // the slots requested last, from 0

    void EventDataLoad(const C2G_PLAY_EVENT_LOAD_ACK& ack);
    void EventDataUpdate(const C2G_PLAY_EVENT_UPDATE_ACK& ack);

    const CEventType1Data* exchangeRow(int slot) const;  // a gift of the running event, or null
    void EventType1DataUpdate(int count) { MemEventType1.CostValue = count; }
    void EventType1Ack(const C2G_PLAY_EVENT_AUREL_PIECE_REWARD_ACK& ack);
    void InitEventType1();  // called when a new exchange begins: clears the progress

    void EventType2DataUpdate(int level, int state);
    void EventType2Ack() const;

    void SetGrowPackageState(const C2G_GROW_PACKAGE_LOAD_ACK& ack);
    void GetGrowPackageReward(const C2G_GROW_PACKAGE_REWARD_ACK& ack);
    bool growthStepIsDue(int slot) const;  // true: package owned, level reached, reward not taken

    void EventDungeonDataUpdate(const C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK& ack);
    void EventDunRewardAck(const C2G_PLAY_EVENT_DUNGEON_REWARD_ACK& ack);
    void EventDunInit() { MemEventDungeon.DunClearCnt = {}; }  // on a new day
    CServerStarData* GetEventDunRewardState(int index);        // if the index is unknown: the last goal, or null
    int GetNowEventDunPlayRewardCode() const;                  // the current goal, or the last one; 0: none

    // True: something can be taken or paid for
    bool EventType2NewChack() const;
    bool CheckEventRoulette() const;
    bool CheckGrowPackageReward() const;
    static bool AccumulateBonusNewChack();

    // Not called by the game. True: something can be paid for.
    bool EventType1NewChack() const;
    static bool CaratPurchaseNewChack();

private:
    int MemProgressCount = 0;
    DateTime MemKeyRewardLastTime;

    void updateDungeon(const SPlayEventDungeon& dungeon);
};
inline CEventManager& events() { return CEventManager::GetInst(); }
