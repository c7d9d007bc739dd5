#pragma once
#include "data/tables.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/item/item_inven_mgr.h"
#include "net/server_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

// The steps that ways to a screen are made of: those of the jump targets, and the lobby's ways back.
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

inline void closePopup() { CPopupManager::GetInst().ClosePopup(); }

inline Step open(const char* window, Value data = {}) {
    return [=] { windows().OpenWindow(window, data); };
}

inline Step inventory(std::uint8_t side) {
    return [=] { CGUIItemInvenMgr::GetInst().InvenOpen(side); };
}
}
