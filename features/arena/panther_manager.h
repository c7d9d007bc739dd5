#pragma once
#include "app/time_manager.h"
#include "protocol/records.h"

// The hall that hands out a reward every few hours.
class PantherManager : public CSingleton<PantherManager> {
public:
    enum class Phase { NONE = -1, eStanByGet, eCanGetIt };
    Phase m_NowPhase = Phase::NONE;
    DateTime m_ReceiptTime;        // of the next reward
    bool m_CanSendRefresh = true;  // no request is under way

    void SetPantherInfo(const SPanterData& told, int /*taken*/) {
        m_ReceiptTime = told.ReceiptTime;
        m_NowPhase = Phase::eStanByGet;
        Update();
    }
    void Update() {
        if (m_NowPhase == Phase::eStanByGet && m_ReceiptTime <= CTimeManager::GetInst().GetNowTime())
            m_NowPhase = Phase::eCanGetIt;
    }
};
