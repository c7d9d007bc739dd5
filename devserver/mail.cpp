#include "devserver/mail.h"

#include "devserver/goods.h"
#include "devserver/hooks.h"
#include "devserver/rules.h"

namespace Server {
namespace {
const FillIn fillMails{[](const World& world, const User& user, C2G_USER_DATA_ACK& data) {
    data.MailBoxDataList = mailList(world, user).Mail;
}};

const Changed sendNewMails{[](World& world, const User& before, User& user) {
    auto& mails = user.data.MailBoxDataList;
    std::erase_if(mails, [&](auto& mail) { return mail.remaintime <= world.now; });
    std::erase_if(user.senders, [&](auto& sender) { return !find(mails, &SMailBox::mailbox_pk, sender.first); });
    const auto isNew = [&](auto& mail) {
        return !find(before.data.MailBoxDataList, &SMailBox::mailbox_pk, mail.mailbox_pk);
    };
    if (std::ranges::any_of(mails, isNew)) world.send(user, mailList(world, user));
}};
}

SMailBox makeMail(std::int32_t reward, Key pk, DateTime now) {
    const auto* kind = tables().GetMailRewardData(reward);
    if (!kind) throw std::runtime_error("the table mailrewarddata has no reward " + std::to_string(reward));
    return {.mailbox_pk = pk,
            .sendusername = "Hearthmarch",
            .purpose = static_cast<std::int8_t>(kind->PurposeCode),
            .rewardcode = reward,
            .remaintime = now + std::chrono::days(30)};
}

void sendMail(World& world, User& user, std::int32_t reward, const User* from) {
    const auto& mail = user.data.MailBoxDataList.emplace_back(makeMail(reward, world.nextPk(), world.now));
    if (from) user.senders[mail.mailbox_pk] = from->pk();
}

void sendMail(World& world, User& user, const Gift& gift) {
    if (gift.amount <= 0) return;
    for (auto& reward : tables().MemMailRewared)
        if (Gift::ofMail(reward.Code) == gift) return sendMail(world, user, reward.Code);
    grant(world, user, gift);  // no mail has just this reward; an exception here could block the player's login
}

C2G_MAILBOX_LOAD_ACK mailList(const World& world, const User& user) {
    C2G_MAILBOX_LOAD_ACK list{.ServerTime = world.now};
    for (auto mail : user.data.MailBoxDataList) {
        if (const auto sender = user.senders.find(mail.mailbox_pk); sender != user.senders.end())
            if (const auto* from = world.findUser(sender->second)) mail.sendusername = from->own().nickname;
        if (mail.remaintime > world.now) list.Mail.push_back(std::move(mail));
    }
    return list;
}

}
