#pragma once
#include "engine/log.h"
#include "engine/singleton.h"
#include "protocol/records.h"

class CMailManager : public CSingleton<CMailManager> {
public:
    std::vector<SMailBox> mails;
    void SetMailData(const std::vector<SMailBox>& list) {
        mails = list;
        notBuiltYet("the order of mails");
    }
    int GetMailCnt() const { return static_cast<int>(mails.size()); }
    void Update() { notBuiltYet("mails that expire"); }
};
