#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/value.h"

// A test opens every window for the player "returning" (tests/game/ui_sweep.cpp). If a window needs other data, declare
// a Swept beside the tests of its feature:
//
//   const Swept offer{"CGUIOffer", [] { return CShop::GetInst().Fill(someOffers()), Value(3); }};
//
// The function runs each time before the window opens. If it returns a value, the window is opened with it. Declare
// several for a window with several states. If the window table doesn't have the window, pass its layout too.
struct Swept {
    template <class Prepare>
    Swept(std::string window, Prepare prepare, std::string layout = "") {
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
