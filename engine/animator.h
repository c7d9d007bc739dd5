#pragma once
#include <glm/vec4.hpp>

#include "clips.h"
#include "object.h"

// Plays the clips of its object (clips.h describes their format). Unless it loops, a state is shown at its end for one
// frame, in which progress() is 1, before the next state begins. All events within a long frame fire in order, unless
// one of them starts another clip.
class Animator : public Component {
public:
    void clips(std::shared_ptr<const Clips> clips);
    void clips(const std::string& builtin);  // built-in clips by name: "soldier"
    bool has(std::string_view state) const { return clips_ && clips_->state(state); }
    void play(std::string_view state, float blend = 0);  // restarts the state; blend: seconds to blend into it
    void set(std::string_view name, int value);          // sets a number that clips refer to: set("State", 3)
    int number(std::string_view name) const;             // 0 if never set
    void speed(float factor) { speed_ = factor; }
    bool enabled = true;  // false: the figure freezes; if it has just been shown, at the start of its clip

    float progress() const;           // within the state: 1 is its end; a loop goes on counting
    float blend() const;              // how far the figure has blended into the state, 0 to 1
    const std::string& clip() const;  // name of the current state

    // Not called by the game:
    const std::string& next() const;  // name of the state that would follow now; empty: none

protected:
    void awake() override;
    void wasHidden() override;  // returns to the first state
    void animate() override;
    void lateUpdate() override;  // poses a figure that hasn't been posed since it was shown
    std::unique_ptr<Component> clone() const override;

private:
    struct Pose {
        Ref<Object> object;
        glm::vec4 base, applied;  // the object's value without its clip, and with it
        glm::vec4 now, old;       // the clip's contribution, and the one to blend from
        bool active = false;
    };
    void enter(const Clips::State& state, float blend);
    bool isStillRequested() const;
    bool allMet(const std::vector<Clips::Number>& conditions) const;
    void scheduleEvents();
    void advance(float secs);
    void raise(const Clips::Event& event);
    void pose(float dt);

    std::shared_ptr<const Clips> clips_;
    std::string builtin_;
    bool awake_ = false;  // templates don't load their clips
    const Clips::State *state_ = nullptr, *requested_ = nullptr;
    float time_ = 0, speed_ = 1, blendSecs_ = 0, blendedSecs_ = 0;
    float phase_ = 0;                                               // where a loop that plays `apart` begins, 0 to 1
    int rounds_ = 0;                                                // how often the current loop has been repeated
    bool startShown_ = false, justEntered_ = false;                 // justEntered_: its events aren't scheduled yet
    bool posed_ = false;                                            // posed since it was last shown
    std::vector<std::pair<float, const Clips::Event*>> scheduled_;  // events still to fire in this round, latest first
    std::vector<Pose> poses_;
    std::vector<Clips::Number> numbers_;
};
