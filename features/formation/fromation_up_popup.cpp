#include "app/define.h"
#include "app/scene_loading_manager.h"
#include "features/formation/board_display.h"
#include "features/formation/board_texts.h"
#include "features/formation/board_upgrade.h"
#include "features/formation/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window.h"

namespace {
// Raises a formation board by a level, for gold.
class CGUIFromationUpPopup : public INGUIWin, public BoardDisplay {
    BoardUpgrade MemBoard{"Body/RequisiteText"};
    Common::eFormationTab MemSelectTap{};
    int GoldCost = 0;

public:
    CGUIFromationUpPopup() { MemBoard.put(at("")); }

private:
    void Init() override {
        closeOn(MemBoard.MemCloseBtn);
        MemBoard.MemUpgradeBtn->onClick([this] {
            if (MemBoard.locked()) return Click::Ignored;
            upgrade();
            return Click::Done;
        });
    }

    void Open(const Value& data) override {
        MemSelectTap = data.get(Common::eFormationTab::Attack);
        DataSetting();
    }
    void LanguageSetting() override { DataSetting(); }
    void TapUpdate() override { DataSetting(); }

    void DataSetting() {
        GoldCost =
            MemBoard.fill(MemSelectTap, BoardTexts::levelOf(MemSelectTap), {BoardTexts::statNames, GetString(3452)});
    }

    void upgrade() {
        if (CSceneLoadingManager::GetInst().IsLoadingOpen()) return;
        if (BoardTexts::levelOf(MemSelectTap) >= Constant::MaxBoardLevel)
            notice(843, 844);  // the board is at its highest level
        else if (player().Gold < GoldCost)
            navi().PopupOpen(Common::eNaviPopUpType::Glod);
        else
            SendFomationUpgrade(static_cast<int>(MemSelectTap));
    }
};

const WindowClass<CGUIFromationUpPopup> known{"CGUIFromationUpPopup"};
}
