#include "battle/effects/scene_components.h"

#include "battle/effects/configured.h"
#include "battle/effects/effect_manager.h"
#include "battle/effects/trigger_manager.h"
#include "engine/animator.h"
#include "engine/clock.h"
#include "engine/tween.h"

void CShadowPos::lateUpdate() {
    if (!MemDummy) MemDummy = object().parent()->child("Body");
    if (!MemDummy) return;
    const auto feet = MemDummy->worldPlace();
    object().worldPlace({feet.x, object().worldPlace().y, feet.z});
}

void Standing::awake() {
    panel_ = object().get<Panel>();
    if (!panel_) panel_ = &object().add<Panel>();
}
void Standing::lateUpdate() { panel_->order(1000 - static_cast<int>(object().worldPlace().y * 360)); }

namespace {
const ComponentClass<CShadowPos> shadowPos{"CShadowPos"};
const ComponentClass<Standing> standing{"Standing"};
}

// Not used by the game's layouts

void CDelayActive::update() {
    if (!MemTime) return;
    if (*MemTime >= 0) return void(*MemTime -= Clock::dt());
    MemTime.reset();
    show(MemActive);
}

void CExplosionTown::update() {
    if (!MemTime) return;
    if (*MemTime > 0) return void(*MemTime -= Clock::dt());
    MemTime.reset();
    Explosion();
}

void CExplosionTown::Explosion() {
    if (auto* blast = spawnEffect(MemEffect.get(), *object().parent(), 5)) blast->place(object().place());
    MemWreck->show();
    show(false);
    if (const auto& group = director().MemCamGroup) tween(*group).shake(vec3(0.1f), 1);
}

void CLookatObject::update() {
    const auto* feet = MemLookObj ? MemLookObj->child("Dummy_" + MemLookObj->name() + "/Dummy_SHADOW") : nullptr;
    if (!feet) return;
    const auto at = feet->worldPlace();
    if (!OldPos) OldPos = at;
    aimAt(object(), {at.x, at.y * MemLookY - (at.y - OldPos->y), at.z});
}

void CChangeColor::update() {
    if (MemMainColor == MemOldColor) return;
    if (auto* look = object().get<Widget>()) look->tint(MemMainColor);
    MemMainColor = MemOldColor;
}

void CAniEnabled::update() {
    if (!std::exchange(MemAniEnabled, false)) return;
    if (auto* animator = object().get<Animator>()) animator->enabled = true;
}

namespace {
// Keeps its object upright and facing the player, however its parents are rotated or mirrored.
class CNewBillBoard : public Component {
    void lateUpdate() override {
        glm::mat3 above(object().parent()->world());
        if (glm::determinant(above) == 0) return;
        for (int i = 0; i < 3; ++i) above[i] = glm::normalize(above[i]);
        above[2] = glm::cross(above[0], above[1]);
        object().turn(glm::inverse(glm::quat_cast(above)));
    }
};

// Shows its first child after some seconds: "+CDelayEfc=0.5".
class CDelayEfc : public Configured<CDelayEfc> {
    bool configure(const std::vector<std::string>& facts) override { return readParameters(facts, MemTime); }
    void update() override {
        if (MemNowTime > MemTime && !std::exchange(MemActive, true) && !object().children().empty())
            object().children()[0]->show();
        MemNowTime += Clock::dt();
    }
    float MemTime = 1, MemNowTime = 0;
    bool MemActive = false;
};

const ComponentClass<CDelayActive> delayActive{"CDelayActive"};
const ComponentClass<CExplosionTown> explosionTown{"CExplosionTown"};
const ComponentClass<CLookatObject> lookAtObject{"CLookatObject"};
const ComponentClass<CChangeColor> changeColor{"CChangeColor"};
const ComponentClass<CAniEnabled> aniEnabled{"CAniEnabled"};
const ComponentClass<CNewBillBoard> billBoard{"CNewBillBoard"};
const ComponentClass<CDelayEfc> delayEfc{"CDelayEfc"};
}
