#pragma once
#include <span>

#include "battle/rules/field.h"
#include "engine/object.h"

// Converts points of the field to places on the canvas, as seen by the current camera.
struct FieldView {
    glm::mat4 matrix{1};
    vec2 half{640, 360};  // half the size of the canvas
    vec2 operator()(vec3 world) const { return vec2(matrix * glm::vec4(world, 1)); }
};

// A number or a text that floats over a fighter. Times are seconds of game time, lengths are canvas units.
struct CBattlePlaneControler {
    Ref<Object> label, MemDummy;
    float below = 0;  // distance of the followed point below MemDummy, in world units
    vec2 offset{0};
    vec2 size{0};    // of the area that other labels must not cover
    float rise = 0;  // how far it rises in its first 0.75 seconds
    float lifetime = 1, fadeTime = 0;
    int MemIndex = -1;  // row of a buff's name; for a number that sums up blows, index of the latest
    float age = 0;      // below 0: it isn't shown yet
    Show::Number kind{};
    int amount = 0;  // the value that a number shows

    bool Update();  // false: its time is over
    void follow(const FieldView& view);
    bool isShown() const { return age >= 0; }
    bool covers(const CBattlePlaneControler& other) const {
        return glm::all(glm::lessThan(glm::abs(place - other.place) * 2.f, size + other.size));
    }

    vec2 place{0};
    float lift = 0;  // how far it has moved up, by rising and to avoid other labels
};

// The numbers over one fighter form a column. Moves the columns of different fighters apart where they would overlap.
// They don't move back.
void separateColumns(std::span<CBattlePlaneControler> numbers, const FieldView& view);

// Places the labels over their fighters without overlaps: the first one keeps its place, later ones move up.
void arrange(std::span<CBattlePlaneControler> labels, const FieldView& view);
