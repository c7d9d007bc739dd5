#include "engine/log.h"
#include "engine/object.h"

namespace {
// Shows a developer what has gone wrong, over the game.
class CUI_Error : public Component {
    void start() override {
        object().keep();
        notBuiltYet("errors on the screen");
    }
};
const ComponentClass<CUI_Error> known{"CUI_Error"};
}
