// Not used by the game's layouts: marks for people who read a layout. They have no effect.
#include "engine/object.h"

namespace {
// "+UIDragArea": the player can drag here.
class UIDragArea : public Component {};
const ComponentClass<UIDragArea> dragArea{"UIDragArea"};

// "+CIconLinkWidget=Icon_Shop_2": the sheet with a picture's icons. Informative only, since icons are found by number.
class CIconLinkWidget : public Component {
    bool configure(const std::vector<std::string>& facts) override {
        for (std::string sheets : {"Character_", "equip", "GuildEmblem_", "NPC_Quest_Sige_", "Shop_", "Skill_"})
            for (char number : {'1', '2', '3'})
                if (facts == std::vector{"Icon_" + sheets + number}) return true;
        return false;
    }
};
const ComponentClass<CIconLinkWidget> iconLink{"CIconLinkWidget"};
}
