#pragma once
#include <array>

#include "app/time_manager.h"
#include "features/special/panther_reward.h"
#include "protocol/records.h"

// The panther hall, which gives the player one of three hidden rewards every few hours.
class PantherManager : public CSingleton<PantherManager> {
public:
    enum class Phase {
        NONE = -1,
        eStanByGet,  // waiting for the next free card
        eCanGetIt,   // a free card can be taken
        eAfterGet    // a card was taken, and all three are revealed
    };
    Phase m_NowPhase = Phase::NONE;
    DateTime m_ReceiptTime;     // when the next free card can be taken
    DateTime m_NextChangeTime;  // after a take: when the cards are turned face down again
    std::array<PantherReward, 3> m_Reward;
    int m_Getting = 0;  // cards taken since the cards were last face down: 0, 1 or 2
    // At present, nothing reads these.
    bool m_PantherTutorial_EffectEnd = false;  // a card was taken, and its effect is over
    bool m_CanSendRefresh = true;              // a request for new rewards may be sent

    void SetPantherInfo(const SPanterData& data, int getindex);  // `getindex`: the new value of m_Getting
    void SetPantherData(const C2G_PANTER_RECEIPT_ACK& ack);      // a card was taken
    void Update();                                               // every frame, but only in the lobby
};
inline PantherManager& hall() { return PantherManager::GetInst(); }
