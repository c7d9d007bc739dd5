#include <numeric>

#include "features/dungeon/stage_cards.h"
#include "ui/window.h"

namespace {
// Base of the popups that show what may be found in a dungeon: a row of cards, and a line of text for each.
class RewardInfoPopup : public INGUIWin {
protected:
    Ref<Label> MemRewardText = at("Body/Label_Reward");
    Ref<Label> MemRewardInfoText = at("Body/Label_Info");
    StageCards MemFinds = at("Body/Finds");

private:
    void Init() override {
        closeOn(at("Body/Btn_X"));
        closeOn(at("Body/Btn_Ok"));
    }
};

// Shows the finds of any dungeon. It is opened with the dungeon's row.
class CGUIWeekDungeonRewardInfoPopup : public RewardInfoPopup {
    void Open() override {
        static const DungeonBase none{};
        const auto* row = MemParamData.as<const DungeonBase*>();
        const auto& stage = row && *row ? **row : none;
        std::string all;
        for (const auto code : stage.MemItemReward) all += Reward::dungeon(code).name + "\n";
        MemRewardText->text(all);
        MemFinds.showItems(stage);
    }
};
const WindowClass<CGUIWeekDungeonRewardInfoPopup> ofDungeon{"CGUIWeekDungeonRewardInfoPopup"};

// Shows the rewards of Vevuve's tower.
class CGUIVevuveRewardInfoPopup : public RewardInfoPopup {
    void Open() override {
        const auto& rewards = tables().MemVevuveReward;
        std::string all;
        for (auto& reward : rewards) all.append(reward.Text.localized()).append("\n");
        MemRewardText->text(all);
        MemRewardInfoText->showText(2929);  // "Climb higher to find more."

        std::vector<int> rows(rewards.size());
        std::iota(rows.begin(), rows.end(), 1);
        const auto cardOf = [&](int row) { return Reward{.icon = static_cast<int>(rewards[row - 1].RewardIndex)}; };
        MemFinds.fill(rows, cardOf, [](int) {});
    }
};
const WindowClass<CGUIVevuveRewardInfoPopup> ofVevuve{"CGUIVevuveRewardInfoPopup"};
}
