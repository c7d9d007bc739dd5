#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/value.h"

// The sweep opens every window for the player "returning". One that needs more says so among the tests of its feature:
//
//   const Swept offer{"CGUIOffer", [] { return CShop::GetInst().Fill(someOffers()), Value(3); }};
//
// The function runs before each opening; what it gives, if anything, is the window's data. A window with several faces
// says so several times. One that the window table lacks names its layout too.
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
