#include "features/quest/quest_direct.h"

#include "app/define.h"
#include "app/sound_manager.h"
#include "battle/engine/battle_manager.h"
#include "engine/clock.h"
#include "engine/touch.h"
#include "features/quest/quest_manager.h"
#include "ui/typed_text.h"
#include "ui/window_manager.h"

namespace {
constexpr auto className = "CNGUIQuestDirect";
constexpr float touchPause = 0.4f;
constexpr int slideSound = 6001;

const WindowClass<CNGUIQuestDirect> known{className};
}

bool CNGUIQuestDirect::play(const Lines& lines, bool isClearQuest, bool isBrief) {
    auto* window = windows().find<CNGUIQuestDirect>(className);
    if (!window || lines.empty()) return false;
    windows().OpenWindow(className);
    window->m_isBrief = isBrief;
    window->SettingQueue(lines, isClearQuest);
    return true;
}

void CNGUIQuestDirect::SettingQueue(const Lines& lines, bool isClearQuest) {
    MemOpen = true;  // it opens in a later frame, but callers already wait for the end of the talk
    const bool busy = !m_TalkQueue.empty();
    auto& queue = busy ? m_ReserveTalkQueue : m_TalkQueue;
    queue.insert(queue.end(), lines.begin(), lines.end());
    (busy ? m_ReserveisClearQuest : m_isClearQuest) = isClearQuest;
    if (busy || !MemInit) return;
    m_LeftNPC.clear();
    m_RightNPC.clear();
    NextStep();
}

void CNGUIQuestDirect::Init() {
    m_LeftNPC.put(at("NPC"));
    m_RightNPC.put(at("NPC2"));
    at("BG")->onClick([this] { Touch(); });
    m_TextBg->onClick([this] {
        if (m_isBrief) typeTo(text.size());
        Touch();
    });
    at("Skip")->onClick([this] { Skip(); });
    MemUpDateYtoN = true;
    if (!m_TalkQueue.empty()) NextStep();
}

void CNGUIQuestDirect::Open() {
    if (!talking) return finish();
    Touch::replaced(*MemWin);
    WaitForOpenWindow = battle().firstBattle ? 0.5f : 0.1f;
    WaitForTouch = touchPause;
    m_QuestClearEffect->show(false);
}

void CNGUIQuestDirect::Appear(bool on) {
    if (!on) MemWin->show(false);
}

void CNGUIQuestDirect::Update() {
    const float dt = Clock::realDt();
    WaitForTouch -= dt;
    if (WaitForOpenWindow > 0 && (WaitForOpenWindow -= dt) <= 0) reveal();
    if (m_TextStream && (m_ChatInterval -= dt) <= 0) typeTo(endOfLetter(text, m_StreamIndex));
}

void CNGUIQuestDirect::reveal() {
    MemWin->show();
    m_QuestClearEffect->show(m_isClearQuest);
    if (m_isClearQuest) FModManager::GetInst().PlaySoundUI(Define::QuestClearSound);
}

void CNGUIQuestDirect::NextStep() {
    if (m_TalkQueue.empty()) return finish();
    const auto line = m_TalkQueue.front();
    m_TalkQueue.pop_front();
    talking = true;
    m_NPCName->text(line.m_PortraitName.localized());
    showSpeaker(line);
    text = line.m_ContentText.localized();
    typeTo(0);
}

void CNGUIQuestDirect::showSpeaker(const QuestTalkDirect& line) {
    using enum Common::eQuestPortraitPos;
    if (line.m_PortraitPos != Left && line.m_PortraitPos != Right) return;
    const bool right = line.m_PortraitPos == Right;
    auto &speaker = right ? m_RightNPC : m_LeftNPC, &other = right ? m_LeftNPC : m_RightNPC;
    speaker.set(line.m_PortraitResourceName, right ? Portrait::Side::right : Portrait::Side::left);
    speaker.slideIn();
    other.slideOut();
    if (!right || !m_LastNpcDirect) FModManager::GetInst().PlaySoundUI(slideSound);
    m_LastNpcDirect = right;

    const float side = right ? 1.f : -1.f;
    m_NPCName->object().place(460 * side, -136);
    m_TextBg->place(10 * side, -260);
}

void CNGUIQuestDirect::typeTo(std::size_t end) {
    m_StreamIndex = end;
    m_TextStream = end < text.size();
    m_Contents->type(text, end);
    m_Pointer->show(!m_TextStream);
}

void CNGUIQuestDirect::Touch() {
    if (m_TextStream) return typeTo(text.size());
    if (WaitForTouch > 0) return;
    WaitForTouch = touchPause;
    NextStep();
}

void CNGUIQuestDirect::Skip() {
    typeTo(text.size());  // the line may stay visible until the next talk
    m_TalkQueue.clear();
    NextStep();
}

// Closes the window. If another talk is waiting, the window stays open instead, and the player's next touch starts the
// talk.
void CNGUIQuestDirect::finish() {
    auto waiting = std::exchange(m_ReserveTalkQueue, {});
    if (waiting.empty()) return windows().ClouseWindow(className);
    m_TalkQueue = std::move(waiting);
    m_isClearQuest = std::exchange(m_ReserveisClearQuest, false);
    MemWin->show(false);
    Open();
}

// The back key or a lost battle can end a talk early. No line of it may be left for the next talk.
void CNGUIQuestDirect::Close() {
    m_TalkQueue.clear();
    m_ReserveTalkQueue.clear();
    talking = m_TextStream = m_LastNpcDirect = false;
    QuestManager::SetQuestRefresh();
}

void CNGUIQuestDirect::Destroy() {
    m_LeftNPC.release();
    m_RightNPC.release();
}
