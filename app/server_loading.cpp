#include "app/server_loading.h"

#include "app/frame_manager.h"
#include "app/news.h"
#include "data/localized.h"
#include "engine/clock.h"
#include "engine/tween.h"

namespace {
const Localized<const char*> MemLoadingFont{{"NOW LOADING", "NOW LOADING", "CHARGEMENT", "LADEVORGANG", "CARGANDO",
                                             "CARREGANDO", "CARICAMENTO", "NOW LOADING", "SEDANG MEMUAT", "กำลังโหลด",
                                             "ĐANG TẢI"}};
constexpr float MemTextDelay = 0.3f, MemImageDelayTime = 0.5f;
}

void CUIServerLoading::Init(Object& above) {
    LoadingPanel = above.child("ServerLoding");
    LoadingPanel->show(false);
}

void CUIServerLoading::show(bool image, bool text) {
    MemText = text ? MemLoadingFont.localized() : "";
    MemLoadingText->text(MemText);
    MemLoadingText->show(image && text);
    MemLoadingImg->show(image);
    LoadingPanel->show();
}

// Blocks touches at once, but darkens the screen only after a while, so that quick responses don't flicker. If another
// wait has just ended, the screen stays dark.
void CUIServerLoading::ServerLoading() {
    const bool continues = waitEndedAt == Clock::realNow();
    if (!IsOpenLoading() && !continues) MemBackbg->show(false);
    show(continues && MemBackbg->shown(), true);
    MemIamgeOpen = m_ServerLoadingCheck = true;
    m_fTimeCheck = ImageDeltatime = 0;
}
void CUIServerLoading::OpenBackBlack() {
    MemBackbg->show();
    show(true, true);
}
void CUIServerLoading::OpenBackLoading() {
    MemBackbg->show();
    show(false, true);
}

void CUIServerLoading::Close() {
    if (isWaiting()) waitEndedAt = Clock::realNow();
    LoadingPanel->show(false);
    m_ServerLoadingCheck = false;
    m_fTimeCheck = 0;
}

void CUIServerLoading::Update() {
    if (IsOpenLoading() && (Textdeltatime += Clock::realDt()) > MemTextDelay) {
        Textdeltatime = 0;
        auto text = MemText;
        for (int i = 0; i < dots; ++i) text += " .";
        MemLoadingText->text(text);
        dots = (dots + 1) % 4;
    }
    if (m_ServerLoadingCheck) updateTimeout();
    if (MemIamgeOpen && (ImageDeltatime += Clock::realDt()) > MemImageDelayTime) {
        MemIamgeOpen = false;
        if (!MemBackbg->shown()) {
            LoadingPanel->alpha(0);
            tween(*LoadingPanel).fade(1, 0.2f).real();
        }
        MemBackbg->show();
        MemLoadingImg->show();
        MemLoadingText->show();
    }
}

// Counts the seconds until the timeout, which the first scenes don't have.
void CUIServerLoading::updateTimeout() {
    using enum Common::eSceneID;
    const auto scene = frames().GetNowSceneID();
    if (scene == Frame_Intro || scene == Frame_Path || scene == Frame_Title || scene == Frame_Load) return;
    News::waitingForResponse.announce(m_fTimeCheck += Clock::realDt());
}

// Not called by the game

void CUIServerLoading::RunLoading() {
    MemBackbg->show();
    show(true, false);
}
