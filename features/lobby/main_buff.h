#pragma once
#include "engine/widgets.h"
#include "features/quest/event_manager.h"

// The bonuses that work for the player now, as a row of icons: the monthly pass, the guild's skills, the server's
// events. A touch opens a bubble that tells more. Its layout is "include buff_panel".
class CMainBuff : public Piece {
public:
    void Start(Ref<Object> root);
    void Chack();     // every frame
    void closeAll();  // the bubbles

private:
    struct Set : Piece {
        Ref<Picture> icon = at("Texture");
        Ref<Object> bubble = at("Info");
        Ref<Object> face = at("Info/Sprite");
        Ref<Label> title = at("Info/Name_Label");
        Ref<Label> text = at("Info/Info_Label");
        void write(std::string_view name, int nameSize, std::string_view info, int infoSize);
    };

    Ref<Grid> MemBuffGrid = at("Grid");
    Ref<Object> MemBlock = at("Block");
    Pieces<Set, 2> MemOwnSet{at("Grid/{}Set"), 1};
    Set &MemVipSet = MemOwnSet[0], &MemGuildBuffSet = MemOwnSet[1];
    Pieces<Set, 18> MemEventSet{at("Grid/{}Set"), 3};

    std::vector<CEventData> MemNowEventList;
    int MemEventIndex = -1;  // whose bubble is open

    void touchPass();
    void touchGuild();
    void EventTouch(int index);
    void writeEvent();
    void closeEvent();
    void block(bool on);
};

// What an event does, with its percentage; of those that make something cheaper, what it saves.
std::string eventInfo(const CEventData& event);
