#include "engine/prefs.h"
#include "net/server_manager.h"
#include "title/frame_title.h"
#include "title/server_list.h"
#include "ui/window.h"

namespace {
// Offers the first six servers of the list and connects to the chosen one.
class CSever_Select_UI : public INGUIWin {
    struct Server : Piece {
        Ref<Label> MemName = at("Name");
        Ref<Object> MemMark = at("Mark");
    };

    Ref<Grid> MemGrid = at("Body/Grid");
    Pieces<Server, 6> MemRows = at("Body/Grid/Server_{}");

    std::vector<ServerEntry> MemSerListData;
    int MemSel = -1;

    void Init() override {
        for (int row = 0; row < MemRows.size(); ++row) MemRows[row].onClick([this, row] { OnSerDelegate(row); });
        at("Body/Connect")->onClick([this] { ConnectDelegate(); });
    }

    void Open() override {
        MemSerListData = ServerList::offered(server().MemSerList);
        int suggested = 0;
        for (int row = 0; row < MemRows.size(); ++row) {
            MemRows[row].show(row < std::ssize(MemSerListData));
            if (!MemRows[row].shown()) continue;
            MemRows[row].MemName->text(MemSerListData[row].name);
            if (MemSerListData[row].suggestedIn(server().MemCountry)) suggested = row;
        }
        MemGrid->arrange();
        OnSerDelegate(suggested);
    }

    void OnSerDelegate(int chosen) {
        MemSel = chosen;
        for (int row = 0; row < MemRows.size(); ++row) MemRows[row].MemMark->show(row == chosen);
    }

    void ConnectDelegate() {
        if (MemSel < 0 || MemSel >= std::ssize(MemSerListData)) return;
        Appear(false);
        Prefs::set("SelectServer", MemSerListData[MemSel].index);
        MemSerListData[MemSel].apply();
        if (auto* title = CFrameTitle::current()) title->Reconnect();
    }
};
const WindowClass<CSever_Select_UI> known{"CSever_Select_UI"};

// Not used by the game: a window without code of its own.
class CGUIServerSelect_PopupUI : public INGUIWin {};
const WindowClass<CGUIServerSelect_PopupUI> knownPopup{"CGUIServerSelect_PopupUI"};
}
