#include "features/soldier/stair_key.h"

#include "ui/window_manager.h"

namespace {
class CStairKey : public Component {
    std::string window;

    bool configure(const std::vector<std::string>& facts) override {
        if (facts.size() == 1) window = facts[0];
        return !window.empty();
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<CStairKey>(*this); }
    void awake() override { answers("StartSucEfc", &CStairKey::StartSucEfc); }

    void StartSucEfc() {
        if (auto* owner = windows().find<StairOwner>(window)) owner->StartSucEffect();
    }
};

const ComponentClass<CStairKey> known{"CStairKey"};
}
