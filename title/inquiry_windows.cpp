#include <nlohmann/json.hpp>

#include "app/build_setting.h"
#include "data/string_manager.h"
#include "data/text_marks.h"
#include "engine/device.h"
#include "engine/web.h"
#include "player/player_manager.h"
#include "title/requests.h"
#include "ui/window_manager.h"

namespace {
// Sends an inquiry to the support team through the game server.
class CSet_Inquire_Popup_UI : public INGUIWin {
    Ref<TextInput> MemTitle = at("Body/Subject/Input");
    Ref<TextInput> MemEmail = at("Body/Email/Input");
    Ref<TextInput> MemPhone = at("Body/Phone/Input");
    Ref<TextInput> MemComment = at("Body/Comment/Input");
    Ref<Object> MemCover = at("Body/Button/Cover");

    void Init() override {
        closeOn(at("Body/Close"));
        at("Body/Button")->onClick([this] { return InquireDelegate(); });
    }

    void Open() override { Update(); }
    void Update() override { MemCover->show(!isComplete()); }

    bool isComplete() const {
        return !MemTitle->value().empty() && !MemEmail->value().empty() && !MemComment->value().empty();
    }

    Click InquireDelegate() {
        if (!isComplete()) return Click::Ignored;
        const nlohmann::ordered_json inquiry{{"uuid", std::to_string(player().accountpk)},
                                             {"nick", player().Nick},
                                             {"title", MemTitle->value()},
                                             {"phone", MemPhone->value()},
                                             {"email", MemEmail->value()},
                                             {"comment", MemComment->value()},
                                             {"ver", CBuildSettingManger::GetInst().GetGameVer()},
                                             {"device", Device::model()}};
        windows().ClouseWindow(MemClassName);
        SendZENDESK(inquiry.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
        return Click::Done;
    }
};
const WindowClass<CSet_Inquire_Popup_UI> form{"CSet_Inquire_Popup_UI"};

// Starts an email to the support team about one of four topics.
class CInquire_Kate_Popup_UI : public INGUIWin {
    Pieces<Ref<Object>, 4> MemTopics{at("Body/Grid/Topic_{}"), 1};

    void Init() override {
        closeOn(at("Body/Close"));
        for (int i = 0; i < MemTopics.size(); ++i) MemTopics[i]->onClick([i] { BtnDelegate(i + 1); });
    }

    static void BtnDelegate(int category) {
        const auto escapedText = [&](int text) {
            return Web::escaped(filled(GetString(text), {{"<ca>", GetString(1261 + category)},
                                                         {"<nick>", player().Nick},
                                                         {"<id>", std::to_string(player().accountpk)},
                                                         {"<mo>", Device::model()},
                                                         {"<os>", Device::system()},
                                                         {"<ver>", CBuildSettingManger::GetInst().GetGameVer()}}));
        };
        Web::browse("mailto:" + GetString(1268) + "?subject=" + escapedText(1269) +
                    "&body=" + escapedText(category < 4 ? 1289 : 1290));
    }
};
const WindowClass<CInquire_Kate_Popup_UI> mail{"CInquire_Kate_Popup_UI"};
}
