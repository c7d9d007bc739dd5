#pragma once
#include "app/time_manager.h"
#include "protocol/records.h"

struct CEventData {
    EVENT_TYPE Type{};
    DateTime StartTime, EndTime;
    float EventValue = 0;  // a factor or a code, by the type
    int code() const;
};

// The server's events, and how far the player is with them.
class CEventManager : public CSingleton<CEventManager> {
public:
    std::vector<CEventData> MemEventList;
    void SettingServerData(const C2G_PROCESS_EVENT_ACK& ack);
    const CEventData* GetEventData(EVENT_TYPE type) const;  // the first of that type that runs now, or null
    std::vector<CEventData> GetNowEventList() const;

    // What the lobby has last made of the list
    bool MemGoldenWeek = false, MemDunFreeKey = false, MemAncientCoin = false;
    int MemCachaEvent = 0, MemAncientEvent = 0;

    // The keys that time brings
    void SetServerDataSelect(const STR_KeyReward& told);
    void SetKeyRewardInit();          // a new day: they begin with the first step
    bool SetKeyGetTimeState() const;  // the next ones can be taken

    struct {
        int count = 0, BuyCnt = 0;  // points held; spins made
    } MemEventRoultte;
    struct {
        std::array<int, 4> DunClearCnt{};  // today, in each group of stages
    } MemEventDungeon;
    struct {
        std::array<int, 6> State{};  // of each step of the growth package; 0: not received
    } MemEventType3;
    bool CheckGrowPackageReward() const;  // a step of it can be taken
    bool CheckEventRoulette() const;      // the wheel can be spun
    bool EventType2NewChack() const;      // a reward for a level can be taken
    void EventDunInit();                  // a new day: the event's dungeons can be cleared anew

private:
    int MemProgressCount = 0;       // the step of the keys' table
    DateTime MemKeyRewardLastTime;  // when its wait is over
};
