// Not used by the game's layouts: components for experiments. A layout adds one with its parameters:
// "+ctest12=From,To".
#include <cmath>

#include "engine/clock.h"
#include "engine/draw_list.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/world.h"
#include "ui/rows.h"

namespace {
// A list with `ScrollNum` empty rows.
class CTestScrollView : public Component {
    int ScrollNum = 5;
    Rows<Row> MemSclView{at("")};

    bool configure(const std::vector<std::string>& facts) override {
        ScrollNum = std::stoi(facts.at(0));
        return true;
    }
    void start() override {
        MemSclView.Init(ScrollNum, [](Row&, int) {});
    }
    std::unique_ptr<Component> clone() const override {
        auto copy = std::make_unique<CTestScrollView>();
        copy->ScrollNum = ScrollNum;
        return copy;
    }
};
const ComponentClass<CTestScrollView> list{"CTestScrollView"};

struct TEST : Component {};
const ComponentClass<TEST> nothing{"TEST"};

// Interpolates between two vectors, both in direction and in length.
vec3 slerp(vec3 from, vec3 to, float part) {
    part = std::clamp(part, 0.f, 1.f);
    const float lengths[] = {glm::length(from), glm::length(to)};
    if (lengths[0] == 0 || lengths[1] == 0) return glm::mix(from, to, part);
    const float angle = std::acos(std::clamp(glm::dot(from, to) / lengths[0] / lengths[1], -1.f, 1.f));
    if (std::sin(angle) < 1e-4f) return glm::mix(from, to, part);
    const vec3 direction =
        (std::sin((1 - part) * angle) * from / lengths[0] + std::sin(part * angle) * to / lengths[1]) / std::sin(angle);
    return direction * std::lerp(lengths[0], lengths[1], part);
}

// Moves in an arc from one object to another, over and over.
class ctest12 : public Component {
    static constexpr float ttIme = 1, harf = 0.4f, height = 0.5f, ddddd = 0.8f, gap = 2.5f;
    std::string test1, test2;
    float sum = 0;

    bool configure(const std::vector<std::string>& facts) override {
        test1 = facts.at(0);
        test2 = facts.at(1);
        return true;
    }
    void update() override {
        const auto *from = World::find(test1), *to = World::find(test2);
        if (!from || !to || from->worldPlace() == to->worldPlace()) return;
        const vec3 p1 = from->worldPlace(), p2 = to->worldPlace();
        const float reach = 0.35f * glm::distance(p1, p2);
        const vec3 turn = p1 + reach * glm::normalize(p2 - p1);
        const vec3 centre = (p1 + p2) * harf - vec3(0, height + sum * gap, 0);
        const float llleeennn = glm::distance(object().worldPlace(), turn);
        sum += Clock::dt() * (llleeennn * 3 / reach) / (ttIme / ddddd);
        object().worldPlace(slerp(p1 - centre, p2 - centre, sum) + centre);
        if (sum >= 1) sum = 0;
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<ctest12>(*this); }
};
const ComponentClass<ctest12> arc{"ctest12"};

// A wheel with eleven fields, which turns ever more slowly and stops at the field with the given number.
class test2222 : public Component {
    static constexpr float MemMaxCnt = 3, MemMaxSpeed = 200, MemAcc = 1, MemMinSpeed = 10;
    float MemEndCnt = 0, MemRotZ = 0, MemRand = 0;

    bool configure(const std::vector<std::string>& facts) override {
        MemEndCnt = std::stof(facts.at(0));
        return true;
    }
    void start() override { MemRand = Random::real(MemEndCnt - 1.4f, MemEndCnt - 0.7f) - 1; }
    void update() override {
        const float left = (MemRand * 32.72f - MemRotZ) / (MemMaxCnt * -360) + 1;
        const float speed = MemAcc * MemMaxSpeed * left;
        if (speed > MemMinSpeed) MemRotZ -= speed * Clock::dt();
        object().turn(MemRotZ);
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<test2222>(*this); }
};
const ComponentClass<test2222> wheel{"test2222"};

// Logs its object's position in the order in which objects are drawn.
class test7 : public Component {
    void update() override {
        DrawList drawList;
        drawList.collect();
        const auto own = std::ranges::find(drawList.items, &object(), &DrawList::Item::object);
        if (own != drawList.items.end()) Log::note("renderQueue = {}", own - drawList.items.begin());
    }
};
const ComponentClass<test7> order{"test7"};
}
