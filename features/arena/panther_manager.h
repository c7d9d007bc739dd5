#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class PantherManager : public CSingleton<PantherManager> {
public:
    bool m_CanSendRefresh = true;  // no request is under way
    DateTime receiptTime;          // of the next reward
    void SetPantherInfo(const SPanterData& told, int /*taken*/) { receiptTime = told.ReceiptTime; }
};
