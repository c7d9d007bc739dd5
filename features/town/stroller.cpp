#include "features/town/stroller.h"

#include "engine/animator.h"
#include "engine/clock.h"
#include "engine/literal.h"
#include "engine/random.h"
#include "features/guild/guild_manager.h"
#include "ui/reward.h"

static const ComponentClass<Stroller> known{"Stroller"};

namespace {
constexpr int maxStrollers = 4;
constexpr float speed = 90;  // units per second

// Places along the roads, from the refinery to the ruins. A stroller walks from one to the next.
constexpr vec2 spots[] = {{-535, 72}, {-420, 36}, {-270, -64}, {270, -64}, {420, 36}, {535, 72}};
constexpr int lastSpot = std::size(spots) - 1;
}

void Stroller::spawn(Object& figure, const std::vector<SGuildMember>& members) {
    const int count = std::min(static_cast<int>(members.size()), maxStrollers);
    for (int i = 0; i < count; ++i) {
        auto& one = figure.copy(*figure.parent());
        one.get<Stroller>()->member = members[i].user_pk;
        one.get<Stroller>()->arrive(i * lastSpot / (maxStrollers - 1));
        Reward::soldier(static_cast<std::uint32_t>(members[i].leadersoldier_code)).showIn(Ref(one.child("Face")));
        one.show();
    }
}

void Stroller::arrive(int at) {
    spot = at;
    goal = spots[spot];
    object().place(goal.x, goal.y);
}

void Stroller::update() {
    if (const auto* guildMember = guild().GetGuildMemegerData(member))  // the player can change their name in the town
        Ref<Label>(at("Name"))->text(literal(guildMember->nickname.value_or("")));
    const vec2 here(object().place());
    const float left = glm::distance(here, goal), step = speed * Clock::dt();
    Ref<Animator>(at(""))->set("State", left > 0);
    const bool right = goal.x > here.x;  // figures are drawn looking to the left
    if (left > 0) Ref<Object>(at("Face"))->turn(right ? glm::quat(0, 0, 1, 0) : glm::quat(1, 0, 0, 0));
    if (left > step) {
        const auto to = here + (goal - here) * (step / left);
        return object().place(to.x, to.y);
    }
    object().place(goal.x, goal.y);
    if ((pause -= Clock::dt()) <= 0) walkOn();
}

// Walks on to a neighbouring place, unless somebody is there.
void Stroller::walkOn() {
    pause = static_cast<float>(Random::integer(1, 6));
    const int next = std::clamp(spot + (Random::integer(0, 2) ? 1 : -1), 0, lastSpot);
    for (auto& other : object().parent()->children())
        if (const auto* one = other->get<Stroller>(); one && other->shown() && one->spot == next) return;
    spot = next;
    goal = spots[spot];
}
