#include "features/social/mail_manager.h"

#include "app/news.h"

static const Listener eachFrame{News::frameRan, [] { CMailManager::GetInst().Update(); }, 1};

void CMailManager::SetMailData(const std::vector<SMailBox>& list) {
    MemMailDataList.clear();
    for (auto& mail : list)
        MemMailDataList.add(mail.mailbox_pk, {mail.mailbox_pk, mail.sendusername.value_or(""), mail.sendusericon,
                                              mail.purpose, mail.rewardcode, mail.remaintime});
    notBuiltYet("the lists of the open mail box");
}

void CMailManager::SetLoadAck(const C2G_MAILBOX_LOAD_ACK& ack) {
    SetMailData(ack.Mail);
    MemAskMailData = false;
    MemSetMaillData = true;
}
