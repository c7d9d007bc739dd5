#include "ui/navi_popup_manager.h"
#include "ui/window.h"

using namespace Common;

namespace {
std::vector<eNaviPosType> screensFor(eNaviWinType situation) {
    using enum eNaviPosType;
    switch (situation) {
        case eNaviWinType::eHonor: return {eSiege_Window, eFriendWin};
        case eNaviWinType::eDefeat: return {eSoldierGrow_Window, eInventory_Window_EquipTap, eDungeon_Window};
        case eNaviWinType::eSoldierInven: return {eSoldierGrow_Window, eInventory_Window};
        case eNaviWinType::eItemGrow: return {eDestinyTower_Window, eDailyDungeon_Window};
        case eNaviWinType::eSoldierGrow: return {eDailyDungeon_Window, eShop_Window_AurelTap};
    }
    return {};
}

// Explains a situation and offers two or three screens that help.
class CGUINaviPopupWin : public INGUIWin {
    struct Help : Piece {
        Ref<Picture> MemTexture = at("Texture");
        Ref<Label> MemName = at("Name_Text");
        Ref<Label> MemInfo = at("Info_Text");
    };

    Ref<Label> MemTitleName = at("Body/Title/Label");
    Ref<Grid> MemGrid = at("Body/Grid");
    Pieces<Help, 3> MemWinMoveBtn = at("Body/Grid/{}_Help");

    void Init() override { closeOn(at("Body/Button")); }

    void Open() override {
        const auto* navi = CGUINaviPopupMgr::GetInst().GetNaviData();
        if (navi) TextInput(*navi);
        UISetting(navi ? screensFor(navi->MemOPenType) : std::vector<eNaviPosType>{});
    }

    void TextInput(const CNaviTextData& navi) {
        MemTitleName->text(navi.MemTitle);
        for (int i = 0; i < MemWinMoveBtn.size(); ++i) {
            MemWinMoveBtn[i].MemTexture->cell(navi.MemTextuerNumber[i]);
            MemWinMoveBtn[i].MemName->text(navi.MemWinName[i]);
            MemWinMoveBtn[i].MemInfo->text(navi.MemWinInfo[i]);
        }
    }

    // Jumping to a screen closes this popup along with everything else, unless the jump is refused.
    void UISetting(const std::vector<eNaviPosType>& screens) {
        for (int i = 0; i < MemWinMoveBtn.size(); ++i) {
            auto& help = MemWinMoveBtn[i];
            help.show(i < std::ssize(screens));
            if (help.shown()) help.onClick([to = screens[i]] { CGUINaviPopupMgr::GetInst().NaviState(to); });
        }
        MemGrid->arrange();
    }
};
const WindowClass<CGUINaviPopupWin> known{"CGUINaviPopupWin"};
}
