#pragma once
#include "devserver/world.h"

namespace Server {
struct Gift;

// Mails a reward of the table "mailrewarddata", in the name of another user or, by default, of the game itself. A
// Changed hook in mail.cpp sends the new mails to the game.
void sendMail(World& world, User& user, std::int32_t reward, const User* from = nullptr);
void sendMail(World& world, User& user, const Gift& gift);  // uses the matching reward; without one, grants it directly

SMailBox makeMail(std::int32_t reward, Key pk, DateTime now);
C2G_MAILBOX_LOAD_ACK mailList(const World& world, const User& user);  // without expired mails

}
