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
    float EventValue = 0;  // a factor or a code, by the type
    int code() const;
};

// The exchange of old coins.
struct CEventType1 {
    int ListCount = 0;
    int CostValue = 0;                                // the coins held
    std::vector<SEventDungeonRewardInfo> rewardInfo;  // its rows count from 1
};
// A reward for a player level.
struct CEventType2 {
    enum { ahead, ready, taken };
    int Value = 0, State = ahead;
};
// The growth package. Its first step comes with the purchase.
struct CeventType3 {
    std::array<int, 6> State{};  // 0: not received
};
struct CEventRoultteType {
    int count = 0, BuyCnt = 0;  // points held; spins made
};
struct CEventDungeon {
    static constexpr int clearsADay = Limits::festivalWins;
    std::array<int, 4> DunClearCnt{};  // today, in each group of stages
    int DunPlayCnt = 0;
    std::vector<CServerStarData> RewardInfo;
};

// A window that shows how far the player is with an event.
class EventDisplay {
public:
    virtual ~EventDisplay() = default;
    virtual void EventDataUpdate() = 0;
    static void redraw(const std::string& className);  // if it is open
};

// The server's events, and how far the player is with them.
class CEventManager : public CSingleton<CEventManager> {
public:
    std::vector<CEventData> MemEventList;
    void SettingServerData(const C2G_PROCESS_EVENT_ACK& ack);
    const CEventData* GetEventData(EVENT_TYPE type) const;  // the first of that type that runs now, or null
    bool CheckEvent(EVENT_TYPE type) const { return GetEventData(type) != nullptr; }
    float factor(EVENT_TYPE type) const { return CheckEvent(type) ? GetEventData(type)->EventValue : 1; }
    std::vector<CEventData> GetNowEventList() const;

    // What the lobby has last made of the list
    bool MemGoldenWeek = false, MemDunFreeKey = false, MemAncientCoin = false;
    int MemCachaEvent = 0, MemAncientEvent = 0;

    // The keys that time brings
    void SetServerDataSelect(const STR_KeyReward& told);
    void SetKeyRewardInit();                                            // a new day: they begin with the first step
    bool SetKeyGetTimeState() const;                                    // the next ones can be taken
    int ProgressCount() const { return MemProgressCount; }              // the step of the keys' table
    DateTime GetKeyRewardTime() const { return MemKeyRewardLastTime; }  // when its wait is over

    CEventType1 MemEventType1;
    std::vector<CEventType2> MemEventType2;  // in the order of their table
    CeventType3 MemEventType3;
    CEventRoultteType MemEventRoultte;
    CEventDungeon MemEventDungeon;
    int SelectEventType1Index = 0, SelectEventType2Index = 0;  // the slots that were last asked for, from 0

    void EventDataLoad(const C2G_PLAY_EVENT_LOAD_ACK& ack);
    void EventDataUpdate(const C2G_PLAY_EVENT_UPDATE_ACK& ack);

    const CEventType1Data* exchangeRow(int slot) const;  // of the running event, or null
    void EventType1DataUpdate(int count) { MemEventType1.CostValue = count; }
    void EventType1Ack(const C2G_PLAY_EVENT_AUREL_PIECE_REWARD_ACK& ack);
    void InitEventType1();  // another exchange has begun

    void EventType2DataUpdate(int level, int state);
    void EventType2Ack() const;

    void SetGrowPackageState(const C2G_GROW_PACKAGE_LOAD_ACK& ack);
    void GetGrowPackageReward(const C2G_GROW_PACKAGE_REWARD_ACK& ack);
    bool growthStepIsDue(int slot) const;  // owned, reached and not received

    void EventDungeonDataUpdate(const C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK& ack);
    void EventDunRewardAck(const C2G_PLAY_EVENT_DUNGEON_REWARD_ACK& ack);
    void EventDunInit() { MemEventDungeon.DunClearCnt = {}; }  // a new day
    CServerStarData* GetEventDunRewardState(int index);        // else the last one; null without any
    int GetNowEventDunPlayRewardCode() const;                  // the goal worked on, or the last; 0 without any

    // Something can be taken, or afforded
    bool EventType1NewChack() const;
    bool EventType2NewChack() const;
    bool CheckEventRoulette() const;
    bool CheckGrowPackageReward() const;
    static bool AccumulateBonusNewChack();
    static bool CaratPurchaseNewChack();

private:
    int MemProgressCount = 0;
    DateTime MemKeyRewardLastTime;

    void dungeonTold(const SPlayEventDungeon& told);
};
inline CEventManager& events() { return CEventManager::GetInst(); }
