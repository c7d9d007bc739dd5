#include "battle/dungeon_run.h"
#include "data/tables.h"
#include "engine/random.h"
#include "features/dungeon/star_collection.h"
#include "features/event/requests.h"
#include "features/quest/event_manager.h"
#include "net/notice.h"
#include "ui/reward.h"
#include "ui/window.h"
#include "ui/window_manager.h"

namespace {
constexpr auto clearsPerDay = CEventDungeon::clearsPerDay;
struct CEventDunReward : Piece {
    Pieces<Ref<Picture>, 3> MemIcon{at("Grid/0{}_Reward"), 1};
    Ref<Grid> MemGrid = at("Grid");

    CEventDunReward(Ref<Object> row) { put(std::move(row)); }

    void SetData(std::uint32_t stage) {
        const DungeonBase* row = tables().GetDungeonBaseData(stage);
        if (!row) return;
        for (int i = 0; i < MemIcon.size(); ++i) {
            MemIcon[i]->show(i < std::ssize(row->MemItemReward));
            if (MemIcon[i]->shown()) MemIcon[i]->cell(Reward::dungeon(row->MemItemReward[i]).icon);
        }
        MemGrid->arrange();
        at("BG")->onClick([row] { windows().OpenWindow("CGUIWeekDungeonRewardInfoPopup", row); });
    }
};

// Shows how many festival stages the player has won, and the next goal, which brings a reward.
class CGUIEventDunCollection : public GoalGauge {
public:
    CGUIEventDunCollection(Ref<Object> panel) : GoalGauge(std::move(panel)) {}

    void Init() {
        at("Btn_Help")->onClick(opens("CGUIStarCollectionPopup", Common::eStarType::EventDun));
        at("Btn_Reward")->onClick([this] {
            if (!claimable()) return Click::Ignored;
            SendEventDunReward(static_cast<int>(MemStarData->ID));
            return Click::Done;
        });
    }

    void DataUpdate() {
        MemStarData = tables().GetStarData(events().GetNowEventDunPlayRewardCode());
        show(MemStarData != nullptr);
        if (!MemStarData) return;
        set(*MemStarData, events().MemEventDungeon.DunPlayCnt, claimable());
        MemNameText->text(MemStarData->Title.localized());
        MemEffectObj->show(claimable());
    }

private:
    Ref<Label> MemNameText = at("Label_Name");
    Ref<Object> MemEffectObj = at("star_line");

    const CStarData* MemStarData = nullptr;

    bool claimable() const {
        const auto* goal = MemStarData ? events().GetEventDunRewardState(static_cast<int>(MemStarData->ID)) : nullptr;
        return goal && goal->MemState != CServerStarData::taken &&
               events().MemEventDungeon.DunPlayCnt >= MemStarData->MaxValue;
    }
};

// Leads to the festival's stages. Each of its four groups offers one of three stages at random.
class CGUIEventDungeonPopup : public INGUIWin, public EventDisplay {
    struct Group : Piece {
        Ref<Object> MemDunBtn = at("BG");
        Ref<Label> MemDunlvTxt = at("Label");
        Ref<Label> MemDunTryCnt = at("Label_Number");
        Ref<Picture> MemDunIcon = at("Texture_Reward"), MemEnter = at("Enter");
        CEventDunReward MemDunRewardInfo = at("Reward");
    };
    Pieces<Group, 4> MemGroups = at("Body/Grid/{}_DunLeve");
    CGUIEventDunCollection MemClearCnt = at("StarCollection");

    void Init() override {
        closeOn(at("Body/Btn_Close"));
        MemClearCnt.Init();
    }

    void LanguageSetting() override {
        for (int g = 0; g < MemGroups.size(); ++g) MemGroups[g].MemDunlvTxt->showText(2068 + g);  // the groups' names
    }

    void Open() override {
        for (int g = 0; g < MemGroups.size(); ++g) {
            auto& group = MemGroups[g];
            const std::uint32_t stage = 5000111 + 10 * g + Random::integer(0, 3);
            group.MemDunRewardInfo.SetData(stage);
            group.MemDunIcon->cell(107 + g);
            group.MemDunBtn->onClick([this, g, stage] { return enter(g, stage); });
        }
        ClearInfoUpdate();
    }

    void EventDataUpdate() override { ClearInfoUpdate(); }
    void ClearInfoUpdate() {
        MemClearCnt.DataUpdate();
        for (int g = 0; g < MemGroups.size(); ++g) {
            const int left = clearsPerDay - events().MemEventDungeon.DunClearCnt[g];
            MemGroups[g].MemDunTryCnt->text("[FFDCA5]", left, "[FF7D42]/", clearsPerDay);
            MemGroups[g].MemEnter->name(left > 0 ? "button_gold" : "button_plain");
        }
    }

    Click enter(int group, std::uint32_t stage) const {
        if (events().MemEventDungeon.DunClearCnt[group] >= clearsPerDay) {
            notice(1843, 2099, 1844);  // today's clears are used up
            return Click::Ignored;
        }
        dungeonRun().SelectDungeon = stage;
        windows().OpenWindow("CGUIBattleReadyWin");
        windows().ClouseWindow(MemClassName);
        return Click::Done;
    }
};
const WindowClass<CGUIEventDungeonPopup> known{"CGUIEventDungeonPopup"};
}
