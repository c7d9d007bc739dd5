#include "data/tables.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/gift_board.h"
#include "features/quest/requests.h"
#include "ui/other_converter.h"

namespace {
const CAsscessTimeManager& online() { return CAsscessTimeManager::GetInst(); }
const CAccessTimeReward* rowOf(int index) { return tables().MemAccessTimeRewardData.find(index + 1); }

// Shows the day's gifts for time spent in the game, and that time.
class CGUIConnectionReward : public GiftBoard {
    struct CConnetionRewardIcon : GiftStep {
        Pieces<ItemCard, 2> MemIcon{at("Icon_0{}"), 1};
    };

    Ref<Label> MemTimeText = at("Body/Time/Label_Time");
    Pieces<CConnetionRewardIcon, CAsscessTimeManager::steps> MemRewardIcon = at("Body/Grid/{}_Reward");

    void Init() override {
        GiftBoard::Init();
        closeOn(MemCloseBtn);
        closeOn(MemBack);
        for (int i = 0; i < MemRewardIcon.size(); ++i) {
            auto& step = MemRewardIcon[i];
            const auto* row = rowOf(i);
            step.show(row);
            if (!row) continue;
            for (int k : {0, 1}) step.MemIcon[k].set(Reward{row->IconNum[k], "", row->ItemValue[k]});
            step.MemBtn->onClick([i] {
                if (online().isDue(i)) SendAccessTimeReward(i + 1);
            });
        }
    }

    void Open() override { Update(); }

    void Update() override {
        using enum GiftStep::State;
        MemTimeText->text(COtherConverter::TimeSelectSecString(online().GetAsscessTime()));
        for (int i = 0; i < MemRewardIcon.size(); ++i) {
            auto& step = MemRewardIcon[i];
            const auto* row = rowOf(i);
            if (!row) continue;
            const auto state = online().GetGetReward(i) ? taken : online().isDue(i) ? due : later;
            step.set(state);
            for (auto& gift : step.MemIcon) GiftStep::markTaken(gift, state == taken);
            state == later ? step.MemBtnText->text(COtherConverter::TimeSelectSecString(row->Time))
                           : step.MemBtnText->showText(1648);  // "Take"
        }
    }
};

const WindowClass<CGUIConnectionReward> known{"CGUIConnectionReward"};
}
