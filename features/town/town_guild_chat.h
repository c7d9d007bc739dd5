#pragma once
#include "engine/tween.h"
#include "engine/widgets.h"

// Shows the last lines of the guild's chat in a corner of the town. Its tab slides it away and back, and a touch opens
// the chat.
class CNGUITownGuildChat : public Piece {
public:
    void Init(Object* obj_);
    void Update();  // every frame

private:
    void TapDelegate();

    Ref<Motion> MemTween = at("");
    Ref<Object> MemUpArrow = at("Tap/Arrow_Up"), MemDownArrow = at("Tap/Arrow_Down");
    Ref<Label> MemChatText = at("Chatting_Text");
    Ref<Object> MemHint = at("Hint");
    bool State = true;  // the lines are visible, not slid away
};
