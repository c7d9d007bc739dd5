#pragma once
#include "engine/widgets.h"
#include "player/item.h"

// Layout "include item_options": the main stat of a piece of equipment, and up to two further options.
class ItemOptions : public Piece {
public:
    struct Line : Piece {
        Line(Ref<Object> object) { put(std::move(object)); }
        void set(std::uint32_t stat, std::int32_t amount);

        Ref<Label> name = at("");
        Ref<Label> value = at("Value");
    };

    ItemOptions(Ref<Object> object) { put(std::move(object)); }
    void set(const CItem& item);

    Line main = at("Stat_Text"), second = at("Option_Text1"), third = at("Option_Text2");
    Ref<Label> comparison = at("Stat_Text/ValuePlus");  // difference to another item's main stat; `set` clears it
};

std::string optionName(std::uint32_t stat);
std::int32_t mainStatOf(const CItem& item);  // including the bonus of its enchantment

// Shows the face of the soldier that wears the item, or hides the picture if nobody does.
void showWearer(Picture& face, const CItem& item);
