#include "data/tables.h"
#include "engine/log.h"
#include "features/dungeon/requests.h"
#include "features/dungeon/star_collection.h"
#include "features/quest/star_data_manager.h"
#include "net/server_manager.h"
#include "ui/window.h"

namespace {
constexpr auto starType = Common::eStarType::Collection;

// Shows the goals of the collection book, and gives out their rewards.
class CGUICollection_N_Reward_Popup : public INGUIWin, public StarDisplay {
    Rows<CGUIStarCollectionBar> MemScroll = at("Body/List/ScrollView");
    Ref<Picture> MemBar = at("Body/StarCollection/Gage_BG01/Bar");
    Ref<Picture> rewardIcon = at("=texture0");
    Ref<Label> progress = at("=label1"), goalTitle = at("=label3");
    Ref<Object> claimCover = at("=sprite7");

    std::vector<CStarData*> MemScrollList;

    void Init() override {
        closeOn(at("=button0"));
        at("=button1")->onClick(StarRewardBtnDelegate);
        MemScroll.Init(0, [this](CGUIStarCollectionBar& row, int i) { row.SetData(*MemScrollList[i]); });
    }

    void Open() override {
        MemScrollList = tables().GetStarDataList(starType);
        StarDataUpdate();
    }

    void StarDataUpdate() override {
        std::ranges::sort(MemScrollList, Common::CStarDataSort_PopupSort);
        MemScroll.ReSelectData(static_cast<int>(MemScrollList.size()));

        const auto* goal = tables().GetStarData(stars().GetNowID(starType));
        at("Body/StarCollection")->show(goal);
        if (!goal) return;
        const int count = stars().GetStarCnt(starType);
        rewardIcon->cell(goal->IconNumber);
        MemBar->fill(count < goal->MaxValue ? static_cast<float>(count) / static_cast<float>(goal->MaxValue) : 1);
        progress->text(count, "/", goal->MaxValue);
        goalTitle->text(goal->Title.localized());
        claimCover->show(!stars().rewardIsDue(starType));
    }

    static Click StarRewardBtnDelegate() {
        if (!stars().rewardIsDue(starType)) {
            Log::note("no reward of the collection book is due");
            return Click::Ignored;
        }
        SendStarReward(static_cast<int>(stars().GetNowID(starType)));
        return Click::Done;
    }
};

const WindowClass<CGUICollection_N_Reward_Popup> known{"CGUICollection_N_Reward_Popup"};
}
