#include "tutorial/quests.h"

#include "app/news.h"
#include "data/tables.h"
#include "features/quest/achievement_mgr.h"
#include "tutorial/pretended_answers.h"
#include "tutorial/quest_window.h"
#include "ui/get_item_popup.h"
#include "ui/window_manager.h"

namespace {
std::string keyOf(const CTutorialList& quest) { return fmt::format("{}_PT{}", player().accountpk, quest.Index); }
// The stored number is the quest's index times its state times this factor. The lobby marks a quest as new if its
// number is 0 or 1, so without the factor, quest 1 would still look new when it is done.
constexpr int stateFactor = 3;

void respondIfLending(PACKET request, const std::string& body, bool& answered) {
    if (const auto* quest = CTutorialMngr::GetInst().lendingQuest()) answered |= respondLocally(*quest, request, body);
}
const Listener requestSent{News::sendingRequest, respondIfLending};
// Messages from the server are about the player's own things, so these are back while one is applied.
const Listener messageReceived{News::applyingMessage, [](bool now) { CTutorialMngr::GetInst().suspendLending(now); }};
const Listener allPretended{News::isDataSimulated,
                            [](bool& all) { all |= CTutorialMngr::GetInst().lendingQuest() != nullptr; }};
}

const CTutorialList* CTutorialMngr::find(int index) {
    return tables().MemTutorialQuestList.first([&](auto& row) { return row.Index == index; });
}

bool CTutorialMngr::Open(const CTutorialList& quest, CLessons::Ended ended, std::string sheet) {
    if (sheet.empty()) sheet = quest.UIName;
    const auto by = listed(quest) ? CLessons::By::player : CLessons::By::itself;
    if (by == CLessons::By::itself && lessons().isRunning()) return false;
    lessons().stop();
    listed(quest) ? windows().ALLCloseWindow() : windows().ClouseWindow("WindowAllClose");  // leaves popups open
    running = &quest;
    if (listed(quest)) pretended.emplace(quest);
    const auto onEnd = [ended = std::move(ended)](bool done) { GetInst().EndTutorial(done, ended); };
    if (lessons().play(sheet, by, onEnd, 0, quest.TalkID)) return true;
    EndTutorial(false, {});
    return false;
}

void CTutorialMngr::EndTutorial(bool done, const CLessons::Ended& ended) {
    const auto& quest = *std::exchange(running, nullptr);
    if (pretended) {
        windows().ALLCloseWindow();  // they still show the lent things
        pretended.reset();
    }
    if (ended) return ended(done);
    if (!done || !listed(quest)) return;
    if (stateOf(quest) == toDo) setState(quest, State::done);
    windows().OpenWindow("CGUITutorialNPCTalk");
}

CTutorialMngr::State CTutorialMngr::stateOf(const CTutorialList& quest) {
    return static_cast<State>(std::clamp(Prefs::get(keyOf(quest), 0) / stateFactor / std::max(quest.Index, 1), 0, 2));
}
void CTutorialMngr::setState(const CTutorialList& quest, State state) {
    Prefs::set(keyOf(quest), quest.Index * state * stateFactor);
}

// The reward

void CTutorialMngr::ResultSetting(const C2G_USER_TUTORIALQUEST_ACK& ack) {
    using enum Common::eAchievementResultType;
    const auto* quest = find(static_cast<int>(ack.Index));
    if (quest) setState(*quest, rewarded);
    switch (const auto kind = static_cast<Common::eAchievementResultType>(ack.Type)) {
        case Card:
        case SkillBook:
        case FriendGacha:
        case ItemGacha:
            if (quest) CNGUIGetItemPopup::showGift({quest->IconCode, GetString(quest->RewardString)});
            break;
        default: achievements().addCurrency(kind, ack.Code);
    }
    CGUITutorial_Quest::UpdateScroll();
}

void CTutorialMngr::ErrResultSetting() {
    if (const auto* quest = find(std::exchange(MemTurorialCompleteIdx, 0))) setState(*quest, rewarded);
    CGUITutorial_Quest::UpdateScroll();
}
