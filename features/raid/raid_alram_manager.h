#pragma once
#include <deque>
#include <string>

#include "engine/widgets.h"

// A banner that rises from the lower edge, whatever the player does: somebody has found a beast. One text after the
// other shows for three seconds.
class CRaidAlramManager : public Component {
public:
    static void SetAlram(std::string title);

private:
    void start() override;
    void update() override;

    static inline std::deque<std::string> MemAlramList;
    Ref<Label> MemTitle = at("Label");
    float MemTimer = 0;  // what the text has left
};
