#pragma once
#include "engine/tween.h"

// "include guide": the guide slides in from a side, and what she says is typed out. A touch completes the line; the
// next one goes on.
class CTutorialNPCView : public Piece {
public:
    CTutorialNPCView(Ref<Object> object) { put(std::move(object)); }

    void ViewNPC(std::string line);          // what she is going to say
    void HideNPC(bool speaks, int dir = 1);  // true: she comes and says it; dir -1: mirrored
    void NpcAniStart();                      // she comes once more
    void rise(bool high);                    // she stands in the upper half of the screen
    void ProgressTxt();                      // every frame
    bool CanNext();                          // touched: may the lesson go on?
    Object& TouchEventObj() const { return *MemTouchObject; }

private:
    void typeTo(std::size_t end);

    Ref<Object> MemTouchObject = at("Text_Bg");
    Ref<Label> MemManualText = at("Text_Bg/Label_Contents");
    Ref<Object> MemNpc = at("NPC"), pointer = at("Text_Bg/Pointer");
    Ref<Motion> slides = at("NPC"), appears = at("NPC/Figure");
    std::string MemText;
    std::size_t MemStreamIndex = 0;
    bool MemTextStream = false;
    float MemPrintTime = 0;
};
