#pragma once
#include <array>

#include "app/time_manager.h"
#include "features/special/panther_reward.h"
#include "protocol/records.h"

// The hall that hands out one of three hidden rewards every few hours.
class PantherManager : public CSingleton<PantherManager> {
public:
    enum class Phase { NONE = -1, eStanByGet, eCanGetIt, eAfterGet };
    Phase m_NowPhase = Phase::NONE;
    DateTime m_ReceiptTime;     // of the next free take
    DateTime m_NextChangeTime;  // until then the board lies open after a take
    std::array<PantherReward, 3> m_Reward;
    int m_Getting = 0;  // the board lies open after: 1 a first take, 2 a further one
    bool m_PantherTutorial_EffectEnd = false;
    bool m_CanSendRefresh = true;

    void SetPantherInfo(const SPanterData& told, int getindex);
    void SetPantherData(const C2G_PANTER_RECEIPT_ACK& ack);
    void Update();  // in the lobby alone
};
inline PantherManager& hall() { return PantherManager::GetInst(); }
