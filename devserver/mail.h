#pragma once
#include "devserver/world.h"

namespace Server {
struct Gift;

// Mails a reward of the table "mailrewarddata", from the castle or from another user. The game hears of it by itself.
void post(World& world, User& user, std::int32_t reward, const User* from = nullptr);
void post(World& world, User& user, const Gift& gift);  // by the reward that is just this, else directly

SMailBox makeMail(std::int32_t reward, Key pk, DateTime now);
C2G_MAILBOX_LOAD_ACK mailList(const World& world, const User& user);  // without those that have expired

}
