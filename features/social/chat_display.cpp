#include "app/frame_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/news.h"
#include "engine/clock.h"
#include "engine/literal.h"
#include "engine/world.h"
#include "features/social/chat_window.h"
#include "features/social/line_pieces.h"
#include "player/game_setting_mgr.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

// Shows the newest line of the chat at the top of the scene.
class CGUIDisplay : public Piece {
public:
    void Open(const CChatData& line) {
        if (!*this) return;
        const bool gain = line.MemType == CChatData::gain;
        if (gain && line.MemName == player().Nick) return Close();
        const auto text = textOf(line);
        if (!gain && text.empty()) return;  // only for the chat window
        show();
        for (auto* part : {&MemGetText->object(), &*MemStarimg, &MemText->object()}) part->show(gain);
        gain ? showGain(line) : showText(text);
        RunTimeCount::GetInst().Setupdate_display();
    }

    void Close() {
        if (!*this) return;
        show(false);
        RunTimeCount::GetInst().Stopupdate_display();
    }

private:
    Ref<Label> MemIDText = at("ID");
    Ref<Label> MemGetText = at("Get");
    Ref<Object> MemStarimg = at("star");
    Ref<Label> MemText = at("Text");

    float MemLimitx() const { return object().size().x - 30; }

    static std::string textOf(const CChatData& line) {
        switch (line.MemType) {
            case CChatData::said:
            case CChatData::guild: return "[8ae84c]" + literal(line.MemName) + " [e1decf]: " + literal(line.MemText);
            case CChatData::tip: return "[fff000]" + line.MemName;
            default: return "";
        }
    }

    void showText(const std::string& text) {
        ChatLine::write(*MemIDText, text, MemLimitx());
        ChatLine::lineUp({&MemIDText->object()}, -MemLimitx() / 2, 0);
    }

    void showGain(const CChatData& line) {
        constexpr float gap = 2;
        const auto colour = COtherConverter::GetNameColor(line.MemRank);
        ChatLine::write(*MemGetText, colour + line.MemGain, MemLimitx() / 2);
        ChatLine::write(*MemText, fmt::format("{}X{}[e1decf]{}", colour, line.MemRank, GetString(1270)), MemLimitx());
        const float end = ChatLine::lineUp({&MemGetText->object(), &*MemStarimg, &MemText->object()}, gap, gap);
        const auto writer = "[8ae84c]" + literal(line.MemName) + "[e1decf] " + GetString(1271);
        ChatLine::write(*MemIDText, writer + line.MemWhatorwhere + " ", MemLimitx() - end);
        ChatLine::lineUp({&MemIDText->object(), &MemGetText->object(), &*MemStarimg, &MemText->object()},
                         -MemLimitx() / 2, gap);
        for (auto* part : {&MemGetText->object(), &*MemStarimg})
            part->onClick([line] { return ChatLine::lookAtGain(line); });
    }
};

namespace {
bool loading() { return frames().GetNowSceneID() == Common::eSceneID::Frame_Load; }

bool covered() {
    using enum Common::eWinType;
    const auto* frame = IFrameBattle::current();
    const bool battleHasEnded = frame && frame->IsEndGame();
    return battleHasEnded || !windows().opened(Window).empty() || !windows().opened(Popup).empty();
}

const Listener battleStarted{News::battleBegins, [] { chat().InitDisplayWin(); }};
const Listener displayTimeout{News::frameRan, [] { RunTimeCount::GetInst().Update(); }};
const Listener settingChanged{News::settingChanged, [](Common::eGameSettingType setting, bool on) {
                                  if (setting == Common::eGameSettingType::eDisplay) chat().MemDisplaySetting = on;
                              }};
}

void CChatManager::InitDisplayWin() {
    auto* object = World::root().child("UI Root/Camera_3/Anchor-TopRight/DisplayWin");
    if (!object) return;
    newest.reset();
    MemDisplay = std::make_shared<CGUIDisplay>();
    MemDisplay->put(object);
}

void CChatManager::OnDisplay(const CChatData& line) {
    newest = line;
    showNewest();
}

// The newest line waits while a window covers the scene, and from the end of a battle until the player has left it.
void CChatManager::showNewest() {
    if (!newest) return;
    const auto* window = CGUIChatting::findListening();
    const bool canShow = MemDisplay && MemDisplaySetting && !loading() && window && !window->isopen() &&
                         !windows().isOpen("CBattleReward");
    if (canShow && covered()) return;
    if (canShow) MemDisplay->Open(*newest);
    newest.reset();
}

void CChatManager::CloseDisplay() {
    if (MemDisplay && !loading()) MemDisplay->Close();
}

void RunTimeCount::Update() {
    using enum Common::eSceneID;
    chat().showNewest();
    const auto scene = frames().GetNowSceneID();
    if (scene != Frame_Arena && scene != Frame_Warfare && scene != Frame_Raid) MemDisplaytime += Clock::realDt();
    if (MemDisplayon && (covered() || MemDisplaytime >= MemDisplaytimelimit)) chat().CloseDisplay();
}
