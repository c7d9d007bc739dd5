#pragma once
#include "data/quest_tables.h"
#include "protocol/records.h"
#include "tutorial/pretended_state.h"
#include "tutorial/sheet.h"

// The guide's quests: lessons with a row of "tutorialquestlist". Those below 1000 stand in the quest window: they lend
// the player what they are about, and are rewarded once. The others lead to a new place, and begin by themselves.
class CTutorialMngr : public CSingleton<CTutorialMngr> {
public:
    static const CTutorialList* find(int index);  // null: there is none
    static bool listed(const CTutorialList& quest) { return quest.Index <= 999; }

    // Closes all windows, and begins. `ended` takes the place of the quest's own end, and `sheet` of its sheet. False:
    // it does not run.
    bool Open(const CTutorialList& quest, CLessons::Ended ended = {}, std::string sheet = {});
    const CTutorialList* lending() const { return pretended ? running : nullptr; }  // null: all is real

    void serverSpeaks(bool now) {
        if (pretended) pretended->aside(now);
    }

    // How far the player is with one. Only this device knows, until its reward is asked for.
    enum State { toDo, done, rewarded };
    static State stateOf(const CTutorialList& quest);

    int MemTurorialCompleteIdx = 0;                             // whose reward was asked for
    void ResultSetting(const C2G_USER_TUTORIALQUEST_ACK& ack);  // it is the player's
    void ErrResultSetting();                                    // it was so before

private:
    static void setState(const CTutorialList& quest, State state);
    void EndTutorial(bool done, const CLessons::Ended& ended);

    const CTutorialList* running = nullptr;
    std::optional<PretendedState> pretended;
};
