#include "features/special/week_dungeon_mngr.h"
#include "features/special/weekly_pieces.h"
#include "ui/tab_row.h"
#include "ui/window.h"

namespace {
// A weekly dungeon in the timetable.
struct CNGUIWeekDunReadyUI_Popup_Bar : Row {
    Ref<Picture> MemIcon = at("Icon");
    Ref<Label> MemName = at("Label_Name"), MemTime = at("Label_Time");
};

// The timetable: which weekly dungeons are open on which day.
class CUIWeekDunReadyUI_Popup : public INGUIWin {
    TabRow MemTapBtn = at("Tap");
    Rows<CNGUIWeekDunReadyUI_Popup_Bar> MemSclView = at("Body/Scrollview");
    std::vector<int> MemPopupInfo;  // the dungeons of the chosen day

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemTapBtn.Init({3073, 3074, 3075, 3076, 3077, 3078, 3079}, [this](int) { fill(); });
        MemSclView.Init(0, [this](auto& row, int index) {
            const int dungeon = MemPopupInfo[index];
            const auto& hours = weekly().rowOf(dungeon);
            row.MemIcon->cell(hours.Icon);
            row.MemName->text(GetString(dungeon < CWeekDungeonMngr::groupSize ? 3102 : 3103), " ", nameOf(hours));
            row.MemTime->text(GetString(3104), " ", hoursOn(hours, day()));
        });
    }

    void Open() override { fill(); }
    int day() const { return MemTapBtn.chosen() + 1; }

    void fill() {
        MemPopupInfo.clear();
        for (int dungeon = 0; dungeon < CWeekDungeonMngr::count; ++dungeon)
            if (!hoursOn(weekly().rowOf(dungeon), day()).empty()) MemPopupInfo.push_back(dungeon);
        MemSclView.ReSelectData(static_cast<int>(MemPopupInfo.size()));
    }
};
const WindowClass<CUIWeekDunReadyUI_Popup> known{"CUIWeekDunReadyUI_Popup"};
}
