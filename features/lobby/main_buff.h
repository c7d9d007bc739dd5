#pragma once
#include "engine/widgets.h"
#include "features/quest/event_manager.h"

// A row of icons for the bonuses that the player has now: from the monthly pass, the guild's skills and the server's
// events. A tap opens a bubble with the details. The layout has "include buff_panel".
class CMainBuff : public Piece {
public:
    void Start(Ref<Object> root);
    void Chack();     // called every frame
    void closeAll();  // closes all bubbles

private:
    struct Set : Piece {
        Ref<Picture> icon = at("Texture");
        Ref<Object> bubble = at("Info");
        Ref<Object> background = at("Info/Sprite");
        Ref<Label> title = at("Info/Name_Label");
        Ref<Label> text = at("Info/Info_Label");
        // nameSize and infoSize are the ids of texts whose font sizes are used. An infoSize of 0 changes nothing.
        void write(std::string_view name, int nameSize, std::string_view info, int infoSize);
    };

    Ref<Grid> MemBuffGrid = at("Grid");
    Ref<Object> MemBlock = at("Block");
    Pieces<Set, 2> MemOwnSet{at("Grid/{}Set"), 1};
    Set &MemVipSet = MemOwnSet[0], &MemGuildBuffSet = MemOwnSet[1];
    Pieces<Set, 18> MemEventSet{at("Grid/{}Set"), 3};

    std::vector<CEventData> MemNowEventList;
    int MemEventIndex = -1;  // the event whose bubble is open; -1: none

    void touchPass();
    void touchGuild();
    void EventTouch(int index);
    void writeEvent();
    void closeEvent();
    void block(bool on);
};

// Describes an event, with its percentage. If it makes something cheaper, that is the percentage saved.
std::string eventInfo(const CEventData& event);
