#include "ui/cards.h"

#include "data/string_manager.h"
#include "data/text_marks.h"
#include "player/item.h"
#include "player/soldier_data_base.h"

void dim(Object& icon, bool on) { icon.alpha(on ? 0.55f : 1); }

void showReady(Object& button, bool on, const char* face) {
    if (auto* picture = button.get<Picture>()) picture->name(on ? face : "button_grey");
}

std::string starsOf(unsigned grade) {
    constexpr unsigned highest = 7;
    std::string stars;
    for (unsigned i = 0; i < std::min(grade, highest); ++i) stars += "★";
    return stars;
}

std::string fullName(const MercenaryBase& kind) {
    return filled(GetString(96162),
                  {{"<n>", std::string(kind.MemName.localized())}, {"<t>", std::string(kind.MemTitle.localized())}});
}

void Card::reset(std::string_view face) {
    face_->name(face);
    for (auto* mark : {&chosen, &check, &lock, &newMark}) (*mark)->show(false);
    stars->text("");
    enchant->object().show(false);
    icon->object().alpha(1);
    dim(false);
    clear();
}

void Card::setEmpty(std::string_view hint) {
    reset("card_empty");
    icon->name(hint);
    icon->object().alpha(0.3f);
}

void Card::setLocked() {
    reset("card_empty");
    icon->name("place_locked");
}

void Card::fill(int cell, unsigned grade, int enchantment) {
    reset("card");
    icon->cell(cell);
    stars->text(starsOf(grade));
    enchant->object().show(enchantment != 0);
    enchant->text("+", enchantment);
}

void SoldierCard::clear() {
    for (auto* label : {&name, &level}) (*label)->text("");
    for (auto* mark : {&leader, &entry, &health_}) (*mark)->show(false);
    note->show(false);
    role_->name("");
}

void SoldierCard::set(const CSoldierDataBase& soldier) {
    set(*soldier.MemMercenaryBase, soldier.MemLevel, soldier.MemLevel2);
}

void SoldierCard::set(const MercenaryBase& kind, int enchantment, int soldierLevel) {
    constexpr const char* roles[] = {"role_dealer",  "role_tanker", "role_supporter",
                                     "role_balance", "role_siege",  "role_garrison"};
    fill(kind.MemTexture, kind.MemRank, enchantment);
    if (const auto role = static_cast<std::size_t>(kind.MemType); role < std::size(roles)) role_->name(roles[role]);
    name->text(kind.MemName.localized());
    if (soldierLevel) level->text(GetString(1632), soldierLevel);  // "Lv."
}

void SoldierCard::hitPoints(float share) {
    health_->show();
    bar_->fill(share);
    dim(share <= 0);
}

void ItemCard::set(const CItem& item) {
    if (!item.BaseItem) return setEmpty();
    set(*item.BaseItem, item.Level);
    if (!item.BaseItem->IsEquip() && !item.IsSkillBook()) amount->text("x", grouped(item.ItemCount));
}

void ItemCard::set(const CItemData& kind, int enchantment) { fill(kind.IconNumber, kind.Grade, enchantment); }

void ItemCard::set(const Reward& reward, int enchantment) {
    if (!reward) return setEmpty();
    fill(reward.icon, reward.grade, enchantment);
    if (reward.amount > 1) amount->text("x", grouped(reward.amount));
}
