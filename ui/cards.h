#pragma once
#include "ui/reward.h"
#include "ui/rows.h"

struct CItem;
struct CItemData;
struct CSoldierDataBase;
struct MercenaryBase;

// Dims an icon that can't be selected, or a soldier that has fallen. It still receives touches.
void dim(Object& icon, bool on = true);

// Shows a button in grey while `on` is false. It can still be tapped, so that it can say what is missing.
void showReady(Object& button, bool on, const char* face = "button_gold");

// The base of soldier and item cards. A card is a row of a list, a part of a row, or stands alone:
//   GridRows<SoldierCard> MemList = at("Body/List");   SoldierCard MemTarget = at("Body/Target");
// Filling a card removes all its marks and its dimming, so a reused row only has to set the marks that it needs.
class Card : public Row {
public:
    Card() = default;
    Card(Ref<Object> object) { put(std::move(object)); }

    void setEmpty(std::string_view hint = "");  // an empty slot, with a faint picture of what belongs there
    void setLocked();                           // a slot that has to be bought first
    void dim(bool on = true) { ::dim(object(), on); }

    Ref<Picture> icon = at("Icon");
    Ref<Label> stars = at("Stars");
    Ref<Label> enchant = at("Enchant");
    Ref<Object> chosen = at("Cover");  // golden rim: selected, or the target
    Ref<Object> check = at("Check");   // tick: selected for use or sale, in the edited formation, or already received
    Ref<Object> lock = at("Lock");     // locked by the player, to prevent its loss
    Ref<Object> newMark = at("New");

protected:
    void reset(std::string_view face);
    void fill(int cell, unsigned grade, int enchantment);
    virtual void clear() = 0;  // resets what only this kind of card has

private:
    Ref<Picture> face_ = at("");
};

// The layout "include soldier_card": 120x160, with face, role, stars, name, "+n" and level.
class SoldierCard : public Card {
public:
    using Card::Card;
    void set(const CSoldierDataBase& soldier);
    void set(const MercenaryBase& kind, int enchantment = 0, int level = 0);  // 0 is not shown
    void hitPoints(float share);                                              // shows a bar; at 0 the card is dimmed

    Ref<Label> name = at("Name");
    Ref<Label> level = at("Level");
    Ref<Label> note = at("Note");  // replaces the name: what the soldier gives as material
    Ref<Object> leader = at("Leader");
    Ref<Object> entry = at("Entry");  // mark for soldiers in a formation

private:
    void clear() override;
    Ref<Picture> role_ = at("Role");
    Ref<Object> health_ = at("Health");
    Ref<Picture> bar_ = at("Health/Bar");
};

// The layout "include item_card": 96x96, with icon, stars, "+n" and amount. Also shows any reward, even a soldier.
class ItemCard : public Card {
public:
    using Card::Card;
    void set(const CItem& item);
    void set(const CItemData& kind, int enchantment = 0);
    void set(const Reward& reward, int enchantment = 0);

    Ref<Label> amount = at("Amount");

private:
    void clear() override { amount->text(""); }
};

// Returns the stars of a grade: "★★★".
std::string starsOf(unsigned grade);

// Returns a soldier's full name: "Leaf, Archer of the Greenway".
std::string fullName(const MercenaryBase& kind);

inline bool MemName_NotCode = true;  // if false, names in the collection and the achievements include their codes
