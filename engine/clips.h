#pragma once
#include <glm/vec4.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "value.h"

// The movements of figures: a text file of states, shared by all figures whose children have the same names.
//
//   Idle     1.6s  State=0  loop                   a state: its name, its length, the number that requests it
//     Body   scale 0:1,1  0.8:1.03,0.96  1.6:1,1   a child, and its scale at 0, 0.8 and 1.6 seconds
//   Attack   0.7s  State=3  then Idle
//     Body   move  0:0,0  0.15:-20,0  0.3:40,8  0.7:0,0
//     Body   turn  0:0  0.3:-15  0.7:0
//     Body   turn  0:0  0.3:10  0.7:0   if Far=1     replaces the line above while the number Far is 1
//     at 0.3s  Hit "0,3,5"                         calls the operation Hit of the figure's components
//     at 0.3..0.5s  Hit "0,3,5"  times Hits        as often as the number Hits says, spread over this time
//     at 0.3s  Hit "{Blow},3,1"                    {Blow} stands for the value of the number Blow
//     at 0.6s  EndFarAttack 0  if Far=1            only if the number Far is 1 when the state begins
//     at 0s    show Fx                             also: hide Fx, picture Body wolf
//
// Children move, turn (degrees, anticlockwise), scale, fade and tint relative to their values in the layout; "." is the
// figure itself. The first state plays by itself. At its end a state stops, continues with the state after `then`, or
// repeats if it is a `loop`.
//
// Numbers are set with Animator::set(). Setting State to 3 requests the state with "State=3": it interrupts a loop at
// once, and any other state at its end. A loop that names a number repeats only while the number has that value. A
// state that `stays` ignores all requests. A loop that plays `apart` starts at a different point for each figure, so
// that they don't breathe in step.
class Clips {
public:
    enum class Property { move, turn, scale, fade, tint };
    struct Part {  // a child and the property that clips change
        std::string path;
        Property property;
        bool operator==(const Part&) const = default;
    };
    struct Key {
        float at;
        glm::vec4 value;
    };
    using Number = std::pair<std::string, int>;
    struct Track {
        std::size_t part;
        std::vector<Key> keys;
        std::vector<Number> conditions;
        glm::vec4 value(float at) const;
    };
    struct Event {
        float from, to;
        std::string operation;
        Value value;
        std::string times;
        std::vector<Number> conditions;
    };
    struct State {
        std::string name;
        float secs = 0;
        bool loop = false, stays = false, apart = false;
        std::string next;
        std::vector<Number> numbers;
        std::vector<Track> tracks;
        std::vector<Event> events;
    };
    struct Fault {
        int line;
        std::string reason;
    };

    static Clips read(std::string_view text);
    static glm::vec4 neutral(Property property);
    const State* state(std::string_view name) const;

    std::string name;
    std::vector<State> states;
    std::vector<Part> parts;
    std::vector<Fault> faults;  // invalid lines, which are skipped
};
