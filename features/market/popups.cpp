#include "features/market/popups.h"

#include "net/server_converter.h"
#include "ui/window_manager.h"

static const WindowClass<CGUIBazzoPopup> login{"CGUIBazzoPopup"};

void CGUIBazzoPopup::Open() {
    setTexts({{"Body/Label", 0}, {"Body/Title/Label", 7}, {"Body/OK/Label", 9}, {"Body/Cancel/Label", 10}});
}

void CGUIBazzoPopup::SetData(OnClick ok, OnClick cancel) {
    at("Body/OK")->onClick(std::move(ok));
    at("Body/Cancel")->onClick(std::move(cancel));
}

static const WindowClass<CGUIBazzoDepositPopup> deposit{"CGUIBazzoDepositPopup"};

void CGUIBazzoDepositPopup::Init() {
    closeOn(at("Body/Btn_Cancel"));
    closeOn(at("Body/Btn_X"));
}

void CGUIBazzoDepositPopup::Open() {
    setTexts(
        {{"Body/Name/Label", 2}, {"Body/Label_Info", 3}, {"Body/Btn_Ok/Label", 11}, {"Body/Btn_Cancel/Label", 10}});
}

void CGUIBazzoDepositPopup::SetData(int points, OnClick ok) {
    Label_VP->text(points);
    at("Body/Btn_Ok")->onClick(std::move(ok));
}

namespace {
// Shown on the title screen after a visit to the market's login page: checks the account again, or goes on without it.
class CGUIBazzoCompletePopup : public WebWindow {
    void Init() override {
        at("Body/OK")->onClick([this] { leave(true); });
        at("Body/Cancel")->onClick([this] { leave(false); });
    }

    void Open() override {
        setTexts({{"Body/Label", 1}, {"Body/Title/Label", 7}, {"Body/OK/Label", 9}, {"Body/Cancel/Label", 10}});
    }

    void leave(bool checkAgain) {
        windows().ClouseWindow(MemClassName);
        if (auto* title = ILoginFrame::current()) title->MarketPageClosed(checkAgain);
    }
};
const WindowClass<CGUIBazzoCompletePopup> complete{"CGUIBazzoCompletePopup"};
}
