#include "features/web_guild/hollin_data_manager.h"
#include "ui/popup_manager.h"
#include "ui/web_window.h"
#include "ui/window_manager.h"

namespace {
std::size_t utf16Length(std::string_view text) {
    std::size_t count = 0;
    for (const unsigned char byte : text) count += (byte & 0xC0) == 0x80 ? 0 : byte >= 0xF0 ? 2 : 1;
    return count;
}

// Asks for the name of a new guild.
class CGUIGuildCreatePopup : public WebWindow {
    Ref<TextInput> MemNickInput = at("Body/Input");
    Ref<Label> MemText = at("Body/Label");
    Ref<Object> MemOkBtn = at("Body/ButtonOK");

    void Init() override {
        MemOkBtn->onClick([this] { create(); });
        closeOn(at("Body/ButtonCancel"));
    }

    void LanguageSetting() override {
        setTexts({{"Body/Label", 39},
                  {"Body/Title/Label", 40},
                  {"Body/ButtonOK/Label", 9},
                  {"Body/ButtonCancel/Label", 10}});
    }

    void Open() override {
        MemNickInput->value("");
        Update();
    }

    void Update() override {
        const bool typed = !MemNickInput->value().empty();
        MemText->show(!typed);
        showReady(*MemOkBtn, typed);
    }

    void create() {
        const auto name = MemNickInput->value();
        if (name.empty() || utf16Length(name) > Limits::webGuildName) {
            CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                                .MemTitle = webText(37),
                                                .MemBody = webText(38),
                                                .MemOktext = webText(9)});
            return;
        }
        HollinDataManager::sendAction("ApiGuildCreate", "api/guild", {{"name", name}});
        windows().ClouseWindow(MemClassName);
    }
};
const WindowClass<CGUIGuildCreatePopup> creation{"CGUIGuildCreatePopup"};
}
