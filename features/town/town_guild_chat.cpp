#include "features/town/town_guild_chat.h"

#include <fmt/ranges.h>

#include "features/social/chat_manager.h"
#include "ui/window_manager.h"

void CNGUITownGuildChat::Init(Object* obj_) {
    put(obj_);
    MemTween->forward();
    at("Tap")->onClick([this] { TapDelegate(); });
    at("BG")->onClick([] {
        chat().MemChatMode = CChatManager::guild;
        windows().OpenWindow("CGUIChatting");
    });
}

void CNGUITownGuildChat::Update() {
    MemUpArrow->show(!State);
    MemDownArrow->show(State);
    const auto lines = chat().GetTownText();
    MemChatText->text(fmt::format("{}", fmt::join(lines, "\n")));
    MemHint->show(lines.empty());
}

void CNGUITownGuildChat::TapDelegate() {
    State = !State;
    State ? MemTween->forward() : MemTween->back();
}
