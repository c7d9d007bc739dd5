#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class CEventManager : public CSingleton<CEventManager> {
public:
    std::vector<SInGameEvent> running;
    void SettingServerData(const C2G_PROCESS_EVENT_ACK& ack) { running = ack.Process_Event; }
};
