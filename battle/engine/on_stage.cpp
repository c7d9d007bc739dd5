#include "battle/engine/on_stage.h"

#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/overlay.h"
#include "engine/clock.h"
#include "engine/random.h"

namespace {
struct GameDice : Dice {
    int integer(int below) override { return Random::integer(0, below); }
    float real(float from, float to) override { return Random::real(from, to); }
};

// Put on a passive skill's effect: when its clip raises the event End, the affected fighter flinches. The battle waits
// for that.
class CBattleBuffEffect : public Component {
public:
    explicit CBattleBuffEffect(CBattleChr& fighter) : MemAtker(&fighter) {}

private:
    void awake() override {
        answers("End", &CBattleBuffEffect::End);
        MemAtker->flinchEffect = &object();
    }
    void update() override {
        if (object().get<Animator>()->progress() >= 1) release();
    }
    bool release() {
        if (!MemAtker || MemAtker->flinchEffect.get() != &object()) return false;
        MemAtker->flinchEffect = {};
        return true;
    }
    void End() {
        if (release()) MemAtker->SetAnimationState(AniState::Damage);
    }
    Ref<CBattleChr> MemAtker;
};

// Returns the delay in seconds after which the next buff is shown, so that several at once appear one after another.
float nextBuffDelay() {
    static double next = 0;
    const double now = Clock::now(), start = next < now || next > now + 2 ? now : next;
    next = start + 0.1;
    return static_cast<float>(start - now);
}
Routine showBuffEffect(Ref<CBattleChr> on, const CBuffBase* buff, float wait) {
    co_await seconds(wait);
    spawnEffect(CEffectManager::GetInst().findBuffEffect(buff->EffectName, on->team()), on->dummy(buff->CreatePostion),
                5);
}

struct OnStage : Show {
    static CBattleChr& chr(Fighter& one) { return CBattleChr::of(one); }
    float wait = 0;  // delay of the buff whose name was shown last

    void number(Fighter& on, Number kind, float amount, float delay) override {
        overlay().CreateDamage(chr(on), kind, static_cast<int>(amount), delay);
    }
    void name(Fighter& on, std::string_view text, Name style) override {
        const bool buff = style != Name::notice && style != Name::weakPoint;
        wait = buff ? nextBuffDelay() : 0;
        overlay().CreateBuffName(chr(on), text, style, wait);
    }
    void tint(Fighter& on, std::string_view colour) override {
        if (colour != "FFFFFF") chr(on).flash(colour);
    }
    void pose(Fighter& on, AniState state) override { chr(on).SetAnimationState(state); }
    void hold(Fighter& on, bool still) override { chr(on).hold(still); }
    void damagedByBuff(Fighter& on) override { battle().pace.AddBufTarget(on); }
    void revived(Fighter& on) override { chr(on).reappear(); }

    void buffBegins(Fighter& on, const CBuffBase& buff) override {
        if (buff.EffectType != Common::eBuffEffectType::eLoop)
            chr(on).Component::start(showBuffEffect(&chr(on), &buff, wait));
    }

    void passive(Fighter& on, Fighter& caster, std::string_view name, bool isReaction) override {
        if (overlay().CreateUIEffect(chr(on), name)) return;
        auto* effect =
            spawnEffect(CEffectManager::GetInst().findEffect(name), chr(isReaction ? caster : on).dummy("Dummy_R"), 5);
        if (auto* clips = effect && !isReaction ? effect->find<Animator>() : nullptr)
            clips->object().add<CBattleBuffEffect>(chr(on));
    }

    void enemiesDefeated(Fighter* last) override {
        if (battle().isSiege() || battle().MemNowWave < IFrameBattle::current()->mode().waves) return;
        if (!last && !battle().MemCharData.empty()) last = battle().MemCharData.back();
        if (last) director().StartEndBattleEffect(chr(*last));
    }
};
}

Dice& gameDice() {
    static GameDice dice;
    return dice;
}

Show& onStage() {
    static OnStage show;
    return show;
}
