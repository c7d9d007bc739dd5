#include "devserver/handler.h"

namespace Server {
namespace {
C2G_MAILBOX_LOAD_ACK list(World& world, User& user, const C2G_MAILBOX_LOAD_REQ&) { return mailList(world, user); }

const Handler handlers[] = {list};
}
}
