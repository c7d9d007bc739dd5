#pragma once
#include "engine/widgets.h"

// Shows the player's keys as "18/24", and beside them the time until the next key, "MAX", or "+2" for a surplus. Each
// call also gives the player the keys that are due since the last call.
class KeyCounter {
public:
    KeyCounter() = default;
    explicit KeyCounter(Object& slot);  // with the children "Text", "Time_Text" and "Key_Text"

    void showKeys();
    void showSiegeKeys();

private:
    void show(int keys, int maximum, const std::string& timer);

    Ref<Label> MemText, MemTimeTxt, MemPlusTxt;
};
