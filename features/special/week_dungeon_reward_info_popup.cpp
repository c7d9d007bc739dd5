#include "features/dungeon/stage_cards.h"
#include "ui/window.h"

namespace {
// What may be found in a dungeon, a line each. It is opened with the dungeon's row.
class CGUIWeekDungeonRewardInfoPopup : public INGUIWin {
    Ref<Label> MemRewardText = at("Body/Label_Reward");
    StageCards MemFinds = at("Body/Finds");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        closeOn(at("Body/Btn_Ok"));
    }

    void Open() override {
        static const DungeonBase none{};
        const auto* told = MemParamData.as<const DungeonBase*>();
        const auto& stage = told && *told ? **told : none;
        std::string all;
        for (const auto find : stage.MemItemReward) all += Reward::dungeon(find).name + "\n";
        MemRewardText->text(all);
        MemFinds.finds(stage);
    }
};
const WindowClass<CGUIWeekDungeonRewardInfoPopup> known{"CGUIWeekDungeonRewardInfoPopup"};
}
