#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendMailBoxLoad() { sayNotBuiltYet("mail"); }
void ServerManager::SendReciveMail(std::int64_t) { sayNotBuiltYet("mail"); }
