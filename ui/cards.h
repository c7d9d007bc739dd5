#pragma once
#include "ui/reward.h"
#include "ui/rows.h"

struct CItem;
struct CItemData;
struct CSoldierDataBase;
struct MercenaryBase;

// Shows that something can't be picked, or has fallen. It still takes touches.
void dim(Object& icon, bool on = true);

// A button is grey until it can act. A tap tells what is missing.
void showReady(Object& button, bool on, const char* face = "button_gold");

// What the cards of soldiers and items share. A card is a list's row, a part of one, or stands alone:
//   GridRows<SoldierCard> MemList = at("Body/List");   SoldierCard MemTarget = at("Body/Target");
// Whatever fills a card takes away all its marks and its dimming, so a recycled row sets only those that it needs.
class Card : public Row {
public:
    Card() = default;
    Card(Ref<Object> object) { put(std::move(object)); }

    void setEmpty(std::string_view hint = "");  // a free place, with a faint picture of what belongs there
    void setLocked();                           // a place that has yet to be bought
    void dim(bool on = true) { ::dim(object(), on); }

    Ref<Picture> icon = at("Icon");
    Ref<Label> stars = at("Stars");
    Ref<Label> enchant = at("Enchant");
    Ref<Object> chosen = at("Cover");  // a golden rim: selected, or the target
    Ref<Object> check = at("Check");   // a material, or in the formation that is being arranged
    Ref<Object> lock = at("Lock");     // the player doesn't want to lose it
    Ref<Object> fresh = at("New");

protected:
    void begin(std::string_view face);
    void fill(int cell, unsigned grade, int enchantment);
    virtual void clear() = 0;  // what only this kind of card has

private:
    Ref<Picture> face_ = at("");
};

// "include soldier_card": 120x160, with face, role, stars, name, "+n" and level.
class SoldierCard : public Card {
public:
    using Card::Card;
    void set(const CSoldierDataBase& soldier);
    void set(const MercenaryBase& kind, int enchantment = 0, int level = 0);  // a 0 is not shown
    void hitPoints(float share);                                              // a bar; at 0 the card is dimmed

    Ref<Label> name = at("Name");
    Ref<Label> level = at("Level");
    Ref<Label> note = at("Note");  // in place of the name: what it gives as a material
    Ref<Object> leader = at("Leader");
    Ref<Object> entry = at("Entry");  // it stands in some formation

private:
    void clear() override;
    Ref<Picture> role_ = at("Role");
    Ref<Object> health_ = at("Health");
    Ref<Picture> bar_ = at("Health/Bar");
};

// "include item_card": 96x96, with icon, stars, "+n" and amount. It also shows any reward, a soldier too.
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

// "★★★"
std::string starsOf(unsigned grade);

// "Leaf, Archer of the Greenway"
std::string fullName(const MercenaryBase& kind);

inline bool MemName_NotCode = true;  // off: the names of soldiers and items come with their codes
