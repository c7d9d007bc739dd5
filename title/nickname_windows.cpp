#include "app/scene_loading_manager.h"
#include "data/limits.h"
#include "engine/number.h"
#include "engine/typing.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "title/requests.h"
#include "ui/exit_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/other_converter.h"
#include "ui/price.h"
#include "ui/window.h"

namespace {
constexpr int maxLength = Limits::nickname;

// Counts UTF-16 code units, as the server does. An emoji has two.
int lengthOf(std::string_view name) {
    int units = 0;
    for (unsigned char byte : name) units += ((byte & 0xC0) != 0x80) + (byte >= 0xF0);
    return units;
}

// A text field for the nickname and a button that sends it. Only the server knows whether a name is taken or too short.
class NicknameWindow : public INGUIWin {
protected:
    Ref<TextInput> MemNickInput = at("Body/Input");

    virtual void OkBtnDelegate() = 0;

    void Init() override {
        at("Body/Button")->onClick([this] { OkBtnDelegate(); });
        MemNickInput->onSubmit([this] {
            if (!isBlocked() && !MemNickInput->value().empty()) OkBtnDelegate();
        });
    }

    void Open() override {
        MemNickInput->value("");
        MemNickInput->focus();
        Update();
    }

    // Returns false if the name can't be used, and tells the player why.
    bool checkName() {
        if (lengthOf(MemNickInput->value()) > maxLength) {
            notice(850, 851);
            return false;
        }
        if (COtherConverter::CheckBannedWord(MemNickInput->value())) return true;
        notice(850, 1420);
        MemNickInput->value("");
        return false;
    }

    // A popup or the loading overlay blocks taps on this window, but not the keyboard.
    static bool isBlocked() {
        return CSceneLoadingManager::GetInst().IsLoadingOpen() || CPopupManager::GetInst().popup();
    }

    bool wasBlocked = false;
    Ref<Object> MemHint = at("Body/Label");
    Ref<Object> MemCover = at("Body/Button/Cover");

    void Update() override {
        const auto& name = MemNickInput->value();
        MemHint->show(name.empty() || lengthOf(name) > maxLength);
        MemCover->show(name.empty() && !Typing::composing());
        if (std::exchange(wasBlocked, isBlocked()) && !isBlocked())
            MemNickInput->focus();  // lets the player type on after a popup
    }
};

// Asks a new player for a nickname. The game can't start without one, so the back key is disabled.
class CNGUICreateNick : public NicknameWindow {
    void Open() override {
        CExitManager::GetInst().SetCloseFlag(true);
        NicknameWindow::Open();
    }

    void Update() override {
        NicknameWindow::Update();
        if (!isBlocked() && !TextInput::focused()) MemNickInput->focus();  // a tap beside the field has taken its focus
    }

    void Close() override { CExitManager::GetInst().SetCloseFlag(false); }

    void OkBtnDelegate() override {
        if (checkName()) SendUserCreateReq(MemNickInput->value());
    }
};
const WindowClass<CNGUICreateNick> create{"CNGUICreateNick"};

// Lets the player change their nickname for crystals.
class CGUINickName_Change_UI : public NicknameWindow {
    static constexpr int priceText = 5481;  // number of the text that contains the price
    Price MemPrice = at("Body/Price");

    void Init() override {
        NicknameWindow::Init();
        closeOn(at("Body/Close"));
        closeOn(at("Body/Cancel"));
    }

    void Open() override {
        NicknameWindow::Open();
        MemPrice.set(Price::crystals, GetString(priceText));
    }

    void OkBtnDelegate() override {
        if (player().Cash() < parseNumber<int>(GetString(priceText)).value_or(0))
            navi().PopupOpen(Common::eNaviPopUpType::Cash);
        else if (checkName())
            SendChangeNIcknameReq(MemNickInput->value());
    }
};
const WindowClass<CGUINickName_Change_UI> change{"CGUINickName_Change_UI"};
}
