#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/value.h"

// The test Sweep (tests/game/ui_sweep.cpp) opens every window for the player "returning". If a window needs other data,
// declare a SweepCase beside the tests of its feature:
//
//   const SweepCase offer{"CGUIOffer", [] { return CShop::GetInst().Fill(someOffers()), Value(3); }};
//
// The function runs each time before the window opens. If it returns a value, the window is opened with this value.
// A window with several states needs a SweepCase for each. If the window isn't in the window table, also pass its
// layout.
struct SweepCase {
    template <class Prepare>
    SweepCase(std::string window, Prepare prepare, std::string layout = "") {
        all().push_back({std::move(window), std::move(layout), [prepare]() -> Value {
                             if constexpr (std::is_void_v<decltype(prepare())>)
                                 return prepare(), Value();
                             else
                                 return prepare();
                         }});
    }

    struct Case {
        std::string window, layout;
        std::function<Value()> prepare;
    };
    static std::vector<Case>& all() {
        static std::vector<Case> cases;
        return cases;
    }
};
