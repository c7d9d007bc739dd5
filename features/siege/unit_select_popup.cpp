#include "app/sound_manager.h"
#include "features/siege/engine_bar.h"
#include "features/siege/match_formation.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/open_window.h"

namespace {
using Side = SiegeRules::Side;

// Chooses the siege engine for a place in a formation, or removes it.
class CGUITownUnitSelectPopup : public INGUIWin {
    struct CGUITownUnitBar : EngineBar {
        // One gear for each engine of this kind that may be placed. Gears of engines in use are bright.
        Pieces<Ref<Object>, 4> MemCountSlot = at("Use{}");
        Ref<Object> MemSelectBt = at("Siege_Icon/SelectBtn");
        Ref<Object> MemCancelBt = at("Siege_Icon/CancelBtn");
        Ref<Object> MemBlock = at("Block");
    };

    const Side side;
    int SelectSlotNumber = 0;

    Ref<Label> MemTitle = at("Body/Title/Name_Text");
    Ref<Label> MemFormationUnitCount = at("Body/FriendCount_Text");
    Rows<CGUITownUnitBar> MemScroll = at("Body/FriendList/ScrollView");

public:
    explicit CGUITownUnitSelectPopup(Side side) : side(side) {}

private:
    static CTownUnitManager& town() { return CTownUnitManager::GetInst(); }
    static int level() { return static_cast<int>(player().Level); }

    void Init() override {
        at("Body/Btn_Close")->onClick([this] { leave(); });
        MemScroll.Init(0, [this](CGUITownUnitBar& row, int index) { fill(row, index + 1); });
    }

    void Open() override { Open(0); }
    void Open(const Value& place) override {
        SelectSlotNumber = std::clamp(place.get(0), 0, static_cast<int>(town().slots(side).size()) - 1);
        MemTitle->showText(side == Side::Siege ? 518 : 514);
        MemFormationUnitCount->text(GetString(515), town().placed(side), GetString(516),
                                    SiegeRules::placesOpen(side, level()), GetString(517));
        MemScroll.ReSelectData(SiegeRules::kindsOpen(side, level()));
    }

    void fill(CGUITownUnitBar& row, int number) {
        const auto& slots = town().slots(side);
        const bool isChosen = slots[SelectSlotNumber] == number;
        row.set(town().unit(side, number));
        for (int i = 0; auto& mark : row.MemCountSlot) {
            mark->show(i < SiegeRules::maxPlaced(side, number));
            mark->alpha(i < std::ranges::count(slots, number) ? 1 : 0.3f);
            ++i;
        }
        row.MemSelectBt->show(!isChosen);
        row.MemSelectBt->onClick([=, this] { UnitSelect(number); });
        row.MemCancelBt->show(isChosen);
        row.MemCancelBt->onClick([this] { UnitCancel(); });
        row.MemBlock->show(!isChosen && !SiegeRules::canPlace(side, level(), slots, SelectSlotNumber, number));
        if (CGUIMatchFormationAttack::questLeadsTo(side) && navi().m_WarfareID == number - 1)
            navi().SetQuestNaviOn(*row.MemSelectBt);
    }

    void UnitSelect(int number) {
        FModManager::GetInst().PlaySoundUI(6015);
        auto* team = set(number);
        if (team && SelectSlotNumber == 0 && CGUIMatchFormationAttack::questLeadsTo(side))
            team->SetNaviSettingCompelete();
        else
            navi().QuestNaviClear();
        windows().ClouseWindow(MemClassName);
    }

    void UnitCancel() {
        FModManager::GetInst().PlaySoundUI(6016);
        set(0);
        leave();
    }

    CGUIMatchFormationAttack* set(int number) {
        town().slots(side)[SelectSlotNumber] = number;
        auto* team = findOpenWindow<CGUIMatchFormationAttack>("CGUIMatchFormationAttack");
        if (team) team->SelectUnitData();
        return team;
    }

    void leave() {
        navi().QuestNaviClear();
        windows().ClouseWindow(MemClassName);
    }
};

template <Side ofSide>
struct Select : CGUITownUnitSelectPopup {
    Select() : CGUITownUnitSelectPopup(ofSide) {}
};
const WindowClass<Select<Side::Siege>> attack{"CGUITownAttUnitSelectPopup"};
const WindowClass<Select<Side::Garrison>> defence{"CGUITownDefUnitSelectPopup"};
}
