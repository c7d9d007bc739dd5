#include "features/special/week_dungeon_mngr.h"
#include "features/special/weekly_pieces.h"
#include "ui/navi_popup_manager.h"
#include "ui/window.h"

namespace {
// Shows which of the first two weekly dungeons is open today: the one that the window is opened with, 1 or 2, or else
// both.
class CGUIWeekDungeon : public INGUIWin {
    struct WeekDunUI : Piece {
        Ref<Label> TitleTxt = at("Title"), WeekTxt = at("Week");
        Ref<Picture> MarkBack = at("MarkBack");
    };
    Pieces<WeekDunUI, 2> MemWeekDunUI = at("Body/{}_Dun");

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        const int only = MemParamData.get(0);
        for (int dungeon = 0; dungeon < MemWeekDunUI.size(); ++dungeon) {
            const bool open = only == 0 || only == dungeon + 1;
            auto& panel = MemWeekDunUI[dungeon];
            panel.TitleTxt->text(nameOf(weekly().rowOf(dungeon)));
            panel.WeekTxt->showText(open ? 97100 : 482);
            panel.MarkBack->tint(Colour::hex(0xFFD2AF, open ? 50 : 10));
        }
    }

    void Close() override { navi().QuestNaviClear(); }
};
const WindowClass<CGUIWeekDungeon> known{"CGUIWeekDungeon"};
}
