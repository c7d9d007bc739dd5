#include "app/time_manager.h"
#include "battle/news.h"
#include "features/social/mail_manager.h"
#include "features/social/requests.h"
#include "net/answer.h"

namespace {
const Listener afterBattle{News::battleLeft, SendMailBoxLoad};

// Also sent without a request, with each new mail.
void listed(const C2G_MAILBOX_LOAD_ACK& ack) {
    CMailManager::GetInst().SetLoadAck(ack);
    CTimeManager::GetInst().SetServerTime(ack.ServerTime.ticks);
}
// If the list is requested again too soon, the known one is kept.
void notListed(const C2G_MAILBOX_LOAD_ACK& ack) {
    if (ack.Result != ERR_MAILBOX_NOT_TIME) server().ErrorPopup(ack.Result);
}
const Answer<C2G_MAILBOX_LOAD_ACK> list{listed, notListed};

// A mail is skipped if there is no room for its item. If a mail no longer exists, the list is out of date. It is
// requested again, since that mail would end every attempt to take all.
void notTaken(const C2G_MAILBOX_REWARDGET_ACK& ack) {
    if (ack.Result == ERR_ITEM_INVEN_OVER && CMailManager::GetInst().skipRefused(ack.Result)) return;
    CMailManager::GetInst().EndAllRecieve(true);
    server().ErrorPopup(ack.Result);
    if (ack.Result == ERR_MAILBOX_NONEXISTENT) SendMailBoxLoad();
}
void endRun() { CMailManager::GetInst().EndAllRecieve(true); }
const Answer<C2G_MAILBOX_REWARDGET_ACK> taken{[](auto& ack) { CMailManager::GetInst().ReciveMail(ack); }, notTaken,
                                              endRun};
}
