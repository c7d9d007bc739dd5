#include "features/social/mail_manager.h"

#include "app/news.h"

static const Listener eachFrame{News::frameRan, [] { CMailManager::GetInst().Update(); }, 1};
