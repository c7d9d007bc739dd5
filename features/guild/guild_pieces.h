#pragma once
#include "protocol/records.h"
#include "ui/cards.h"

// What the guild's windows share.

// Who somebody is, everywhere in a guild: face, level and name, and the rank. In a layout:
//   Member  -300,0          its left end
//     include member_card 0
class MemberCard : public Piece {
public:
    MemberCard() = default;
    MemberCard(Ref<Object> object) { put(std::move(object)); }
    void set(const SGuildMember& member);
    void setStranger(int leader, int level, const String& name);  // without a rank

protected:
    ItemCard MemIcon = at("Char_Icon");
    Ref<Picture> MemMark = at("Mark");
    Ref<Label> MemName = at("Name_Text");
};

// The same, and when they were last seen. "include seen_card".
class SeenCard : public MemberCard {
public:
    using MemberCard::MemberCard;
    void set(const SGuildMember& member);
    void showTime();  // each frame: it goes on

private:
    Ref<Label> MemTimeText = at("Time_Text");
    DateTime MemLastTime{};
};

// Shows somebody's soldiers and what these wear in the inventory's window, and closes all popups.
void visitMember(const SGuildMember& member);               // of the player's own guild
void visitStranger(std::int64_t user, const String& name);  // of another one, or of none

// A guild in a list, with "include guild_bar": its emblem, level and name, a button, and one that tells more.
struct GuildBar : Row {
    // Without a handler the button is grey.
    void set(const SGuildRequest& guild, int text, const OnClick& tapped);

    Ref<Picture> MemIcon = at("Icon");
    Ref<Label> MemLevel = at("Label_LV"), MemName = at("Label_Name");
    Ref<Picture> MemJoin = at("Btn_Join");
    Ref<Label> MemJoinText = at("Btn_Join/Label");
    Ref<Object> MemInfo = at("Btn_Info");
};

// Searches for a guild by its name; an empty field finds any that have room. "include guild_search".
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

void showEmblem(const Ref<Picture>& picture, int emblem);  // from 1

// Text that has grown too long is cut behind the letter that reaches the limit. ASCII counts 1, the rest 2.
std::string cutToSize(const std::string& text, int most);
void keepShort(const Ref<TextInput>& input, int most);
