#pragma once
#include "engine/widgets.h"

// Keys as the player reads them: "18/24", and beside it the time until the next one, "MAX", or "+2" for a surplus.
// Showing them also counts those that have grown back; the count follows with the next showing.
class KeyCounter {
public:
    KeyCounter() = default;
    explicit KeyCounter(Object& slot);  // with the children "Text", "Time_Text" and "Key_Text"

    void showKeys();
    void showSiegeKeys();

private:
    void show(int keys, int most, const std::string& timer);

    Ref<Label> MemText, MemTimeTxt, MemPlusTxt;
};
