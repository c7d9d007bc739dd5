#pragma once
#include <span>

#include "battle/rules/field.h"
#include "engine/object.h"

// Where points of the field lie on the canvas, as the cameras stand.
struct FieldView {
    glm::mat4 matrix{1};
    vec2 half{640, 360};  // of the canvas
    vec2 operator()(vec3 world) const { return vec2(matrix * glm::vec4(world, 1)); }
};

// Keeps a number or a word over its fighter, for so many seconds of game time. Lengths are canvas units.
struct CBattlePlaneControler {
    Ref<Object> label, MemDummy;
    float below = 0;  // the followed point, in world units
    vec2 offset{0};
    vec2 room{0};    // that it keeps clear of others
    float rise = 0;  // in its first three quarters of a second
    float life = 1, fades = 0;
    int MemIndex = -1;  // the row of a buff's name; the last of the blows that went into a number
    float age = 0;      // below 0: it is still to come
    Show::Number kind{};
    int amount = 0;  // that a number tells

    bool Update();  // false: it has gone
    void follow(const FieldView& view);
    bool showing() const { return age >= 0; }
    bool covers(const CBattlePlaneControler& other) const {
        return glm::all(glm::lessThan(glm::abs(place - other.place) * 2.f, room + other.room));
    }

    vec2 place{0};
    float lift = 0;  // by which it has risen and made way
};

// The columns of fighters who stand one behind the other make way to the sides, and stay there.
void spread(std::span<CBattlePlaneControler> numbers, const FieldView& view);

// Puts them over their fighters, so that none covers another: the first stays, and later ones make way upwards.
void arrange(std::span<CBattlePlaneControler> labels, const FieldView& view);
