#pragma once
#include <glm/vec4.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "value.h"

// How figures move: a text file of states, shared by all figures whose children have the same names.
//
//   Idle     1.6s  State=0  loop                   a state: its name, its length, the number that asks for it
//     Body   scale 0:1,1  0.8:1.03,0.96  1.6:1,1   a child, and what it is like at each second
//   Attack   0.7s  State=3  then Idle
//     Body   move  0:0,0  0.15:-20,0  0.3:40,8  0.7:0,0
//     Body   turn  0:0  0.3:-15  0.7:0
//     Body   turn  0:0  0.3:10  0.7:0   if Far=1     in place of the line above, while a number stands so
//     at 0.3s  Hit "0,3,5"                         calls the operation Hit of the figure's components
//     at 0.3..0.5s  Hit "0,3,5"  times Hits        as often as the number Hits says, spread over this time
//     at 0.3s  Hit "{Blow},3,1"                    with the figure's number Blow in its place
//     at 0.6s  EndFarAttack 0  if Far=1            only while a number stands so
//     at 0s    show Fx                             also: hide Fx, picture Body wolf
//
// Children move, turn (degrees, anticlockwise), scale, fade and tint on top of what they are like in their layout; "."
// is the figure itself. The first state plays by itself. At its end a state stands still, or goes on with `then`, or
// begins again with `loop`. A number that changes ends a loop at once, and any other state at its end; a loop that has
// a number ends with the round in which the number no longer stands. No number ends a state that `stays`. A loop that
// plays `apart` begins somewhere in its round, so that figures don't breathe in step.
class Clips {
public:
    enum class What { move, turn, scale, fade, tint };
    struct Part {  // something that a clip of the set changes
        std::string path;
        What what;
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
        std::vector<Number> only;
        glm::vec4 value(float at) const;
    };
    struct Event {
        float from, to;
        std::string operation;
        Value value;
        std::string times;
        std::vector<Number> only;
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
    static glm::vec4 neutral(What what);
    const State* state(std::string_view name) const;

    std::string name;
    std::vector<State> states;
    std::vector<Part> parts;
    std::vector<Fault> faults;  // lines that were left out
};
