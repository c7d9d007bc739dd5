#pragma once
#include "data/tables.h"
#include "player/formation.h"
#include "ui/navi_popup_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

// The steps that jumps to a screen are made of. The lobby uses them too when the player returns to it.
namespace Navi {
struct Jump {
    Common::eNaviPosType to = Common::eNaviPosType::eNone;
    std::uint32_t dungeon = 0;  // the stage; 0: none
    Common::eSceneID from = Common::eSceneID::Frame_Lobby;
};

// A function that may take the jump as its argument. If it returns false, the jump is refused and the remaining steps
// are skipped.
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

// A target is a list of steps. Each feature registers the ways to its screens in its own folder:
//   const Navi::Ways known{{eArena_Window, {closeAll, lobby({enterArena})}}};
struct Way {  // to a single target, or to all targets from `first` to `last`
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

// Steps that depend on where the jump starts
Step lobby(Steps steps);                     // takes these steps only if it starts in the lobby
Step town(Steps steps);                      // takes these steps only if it starts in the town
bool lobbyOrTown(const Jump& jump);          // refuses the jump if it starts anywhere else
Step returnTo(Common::eReturnLobby screen);  // the lobby opens this screen instead of completing the jump
Step townShows(Common::eReturnTown place);   // the town opens this place when the player next enters it

// Refusals
struct TooEarly {  // text ids of the words before and after the level that opens a screen
    int before, after;
    Common::ePopupBtnType buttons = Common::ePopupBtnType::Type_Ok;
};
constexpr TooEarly forTown{897, 898}, forSiege{895, 896};
// Returns whether the player has this level. If not, tells them that they need `shownLevel`.
bool reached(int level, const TooEarly& words, int shownLevel);
bool unlocked(Common::eContent content, const TooEarly& words);
Step needs(Common::eContent content, TooEarly words);
int naviLevel(Common::eNaviPosType target);  // the player level that opens it, from the table "navidata"
void showNotice(int title, std::string body, Common::ePopupBtnType buttons = Common::ePopupBtnType::Type_Ok);
bool hasSoldiers(Common::eFormationSlot slot);

// Quests: the screens on the way show where to tap, or say why there is no battle.
Step QuestNaviSetting(eQuestNaviType type = eQuestNaviType::NONE);
void expectBattle(bool possible);  // if false, the screens say so instead of showing where to tap
Step onlyIf(bool (*possible)());   // otherwise the jump is refused
Step weapon(eWarfareWeaponType family, Common::eNaviPosType firstTarget);  // its six weapons are consecutive targets

void closeAll();      // windows and popups
void closeWindows();  // but not popups
inline void closePopup() { CPopupManager::GetInst().ClosePopup(); }

inline Step open(const char* window, Value data = {}) {
    return [=] { windows().OpenWindow(window, data); };
}

// For a window that only some scenes have. In the others, the steps are skipped.
Step ifSceneHas(const char* window, Steps steps);
}
