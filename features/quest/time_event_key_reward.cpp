#include "data/tables.h"
#include "features/quest/event_manager.h"
#include "features/quest/gift_board.h"
#include "features/quest/requests.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
const CKeyReward* rowOf(int index) { return tables().MemKeyRewardData.find(index + 1); }

// Shows the day's free keys. The wait for the next keys starts when the ones before were taken.
class CGUITimeEventKeyReward : public GiftBoard {
    struct Step : GiftStep {
        ItemCard MemRewardIcon = at("Icon_01");
    };

    Pieces<Step, 4> MemKeyRewardSet = at("Body/Grid/{}_Reward");

    void Init() override {
        GiftBoard::Init();
        for (auto& button : {MemCloseBtn, MemBack}) button->onClick([this] { return XBtn(); });
        for (int i = 0; i < MemKeyRewardSet.size(); ++i) {
            auto& step = MemKeyRewardSet[i];
            const auto* row = rowOf(i);
            step.show(row);
            if (row) step.MemRewardIcon.set(Reward{row->IconNum, "", row->Key});
            step.MemBtn->onClick(RewardBtn);
        }
    }

    void Open() override { KeyDataSelect(); }
    void Update() override { KeyDataSelect(); }

    void KeyDataSelect() {
        using enum GiftStep::State;
        const int current = events().ProgressCount() - 1;
        for (int i = 0; i < MemKeyRewardSet.size(); ++i) {
            auto& step = MemKeyRewardSet[i];
            const auto* row = rowOf(i);
            if (!row) continue;
            const auto state = i < current ? taken : i > current ? later : events().SetKeyGetTimeState() ? due : next;
            step.set(state);
            GiftStep::markTaken(step.MemRewardIcon, state == taken);
            if (state == due)
                step.MemBtnText->showText(1642);  // "Take"
            else
                step.MemBtnText->text(state == next ? COtherConverter::ProtectTimetoString(events().GetKeyRewardTime())
                                                    : COtherConverter::TimeSelectSecString(row->Time));
            if (state == next) step.MemBtnText->fontSize(26);
        }
    }

    // All buttons do the same: they take the next keys.
    static void RewardBtn() {
        if (events().SetKeyGetTimeState()) SendTRKeyReward(events().ProgressCount());
    }

    Click XBtn() {
        if (!MemSpeechbubble->shown()) return Click::Ignored;
        windows().ClouseWindow(MemClassName);
        return Click::Done;
    }
};

const WindowClass<CGUITimeEventKeyReward> known{"CGUITimeEventKeyReward"};
}
