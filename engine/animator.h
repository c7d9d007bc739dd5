#pragma once
#include <glm/vec4.hpp>

#include "clips.h"
#include "object.h"

// Plays clips on its object (clips.h tells how they are written). Every clip that is waited for ends and can be seen at
// its end for a frame; all events crossed in a long frame fire in order, unless one of them starts another clip.
class Animator : public Component {
public:
    void clips(std::shared_ptr<const Clips> clips);
    void clips(const Clips* clips);          // of a bundle that outlives it
    void clips(const std::string& builtin);  // "soldier"
    bool has(std::string_view state) const { return clips_ && clips_->state(state); }
    void play(std::string_view state, float blend = 0);  // from its start; how long the figure flows into it
    void set(std::string_view name, int value);          // numbers that clips ask for: set("State", 3)
    int number(std::string_view name) const;             // 0 when never set
    void speed(float factor) { speed_ = factor; }
    float speed() const { return speed_; }
    bool enabled = true;  // else it stands still: where it was, or at its clip's start

    float progress() const;           // of the state: 1 is its end; a loop goes on counting
    float blend() const;              // how far the figure has flowed into it, 0 to 1
    const std::string& clip() const;  // the state that plays
    const std::string& next() const;  // what follows at its end, as things stand; empty: nothing

protected:
    void awake() override;
    void wasHidden() override;  // begins anew when it is shown again
    void animate() override;
    void lateUpdate() override;  // what didn't play in this frame is seen at its start
    std::unique_ptr<Component> clone() const override;

private:
    struct Pose {
        Ref<Object> object;
        glm::vec4 below, put;  // what the object is like without its clip, and with it
        glm::vec4 now, old;    // the clip's share, and where it flows from
        bool on = false;
    };
    void enter(const Clips::State& state, float blend);
    bool stands() const;
    bool holds(const std::vector<Clips::Number>& all) const;
    void plan();
    void advance(float secs);
    void raise(const Clips::Event& event);
    void pose(float dt);

    std::shared_ptr<const Clips> clips_;
    std::string builtin_;
    bool awake_ = false;  // a template looks for no clips
    const Clips::State *state_ = nullptr, *asked_ = nullptr;
    float at_ = 0, speed_ = 1, blend_ = 0, blended_ = 0;
    float phase_ = 0;  // where in their round it begins clips that play apart
    int rounds_ = 0;
    bool begun_ = false, fresh_ = false;                      // its start was seen; its events are still to be planned
    bool seen_ = false;                                       // in any pose, since it was shown
    std::vector<std::pair<float, const Clips::Event*>> due_;  // of this round, latest first
    std::vector<Pose> poses_;
    std::vector<Clips::Number> numbers_;
};
