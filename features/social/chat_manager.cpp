#include "features/social/chat_manager.h"

#include "app/news.h"

static const Listener makesRoom{News::windowOpened, [] { CChatManager::GetInst().CloseDisplay(); }};
