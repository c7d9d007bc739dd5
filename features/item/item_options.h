#pragma once
#include "engine/widgets.h"
#include "player/item.h"

// "include item_options": the main stat of a piece of equipment, and the further options that it has.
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
    Ref<Label> comparison = at("Stat_Text/ValuePlus");  // with another item; set empties it
};

std::string optionName(std::uint32_t stat);
std::int32_t mainStatOf(const CItem& item);  // with what its enchantment adds

// The face of the soldier who wears it; hidden when nobody does.
void showWearer(Picture& face, const CItem& item);
