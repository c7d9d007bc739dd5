#include "features/formation/board_display.h"

#include "app/news.h"
#include "ui/window_manager.h"

static const Listener refresh{News::boardUpgraded, [] {
                                  for (auto& name : windows().MemOpenList)
                                      if (auto* display = windows().find<BoardDisplay>(name)) display->TapUpdate();
                              }};
