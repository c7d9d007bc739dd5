#pragma once
#include "engine/tween.h"

// The guide, who slides in from the side and speaks. Her text is typed out: a tap completes it, and the next tap
// continues. A layout adds her with "include guide".
class CTutorialNPCView : public Piece {
public:
    CTutorialNPCView(Ref<Object> object) { put(std::move(object)); }

    void ViewNPC(std::string line);          // sets what she says next
    void HideNPC(bool speaks, int dir = 1);  // true: she appears and speaks; false: she disappears. dir -1: mirrored
    void NpcAniStart();                      // plays her entrance
    void placeHigh(bool high);               // true: moves her to the upper half of the screen
    void ProgressTxt();                      // types the text; call every frame
    bool CanNext();                          // call on a tap: completes the text, or returns true if it was complete
    Object& TouchEventObj() const { return *MemTouchObject; }

private:
    void typeTo(std::size_t end);

    Ref<Object> MemTouchObject = at("Text_Bg");
    Ref<Label> MemManualText = at("Text_Bg/Label_Contents");
    Ref<Object> MemNpc = at("NPC"), pointer = at("Text_Bg/Pointer");
    Ref<Motion> slideIn = at("NPC"), fadeIn = at("NPC/Figure");
    std::string MemText;
    std::size_t MemStreamIndex = 0;
    bool MemTextStream = false;
    float MemPrintTime = 0;
};
