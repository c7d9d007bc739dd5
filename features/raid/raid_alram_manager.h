#pragma once
#include <deque>
#include <string>

#include "engine/widgets.h"

// A banner that rises from the lower edge of the screen when somebody has found a beast, except during a battle. If
// there are several, each is shown for three seconds.
class CRaidAlramManager : public Component {
public:
    static void SetAlram(std::string title);

private:
    void start() override;
    void update() override;

    static inline std::deque<std::string> MemAlramList;
    Ref<Label> MemTitle = at("Label");
    float MemTimer = 0;  // seconds left for the current text
};
