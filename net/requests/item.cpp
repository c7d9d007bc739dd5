#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendItemInvenAdd() { sayNotBuiltYet("items"); }
