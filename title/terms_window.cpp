#include "engine/clock.h"
#include "engine/prefs.h"
#include "engine/web.h"
#include "net/server_manager.h"
#include "title/frame_title.h"
#include "ui/window.h"

namespace {
// Asks the player to accept the terms and the privacy policy, and whether notifications may come at night.
class CStart_Popup_UI_Clause : public INGUIWin {
    struct Box : Piece {
        Ref<Object> MemMark = at("Box/Mark");
        bool MemAgree = false;
    };
    enum { terms, privacy, night };

    Pieces<Box, 3> MemBoxes{at("Body/Check_{}"), 1};
    Ref<Object> MemAgreeBtn = at("Body/Agree");
    Ref<Object> MemCover = at("Body/AgreeCover");  // shown instead of MemAgreeBtn until terms and privacy are ticked

    bool MemALLAgree = false;
    float MemALLAgreeTime = 0;  // seconds until the window closes, so that the player sees the ticks

    void Init() override {
        for (auto& box : MemBoxes) box.onClick([this, &box] { CheckBtn(box); });
        at("Body/Terms")->onClick([] { browse("terms"); });
        at("Body/Privacy")->onClick([] { browse("privacy_policy"); });
        at("Body/AgreeAll")->onClick([this] { ALLAgreeBtn(); });
        MemAgreeBtn->onClick([this] { agree(MemBoxes[night].MemAgree); });
    }

    void Open() override {
        MemALLAgree = false;
        showChoice();
    }

    void Update() override {
        if (MemALLAgree && (MemALLAgreeTime -= Clock::dt()) <= 0) agree(true);
    }

    static void browse(const std::string& page) {
        Web::browse(server().MemWebServer[server().SelectWebServer] + page + "/android.html?isWebview=1");
    }

    void CheckBtn(Box& box) {
        box.MemAgree = !box.MemAgree;
        showChoice();
    }

    void showChoice() {
        for (auto& box : MemBoxes) box.MemMark->show(box.MemAgree);
        MemAgreeBtn->show(MemBoxes[terms].MemAgree && MemBoxes[privacy].MemAgree);
        MemCover->show(!MemAgreeBtn->shown());
    }

    void ALLAgreeBtn() {
        for (auto& box : MemBoxes) box.MemMark->show();
        MemALLAgree = true;
        MemALLAgreeTime = 0.3f;
    }

    void agree(bool atNight) {
        MemALLAgree = false;
        Appear(false);
        if (atNight) Prefs::set("NightTimePush", 1);
        CFrameTitle::AcceptTerms();
    }
};
const WindowClass<CStart_Popup_UI_Clause> known{"CStart_Popup_UI_Clause"};
}
