#include "features/dungeon/dungeon_data_mgr.h"
#include "ui/window_manager.h"

namespace {
// Lets the player choose a chapter of the first world, among those that they have reached. No button opens it.
class CNGUIWorldMap : public INGUIWin {
    Pieces<Ref<Object>, 8> MemPartMapBtn{at("SelectMap/{}"), 1};

    void Init() override {
        closeOn(at("TopBar/ClouseButtonIcon"));
        for (int i = 0; i < MemPartMapBtn.size(); ++i) MemPartMapBtn[i]->onClick([this, i] { PartMapSelect(i); });
    }

    // Shows all chapters until the first stage is cleared.
    void Open() override {
        const int reached = dungeons().GetDungeonMapNum(dungeons().LastDungeon);
        for (int i = 0; i < MemPartMapBtn.size(); ++i) MemPartMapBtn[i]->show(!reached || i < reached);
    }

    void PartMapSelect(int index) {
        dungeons().NowMapNumber = static_cast<std::uint32_t>(index + 101);
        windows().ClouseWindow(MemClassName);
    }
};

const WindowClass<CNGUIWorldMap> known{"CNGUIWorldMap"};
}
