#pragma once
#include "engine/object.h"

// Starts the game, and updates its managers in every frame. Routines that must survive a scene change are started on
// its object, "Main".
class StartMain : public Component {
public:
    static StartMain* get();

    void fitScreen(vec2 screen);  // adapts resolution and UI to a screen of this size

protected:
    void awake() override;
    void start() override;
    void update() override;
    void lateUpdate() override;
    void paused(bool) override;

private:
    static std::pair<std::string, int> text(int id);  // the text and its font size
    void HomeBtPushLog();
    vec2 fittedSize{0};  // Screen::windowSize() at the last fitScreen()
};
