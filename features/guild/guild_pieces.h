#pragma once
#include "protocol/records.h"
#include "ui/cards.h"

// Parts that the guild's windows share.

// A member with face, level and name, and the mark of their rank. In a layout, its position is that of its left end:
//   Member  -300,0
//     include member_card 0
class MemberCard : public Piece {
public:
    MemberCard() = default;
    MemberCard(Ref<Object> object) { put(std::move(object)); }
    void set(const SGuildMember& member);
    void setStranger(int leader, int level, const String& name);  // for somebody without a rank

protected:
    ItemCard MemIcon = at("Char_Icon");
    Ref<Picture> MemMark = at("Mark");
    Ref<Label> MemName = at("Name_Text");
};

// A member card that also shows when the member was last online. "include seen_card".
class SeenCard : public MemberCard {
public:
    using MemberCard::MemberCard;
    void set(const SGuildMember& member);
    void showTime();  // call it every frame

private:
    Ref<Label> MemTimeText = at("Time_Text");
    DateTime MemLastTime{};
};

// Requests a player's soldiers and equipment, which the inventory window then shows, and closes all popups.
void visitMember(const SGuildMember& member);               // a member of the player's own guild
void visitStranger(std::int64_t user, const String& name);  // a player in another guild or without a guild

// "include guild_bar": a guild in a list, with emblem, level, name, a button to join or cancel, and one for details.
struct GuildBar : Row {
    // `text` is the id of the button's text. Without a handler the button is grey.
    void set(const SGuildRequest& guild, int text, const OnClick& tapped);

    Ref<Picture> MemIcon = at("Icon");
    Ref<Label> MemLevel = at("Label_LV"), MemName = at("Label_Name");
    Ref<Picture> MemJoin = at("Btn_Join");
    Ref<Label> MemJoinText = at("Btn_Join/Label");
    Ref<Object> MemInfo = at("Btn_Info");
};

// "include guild_search": searches for guilds by name. An empty field finds guilds that have room.
class GuildSearch : public Piece {
public:
    GuildSearch(Ref<Object> object) { put(std::move(object)); }
    void Init();
    void Update();
    void clear() { MemInput->value(""); }

private:
    void search();
    Ref<TextInput> MemInput = at("Input");
    Ref<Label> MemButtonText = at("Button/Label");
};

void showEmblem(const Ref<Picture>& picture, int emblem);  // emblems start at 1; 0: none

// Cuts a text after the letter that reaches the limit. ASCII letters count as 1, most emoji as 4, others as 2.
std::string cutToSize(const std::string& text, int limit);
void limitLength(const Ref<TextInput>& input, int limit);
