#pragma once
#include "data/quest_tables.h"
#include "protocol/records.h"
#include "tutorial/pretended_state.h"
#include "tutorial/sheet.h"

// The guide's quests: lessons with a row in the table "tutorialquestlist". Those with an index below 1000 are listed in
// the quest window, lend the player what they need, and give a reward once. The others lead to a new part of the game
// and start by themselves, except 1001, which only walks start.
class CTutorialMngr : public CSingleton<CTutorialMngr> {
public:
    static const CTutorialList* find(int index);  // null if there is none
    static bool listed(const CTutorialList& quest) { return quest.Index <= 999; }

    // Closes all windows and starts a quest. `ended` is called instead of the quest's usual end, and `sheet` replaces
    // its sheet. Returns false if the quest can't start.
    bool Open(const CTutorialList& quest, CLessons::Ended ended = {}, std::string sheet = {});
    // The quest that lends the player things; null: none does.
    const CTutorialList* lendingQuest() const { return pretended ? running : nullptr; }

    void suspendLending(bool on) {
        if (pretended) pretended->suspend(on);
    }

    // The player's progress in a quest. Only this device knows it, until the reward is requested.
    enum State { toDo, done, rewarded };
    static State stateOf(const CTutorialList& quest);

    int MemTurorialCompleteIdx = 0;                             // the quest whose reward was requested
    void ResultSetting(const C2G_USER_TUTORIALQUEST_ACK& ack);  // the reward was granted
    void ErrResultSetting();                                    // the reward had already been granted

private:
    static void setState(const CTutorialList& quest, State state);
    void EndTutorial(bool done, const CLessons::Ended& ended);

    const CTutorialList* running = nullptr;
    std::optional<PretendedState> pretended;
};
