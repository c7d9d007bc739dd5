#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class CMailManager : public CSingleton<CMailManager> {
public:
    std::vector<SMailBox> mails;
    void SetMailData(const std::vector<SMailBox>& list) { mails = list; }
    void Update() {}
};
