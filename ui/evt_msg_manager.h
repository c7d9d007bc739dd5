#pragma once
#include <algorithm>
#include <vector>

#include "engine/value.h"

namespace Starfall {
// Not used by the game, which announces such changes with News::currencyChanged: notifies all listeners of a currency
// event, in the order in which they were added.
class CEvtMsgManager {
public:
    enum class eEVENT_MEAAGE_ID { Key, Gold, Cash, Honor };
    using FucEventEffect = void (*)(eEVENT_MEAAGE_ID event, const Value& parameter0, const Value& parameter1);

    static void SetFucEventEffect(FucEventEffect f) { MemFucTextKey.push_back(f); }
    static void DelFucEventEffect(FucEventEffect f) {
        const auto last = std::find(MemFucTextKey.rbegin(), MemFucTextKey.rend(), f);
        if (last != MemFucTextKey.rend()) MemFucTextKey.erase(std::next(last).base());
    }
    static void EvtMessageRecive(eEVENT_MEAAGE_ID event, const Value& parameter0, const Value& parameter1) {
        for (auto f : std::vector(MemFucTextKey)) f(event, parameter0, parameter1);
    }

private:
    static inline std::vector<FucEventEffect> MemFucTextKey;
};
}
