// Marks that a layout may carry. They tell its reader something, and change nothing.
#include "engine/object.h"

namespace {
// "+UIDragArea": the player drags here.
class UIDragArea : public Component {};
const ComponentClass<UIDragArea> dragArea{"UIDragArea"};

// "+CIconLinkWidget=Icon_Shop_2": the sheet that a picture's icons come from. An icon's number is enough to find it.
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
