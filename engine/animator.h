#pragma once
#include "object.h"

// The states of an animated figure, and the clip that each plays: text in the content, shared by all characters.
class Clips;

// Plays clips on its object. Every clip that is waited for ends, and all events crossed in a long frame fire in order.
class Animator : public Component {
public:
    void clips(std::shared_ptr<const Clips> clips);
    void clips(const Clips* clips);  // of a bundle that outlives it
    bool has(std::string_view state) const;
    void play(std::string_view state, float blend = 0);  // from its start
    void set(std::string_view name, int value);          // numbers that transitions ask: set("State", 3)
    int number(std::string_view name) const;
    void speed(float factor) { speed_ = factor; }
    float speed() const { return speed_; }
    bool enabled = true;

    float progress() const;           // of the state: 1 is its end; a loop goes on counting
    const std::string& clip() const;  // the state that plays
    const std::string& next() const;  // the one that it is blending into, else ""

protected:
    std::unique_ptr<Component> clone() const override;

private:
    friend struct AnimatorClock;
    struct Playing {
        std::string state;
        float at = 0;
    };
    std::shared_ptr<const Clips> clips_;
    Playing now_, next_;
    float blend_ = 0, blended_ = 0, speed_ = 1;
    std::vector<std::pair<std::string, int>> numbers_;
};
