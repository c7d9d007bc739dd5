#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class CEventManager : public CSingleton<CEventManager> {
public:
    std::vector<SInGameEvent> running;
    void SettingServerData(const C2G_PROCESS_EVENT_ACK& ack) { running = ack.Process_Event; }

    STR_KeyReward keyReward;  // how far the player is with the keys that time brings
    void SetServerDataSelect(const STR_KeyReward& told) { keyReward = told; }
};
