#include "app/time_manager.h"
#include "battle/news.h"
#include "features/social/mail_manager.h"
#include "features/social/requests.h"
#include "net/answer.h"

namespace {
const Listener afterBattle{News::battleLeft, SendMailBoxLoad};

// Also comes by itself, with each new mail.
void listed(const C2G_MAILBOX_LOAD_ACK& ack) {
    CMailManager::GetInst().SetLoadAck(ack);
    CTimeManager::GetInst().SetServerTime(ack.ServerTime.ticks);
}
// Asked too soon, the list that is held stands.
void notListed(const C2G_MAILBOX_LOAD_ACK& ack) {
    if (ack.Result != ERR_MAILBOX_NOT_TIME) server().ErrorPopup(ack.Result);
}
const Answer<C2G_MAILBOX_LOAD_ACK> list{listed, notListed};

// A mail for which there is no room stays. One that has expired in the meantime would end every run: the list is out of
// date.
void notTaken(const C2G_MAILBOX_REWARDGET_ACK& ack) {
    if (ack.Result == ERR_ITEM_INVEN_OVER && CMailManager::GetInst().passOver(ack.Result)) return;
    CMailManager::GetInst().EndAllRecieve(true);
    server().ErrorPopup(ack.Result);
    if (ack.Result == ERR_MAILBOX_NONEXISTENT) SendMailBoxLoad();
}
void endRun() { CMailManager::GetInst().EndAllRecieve(true); }
const Answer<C2G_MAILBOX_REWARDGET_ACK> taken{[](auto& ack) { CMailManager::GetInst().ReciveMail(ack); }, notTaken,
                                              endRun};
}
