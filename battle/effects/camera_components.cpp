#include "battle/effects/camera_components.h"

#include "app/define.h"
#include "battle/effects/configured.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/hud/overlay.h"
#include "engine/clock.h"
#include "engine/screen.h"
#include "engine/world.h"

using Define::BATTLE_CAM_BASE_SIZE;

void CCameraZoom::awake() {
    // Keeps the back rows in view on narrow screens.
    if (auto* camera = object().get<Camera>()) camera->across = 16.f / 9;
    answers("ZoomUpdate", &CCameraZoom::ZoomUpdate);
    answers("ShakeZoomUpdate", &CCameraZoom::ShakeZoomUpdate);
}

void CCameraZoom::ZoomUpdate(float value) {
    if (auto* camera = object().get<Camera>()) camera->size = value;
}

void CCameraZoom::ShakeZoomUpdate(float value) {
    ZoomUpdate(BATTLE_CAM_BASE_SIZE - 0.1f * (value < 0.8f ? value / 0.8f : (1 - value) / 0.2f));
}

void CCameraZoom::update() {
    if (!MemHeight || !MemHeightDummy) return;
    const auto& base = director().MemCamBase;
    if (!base) return;
    const auto seen = vec3(glm::inverse(base->world()) * glm::vec4(MemHeightDummy->worldPlace(), 0)) - base->place();
    auto& group = *object().parent();
    group.place(group.place().x, seen.y / 15);
}

namespace {
// Part of "Camera01" of an effect camera: zooms in on the acting fighter, stays there, and returns to the main camera's
// view. "+CloseUp=0.55,0.5" sets the zoom, and how many seconds the camera stays. If it stays for less than half a
// second, it also shows the targets: it moves there with a fighter that runs up to them, or follows the first missile.
// It doesn't if the targets are too large for the view: a raid's boss, or enemies in all three rows.
class CloseUp : public Configured<CloseUp> {
    static constexpr float secondsIn = 0.2f, secondsOut = 0.25f, minSeconds = 0.5f;
    static constexpr float stepToTarget = 0.7f, meleeSeconds = 1.35f, secondsToFirstShot = 0.85f, rangedSeconds = 2;

    bool configure(const std::vector<std::string>& facts) override { return readParameters(facts, size_, stay_); }
    void start() override {
        height_ = object().place().y;
        const auto* figure = object().parent()->parent();
        auto* caster = figure ? figure->get<CBattleChr>() : nullptr;
        if (!caster || stay_ >= minSeconds || battle().is(Common::eMapType::Raid) || inAllRows(*caster)) return;
        const bool melee = !caster->MemAnimator->number("Far") && !caster->MemAnimator->number("Way");
        stay_ = melee ? meleeSeconds : rangedSeconds;
        if (melee)
            ahead_ = -stepToTarget;
        else
            shooter_ = caster;
    }
    void lateUpdate() override {
        const auto& main = director().MemCamChr;
        auto* own = object().find<Camera>();
        if (!main || !own) return;
        age_ += Clock::dt();
        const float closeness = glm::smoothstep(0.f, secondsIn, age_) - glm::smoothstep(0.f, secondsOut, age_ - stay_);
        own->size = glm::mix(main->size, main->size * size_, closeness);
        own->across = main->across;

        // Stays within the main camera's view, because the map ends there.
        const auto mainPlace = main->object().worldPlace();
        auto seen = vec3(object().parent()->world() * glm::vec4(ahead_ * closeness, height_, 0, 1));
        if (shooter_ && !shooter_->MemAtkInfo.Target.empty())
            seen = glm::mix(seen, centreOfTargets(), glm::smoothstep(0.f, 0.3f, age_ - secondsToFirstShot));
        const float aspect = Screen::size().x / Screen::size().y, high = std::max(1.f, main->across / aspect);
        const auto margin = vec3(aspect, 1, 0) * high * std::abs(main->size - own->size);
        object().worldPlace(glm::clamp(seen, mainPlace - margin, mainPlace + margin));
        // The view must not be mirrored, even if the fighter is.
        if (own->object().world()[0].x < 0) object().scale(object().scale() * vec3(-1, 1, 1));
        overlay().follow();
    }

    static bool inAllRows(const CBattleChr& caster) {
        const auto height = [](auto& slot) { return CBattleChr::of(*slot.ID).object().worldPlace().y; };
        const auto& all = caster.MemAtkInfo.Target;
        const auto [low, high] = std::ranges::minmax_element(all, {}, height);
        return !all.empty() && director().MemCamChr && height(*high) - height(*low) > director().MemCamChr->size * 0.5f;
    }

    vec3 centreOfTargets() const {
        const auto& all = shooter_->MemAtkInfo.Target;
        vec3 sum(0);
        for (auto& slot : all) sum += vec3(CBattleChr::of(*slot.ID).object().world() * glm::vec4(0, height_, 0, 1));
        return sum / static_cast<float>(all.size());
    }

    float size_ = 0.6f, stay_ = 0.5f, height_ = 0, ahead_ = 0, age_ = 0;
    Ref<CBattleChr> shooter_;
};

// For a camera that a clip moves: the clip's scale sets how much of the field is visible.
class CClipZoom : public Component {
    void lateUpdate() override {
        if (auto* camera = object().get<Camera>()) camera->size = BATTLE_CAM_BASE_SIZE * object().scale().x;
    }
};

const ComponentClass<CCameraZoom> zoom{"CCameraZoom"};
const ComponentClass<CClipZoom> clipZoom{"CClipZoom"};
const ComponentClass<CloseUp> closeUp{"CloseUp"};

// Not used by the game's layouts

// Follows another object of the scene, with a factor for the distance: "+CBGCamGroup=0.5,CameraGroup". Without a name,
// it follows the main camera.
template <class Self>
class Follower : public Configured<Self> {
    bool configure(const std::vector<std::string>& facts) override {
        return this->readParameters(facts, MemMoveGap, name_);
    }
    void start() override { MemCenCam = World::find(name_); }
    std::string name_ = "Main Camera";

protected:
    float MemMoveGap = 0;
    Ref<Object> MemCenCam;
};

class CBGCamGroup : public Follower<CBGCamGroup> {
    void update() override {
        if (MemCenCam) object().place(MemCenCam->place() * MemMoveGap);
    }
};

class CBGCamZoom : public Follower<CBGCamZoom> {
    void update() override {
        auto* own = object().get<Camera>();
        if (const Ref<Camera> centre = MemCenCam; centre && own)
            own->size = (centre->size - BATTLE_CAM_BASE_SIZE) * MemMoveGap + 1.035f;
    }
};

// Stays one unit in front of another object: "+CFrontDir=Boss".
class CFrontDir : public Configured<CFrontDir> {
    bool configure(const std::vector<std::string>& facts) override { return readParameters(facts, name_); }
    void start() override { TarObj = World::find(name_); }
    void update() override {
        if (TarObj) object().worldPlace(TarObj->worldPlace() - glm::normalize(vec3(TarObj->world()[0])));
    }
    std::string name_;
    Ref<Object> TarObj;
};

const ComponentClass<CBGCamGroup> backgroundGroup{"CBGCamGroup"};
const ComponentClass<CBGCamZoom> backgroundZoom{"CBGCamZoom"};
const ComponentClass<CFrontDir> inFront{"CFrontDir"};
}
