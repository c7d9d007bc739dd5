#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "ui/images_icon.h"
#include "ui/window.h"

namespace {
using Act = BattleChrStatus::Act;

const std::vector<Fighter*>& order() { return battle().MemReadyAct; }

// Returns x, y and scale of a slot in the bar. Index -1 is beyond the edge of the screen.
vec3 poseOf(int index) {
    if (index == 0) return {12, 5, 1.3f};
    return {index < 0 ? -100 : 26 + 72 * index, -9, 0.95f};
}

// One fighter's portrait.
struct Slot : Piece {
    struct Skill : Piece {
        Ref<Picture> icon = at("Icon");
        Ref<Label> coolDown = at("Count");
    };

    Ref<Object> face = at("Face");
    Ref<Picture> portrait = at("Face/Icon");
    Ref<UIImagesIcon> MemAllyIcon = at("Face/bg"), MemBuffIcon = at("Face/buff");
    Ref<Object> MemCover = at("Face/cover");
    Pieces<Skill, 2> skills = at("skill{}");

    void set(const Fighter& one) {
        const bool acted = one.MemChrStatus.MemAct != Act::due;
        object().alpha(1);
        portrait->cell(one.record->MemTexture);
        MemAllyIcon->sellectIconNum(one.team());
        MemCover->show(acted);
        markStatus(one);
        for (int i = 0; i < skills.size(); ++i) {
            const auto* row = one.skills[i].row;
            const int turns = static_cast<int>(one.MemCoolDownTime[i].MemSkill);
            skills[i].show(row && one.team() == Common::Ally);
            if (row) skills[i].icon->cell(row->SkillIcon);
            skills[i].icon->tint(Colour::hex(acted || turns > 0 ? 0x646464 : 0xFFFFFF));
            skills[i].coolDown->text(turns > 0 ? std::to_string(turns) : "");
            skills[i].coolDown->tint(Colour::hex(acted ? 0xC7C7C7 : 0xFFF370));
        }
    }

    // Shows the latest buff that keeps the fighter from acting.
    void markStatus(const Fighter& one) {
        static constexpr std::array<std::uint32_t, 3> marked{3, 146, 8};  // stunned, shocked, frozen
        MemBuffIcon->show(false);
        for (auto& buff : one.MemBuffList)
            if (const auto mark = std::ranges::find(marked, buff.MemID); mark != marked.end()) {
                MemBuffIcon->show();
                MemBuffIcon->sellectIconNum(static_cast<int>(mark - marked.begin()));
            }
    }

    void pose(vec3 pose) {
        object().place(pose.x, pose.y);
        object().scale(pose.z);
    }

    Object* effect(const char* name, float seconds = 0) {
        return spawnEffect(std::string("cfx-actionbar@") + name, object(), seconds);
    }
};

// Shows the order in which the fighters act. The first one, whose turn it is, is larger. TurnPace calls it when
// something changes.
class CGUIBattle_BottomLeft_Turn : public INGUIWin, TurnPace::View {
    Ref<Object> bar = at("Bar"), tray = at("Bar/Tray");
    Pieces<Slot, 11> slots{at("Bar/{}_Slot"), 1};
    Ref<Object> MemActionEfc, MemTargetArrow;
    std::vector<Ref<Object>> MemTargetEfc;

    void Init() override {
        for (int index = 0; index < slots.size(); ++index)
            slots[index].face->onPress([this, index](bool down) { SkillDelegate(index, down); });
    }
    void Open() override { battle().pace.setView(this); }
    void Destroy() override { battle().pace.setView(nullptr); }

    // While a portrait is held, an arrow points at its fighter.
    void SkillDelegate(int index, bool down) {
        MemTargetArrow->destroy();
        if (down && index < std::ssize(order()))
            MemTargetArrow = spawnEffect("cfx-actionbar@arrow", CBattleChr::of(*order()[index]).dummy("Dummy_ID"));
    }

    // Returns the number of fighters that have a slot. The others act as well, but aren't shown.
    int slotCount() const { return std::min(static_cast<int>(order().size()), slots.size()); }

    void forAll(auto&& act) {
        for (int index = 0; index < slotCount(); ++index) act(slots[index], *order()[index]);
    }

    void forTargets(auto&& act) {
        for (const int index : battle().pace.MemTargetIdx)
            if (index < slotCount()) act(slots[index], *order()[index]);
    }

    // Shows each fighter at its last place. Those that have just acted or have fallen are hidden until the order is
    // settled.
    void refresh() {
        for (auto& slot : std::span(slots.begin(), slots.end()).subspan(slotCount())) slot.show(false);
        forAll([](Slot& slot, const Fighter& one) {
            slot.set(one);
            slot.pose(poseOf(one.MemChrStatus.MemOldTurn));
            slot.show(one.alive() && one.MemChrStatus.MemAct != Act::justActed);
        });
        const float end = poseOf(std::max(slotCount() - 1, 0)).x + 56, start = -90;
        tray->size(end - start, tray->size().y);
        tray->place((start + end) / 2, tray->place().y);
    }

    void slide(float time) override {
        for (int index = 0; index < std::ssize(order()); ++index) {
            int& old = order()[index]->MemChrStatus.MemOldTurn;
            if (index < slotCount()) slots[index].pose(glm::mix(poseOf(old), poseOf(index), time));
            if (time >= 1) old = index;
        }
    }

    // Starts after a short wait, moves fast, and stops softly.
    void slideIn(float time) override {
        slide(time >= 1 ? 1 : std::clamp((std::log(29.6f * time + 1e-6f) - 1.2f) / 2.2f, 0.f, 1.f));
    }

    void waveBegins() override {
        bar->show();
        refresh();
    }

    void turnBegins() override {
        refresh();
        slide(1);
        forAll([](Slot& slot, const Fighter&) { slot.effect("glow", 0.2f); });
    }

    void actorReady() override {
        if (!MemActionEfc) MemActionEfc = slots[0].effect("coner_line");
    }

    void targetsMarked() override {
        if (order().empty()) return;
        const auto& actor = *order()[0];
        if (const int skill = actor.MemReserveSkill; skill == 1 || skill == 2)
            MemTargetEfc.push_back(spawnEffect("cfx-actionbar@skillicon", slots[0].skills[skill - 1].object()));
        forTargets([&](Slot& slot, const Fighter& target) {
            MemTargetEfc.push_back(slot.effect(target.team() == actor.team() ? "targetr_g" : "targetr_r"));
        });
    }

    void blowLanded() override {
        forTargets([](Slot& slot, const Fighter&) { slot.effect("hit", 1); });
    }

    void unmark() {
        MemActionEfc->destroy();
        for (auto& mark : std::exchange(MemTargetEfc, {})) mark->destroy();
    }

    void actionEnds() override {
        unmark();
        forTargets([](Slot& slot, const Fighter& target) {
            if (!target.alive()) slot.effect("death", 0.3f);
            slot.markStatus(target);
        });
    }

    void fade(float time) override {
        const float alpha = std::max(0.9f - time, 0.f);
        if (!battle().pace.MemWarfare) slots[0].object().alpha(alpha);
        forTargets([alpha](Slot& slot, const Fighter& target) {
            if (!target.alive()) slot.object().alpha(alpha);
        });
    }

    void orderAdvanced() override { refresh(); }
    void slideBegins() override {
        actorReady();
        refresh();
    }

    // Shows the fighters again that refresh() has hidden.
    void revived() override {
        forAll([](Slot& slot, const Fighter& one) {
            slot.set(one);
            if (slot.shown() || !one.alive()) return;
            slot.show();
            one.MemChrStatus.MemAct == Act::justActed ? slot.effect("appear", 0.3f) : slot.effect("resurrect", 0.5f);
        });
    }

    void waveEnds() override {
        unmark();
        MemTargetArrow->destroy();
        bar->show(false);
    }
};

const WindowClass<CGUIBattle_BottomLeft_Turn> known{"CGUIBattle_BottomLeft_Turn"};
}
