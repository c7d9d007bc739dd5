#include <algorithm>
#include <numeric>

#include "features/special/week_dungeon_mngr.h"
#include "features/special/weekly_pieces.h"
#include "ui/drop_box.h"
#include "ui/tab_row.h"
#include "ui/window_manager.h"

namespace {
// A weekly dungeon in the list, at the chosen level.
struct CNGUIWeekDunReadyUI_bar : Row {
    Ref<Object> MemBtn = at("BG"), MemSelect = at("select"), MemCover = at("cover");
    Ref<Picture> MemImage = at("Icon");
    Ref<Label> MemDunName = at("Label_Name"), MemDunLevel = at("Label_nan");
    WeeklyClock MemClock = at("Clock");
    int MemDungeon = 0;

    void draw() {
        const auto state = weekly().stateOf(MemDungeon);
        MemClock.draw(state);
        MemCover->show(!state.status);
        MemSelect->show(MemDungeon == weekly().MemSelectIdx);
    }
};

// A list of the weekly dungeons, open ones first, beside the details of the selected one. No button opens it.
class CUIWeekDunReadyUI : public INGUIWin {
    enum Tab { all, growth, evolution };

    TabRow MemTaps = at("DunList/Grid_Tap");
    Rows<CNGUIWeekDunReadyUI_bar> MemScroll = at("DunList/Body/Scroll");
    DropBox MemLevel = at("DropBox");
    WeeklyDetails MemDetails = at("DunInfo");
    std::vector<int> MemNowWeekDunList;

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        MemTaps.Init({96201, 97104, 97105}, [this](int) { list(); });
        MemLevel.Init([this](int level) {
            weekly().MemSelectLv.fill(level);
            fill();
        });
        MemDetails.Init();
        at("Btn_Help")->onClick(opens("CUIWeekDunReadyUI_Popup"));
        at("Btn_Material")->onClick(opens("CUIMaterialStorageUI"));
        MemScroll.Init(0, [this](auto& row, int index) {
            const int dungeon = row.MemDungeon = MemNowWeekDunList[index];
            row.MemImage->cell(weekly().rowOf(dungeon).Icon);
            row.MemDunName->text(nameOf(weekly().rowOf(dungeon)));
            row.MemDunLevel->showText(3063 + weekly().MemSelectLv[dungeon]);
            row.MemBtn->onClick([=, this] {
                weekly().MemSelectIdx = dungeon;
                MemDetails.fill();
            });
            row.draw();
        });
    }

    void Open() override {
        MemTaps.choose(all);
        MemLevel.choose(weekly().MemSelectLv[weekly().MemSelectIdx]);
        list();
    }

    // Lists the dungeons of the chosen tab, and selects the first one.
    void list() {
        const int from = MemTaps.chosen() == evolution ? CWeekDungeonMngr::groupSize : 0;
        const int to = MemTaps.chosen() == growth ? CWeekDungeonMngr::groupSize : CWeekDungeonMngr::count;
        MemNowWeekDunList.resize(to - from);
        std::iota(MemNowWeekDunList.begin(), MemNowWeekDunList.end(), from);
        std::ranges::stable_sort(MemNowWeekDunList, CDailyDungeonOpenSort());
        weekly().MemSelectIdx = MemNowWeekDunList.front();
        fill();
    }

    void fill() {
        MemScroll.ReSelectData(static_cast<int>(MemNowWeekDunList.size()));
        MemDetails.fill();
    }

    void Update() override {
        for (auto* row : MemScroll.shown()) row->draw();
        MemDetails.draw();
    }
};
const WindowClass<CUIWeekDunReadyUI> known{"CUIWeekDunReadyUI"};
}
