#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
C2G_MAILBOX_LOAD_ACK listMails(World& world, User& user, const C2G_MAILBOX_LOAD_REQ&) { return mailList(world, user); }

C2G_MAILBOX_REWARDGET_ACK takeMail(World& world, User& user, const C2G_MAILBOX_REWARDGET_REQ& request) {
    auto& mails = user.data.MailBoxDataList;
    const auto mail = require(find(mails, &SMailBox::mailbox_pk, request.Mailbox_pk), ERR_MAILBOX_NONEXISTENT);
    require(mail.remaintime > world.now, ERR_MAILBOX_NONEXISTENT);
    std::erase_if(mails, [&](auto& one) { return one.mailbox_pk == mail.mailbox_pk; });

    // The needed room is known only after grant(). If there isn't enough, the refusal takes the reward back.
    const auto before = user;
    const auto got = grant(world, user, Gift::ofMail(mail.rewardcode));
    if (got.items.size() > 1)
        throw std::logic_error("a mail brings several items, but the response has room for only one");
    requireRoom(before, static_cast<int>(got.soldiers.size()), static_cast<int>(got.items.size()));

    constexpr int chest = 6;  // the game reads ItemData only if the reward has this type
    const auto kind = got.items.empty() ? tables().GetMailRewardData(mail.rewardcode)->Type : chest;
    return {.Mailbox_pk = mail.mailbox_pk,
            .Type = static_cast<std::int8_t>(kind),
            .Value = got.total,
            .SoldierData = got.soldier(),
            .ItemData = got.item(),
            .MaterialItemData = got.stack};
}

const Handler handlers[] = {listMails, takeMail};
}
}
