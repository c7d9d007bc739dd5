#pragma once
#include "data/tables.h"
#include "player/formation.h"
#include "ui/navi_popup_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

// The steps that several ways to a screen are made of: those of the jump targets, and the lobby's ways back.
namespace Navi {
struct Jump {
    Common::eNaviPosType to = Common::eNaviPosType::eNone;
    std::uint32_t dungeon = 0;
    Common::eSceneID from = Common::eSceneID::Frame_Lobby;
};

// A function with or without the jump. One that says false refuses the jump: the steps after it are not taken.
class Step {
public:
    template <class F>
    requires(std::invocable<F> || std::invocable<F, Jump>) Step(F f) {
        take = [f](const Jump& jump) {
            const auto call = [&] {
                if constexpr (std::invocable<F>)
                    return f();
                else
                    return f(jump);
            };
            if constexpr (std::is_void_v<decltype(call())>)
                return call(), true;
            else
                return call();
        };
    }
    std::function<bool(const Jump&)> take;
};
using Steps = std::vector<Step>;

inline bool take(const Steps& steps, const Jump& jump) {
    return std::ranges::all_of(steps, [&](auto& step) { return step.take(jump); });
}
inline Step all(Steps steps) {
    return [=](const Jump& jump) { return take(steps, jump); };
}

// A target is a list of such steps. A feature names the ways to its screens in its own folder:
//   const Navi::Ways known{{eArena_Window, {closeAll, lobby({enterArena})}}};
struct Way {  // to one target, or to all from the first to the last
    Way(Common::eNaviPosType only, Steps steps) : Way(only, only, std::move(steps)) {}
    Way(Common::eNaviPosType first, Common::eNaviPosType last, Steps steps)
        : first(first), last(last), steps(std::move(steps)) {}
    Common::eNaviPosType first, last;
    Steps steps;
};
struct Ways {
    Ways(std::initializer_list<Way> ways) { all().insert(all().end(), ways); }
    static std::vector<Way>& all();
};

// Where the jump starts
Step lobby(Steps steps);
Step town(Steps steps);
bool lobbyOrTown(const Jump& jump);
Step returnTo(Common::eReturnLobby screen);  // the lobby opens it in place of finishing the jump
Step townShows(Common::eReturnTown place);   // when the player enters it next

// Refusals
struct TooEarly {  // the texts around the level that a screen opens at
    int before, after;
    Common::ePopupBtnType buttons = Common::ePopupBtnType::Type_Ok;
};
constexpr TooEarly forTown{897, 898}, forSiege{895, 896};
bool reached(int level, const TooEarly& words, int told);
bool unlocked(Common::eContent content, const TooEarly& words);
Step needs(Common::eContent content, TooEarly words);
int naviLevel(Common::eNaviPosType target);  // which it opens at by the table of targets
void say(int title, std::string body, Common::ePopupBtnType buttons = Common::ePopupBtnType::Type_Ok);
bool manned(Common::eFormationSlot slot);

// Quests: the screen on the way shows where to tap. Without a battle it says why there is none.
Step QuestNaviSetting(eQuestNaviType type = eQuestNaviType::NONE);
void expectBattle(bool possible);
Step provided(bool (*possible)());                                         // else it leads no further
Step weapon(eWarfareWeaponType family, Common::eNaviPosType firstTarget);  // the target is one of its six, in order

void closeAll();      // windows and popups
void closeWindows();  // other popups stay
inline void closePopup() { CPopupManager::GetInst().ClosePopup(); }

inline Step open(const char* window, Value data = {}) {
    return [=] { windows().OpenWindow(window, data); };
}

// For a window that only some scenes have. One that no scene has yet tells so when it is opened.
Step whereThereIs(const char* window, Steps steps);
}
