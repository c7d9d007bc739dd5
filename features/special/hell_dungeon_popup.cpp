#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/stage_cards.h"
#include "ui/window.h"
#include "ui/window_manager.h"

namespace {
// Shows a hell stage with its monsters and experience, and leads into it. Nothing opens this popup: the map of the hell
// stages opens CUIHellPartMapPopup.
class CGUIHellDungeonPopup : public INGUIWin {
    Ref<Label> MemTitleNameTxt = at("PopupBg/Title/Title_text");
    Ref<Label> MemStoryTxt = at("PopupBg/StoryPanel/Story_text");
    Ref<Label> MemExpTxt = at("PopupBg/DungeonInfo/DungeonExp_Txt");
    StageCards MemMonsterIcon = at("PopupBg/DungeonInfo/Grid_Soldier");
    std::uint32_t MemMapCode = 0;

    void Init() override {
        closeOn(at("PopupBg/CancelBtn"));
        at("PopupBg/OkBtn")->onClick([this] { DungeonLobbyEnter(); });
    }

    void Open() override { SetPopupData(MemParamData.get(StageId::firstHell)); }

    void SetPopupData(std::uint32_t code) {
        MemMapCode = code;
        const auto* stage = tables().GetDungeonBaseData(code);
        const auto enemies = tables().GetDungeonData(code);
        if (!stage || enemies.empty()) return;
        MemTitleNameTxt->text(stage->DungeonName.localized());
        MemStoryTxt->text(stage->Story.localized());
        MemExpTxt->text(enemies.front()->MemEXP);
        MemMonsterIcon.showMonsters(*stage);
    }

    void DungeonLobbyEnter() const {
        dungeonRun().SelectDungeon = MemMapCode;
        windows().OpenWindow("CGUIBattleReadyWin_Hell");
    }
};

const WindowClass<CGUIHellDungeonPopup> known{"CGUIHellDungeonPopup"};
}
