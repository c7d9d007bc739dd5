#pragma once
#include "engine/object.h"

// The main loop, on the object "Main". Work that waits across scenes runs there too.
class StartMain : public Component {
public:
    static StartMain* get();

    void fitScreen(vec2 screen);  // to this shape

protected:
    void awake() override;
    void start() override;
    void update() override;
    void lateUpdate() override;
    void paused(bool) override;

private:
    static std::pair<std::string, int> text(int id);
    void HomeBtPushLog();
    vec2 fitted{0};  // the device's pixels, as they were then
};
