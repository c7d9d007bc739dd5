#pragma once
#include <map>
#include <mutex>

#include "clock.h"
#include "widgets.h"
#include "world.h"

// What the world keeps between frames. Only for object.cpp, world.cpp and camera.cpp.
class WorldState {
public:
    static WorldState& get();
    struct Slot {
        Object* object = nullptr;
        std::uint32_t turn = 0;
    };
    struct Started {
        Life owner;
        std::shared_ptr<RoutineState> state;
    };
    struct Doomed {
        Life object;
        double at;
    };

    std::vector<Slot> lives;
    std::vector<std::uint32_t> freeLives;
    std::uint64_t treeState = 1;
    std::vector<Component*> components;  // in order of creation; those of templates are not among them
    std::vector<Started> routines;
    std::vector<Doomed> doomed;
    std::vector<Object*> graves;  // destroyed in this frame
    std::unique_ptr<Object> root, limbo;
    std::vector<std::string> scenes;
    std::vector<std::pair<int, bool>> loads;
    std::map<std::string, int, std::less<>> layers{{"Default", 0}};
    Colour light;
    bool quit = false, cameBack = false;
    std::vector<std::function<void()>> phases[3];
    std::mutex guard;
    std::vector<std::function<void()>> posted;  // protected by guard

    int layer(std::string_view name);
    Object& nowhere();
    void endRoutines(const Object& owner);
    void wakeRoot();
    void run(World::Phase phase);
    void start(Component& component);
    void starts();
    void updates();
    void animations();
    void lateUpdates();
    void pause(bool on);
    void runRoutines();
    void bury();
    void loadScenes();
};
