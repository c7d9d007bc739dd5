#include "features/special/week_dungeon_mngr.h"
#include "features/special/weekly_pieces.h"
#include "ui/navi_popup_manager.h"
#include "ui/window.h"

namespace {
// Shows the first two weekly dungeons. Without checking their hours, it says that both are open today; if the window is
// opened with the number 1 or 2, only that one.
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
