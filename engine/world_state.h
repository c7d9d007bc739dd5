#pragma once
#include <map>
#include <mutex>

#include "clock.h"
#include "widgets.h"
#include "world.h"

// The data that the world keeps between frames. Only object.cpp, world.cpp and camera.cpp use it.
class WorldState {
public:
    static WorldState& get();
    struct Slot {
        Object* object = nullptr;
        std::uint32_t generation = 0;
    };
    struct Started {
        ObjectHandle owner;
        std::shared_ptr<RoutineState> state;
    };
    struct DelayedDestroy {
        ObjectHandle object;
        double at;
    };

    std::vector<Slot> slots;
    std::vector<std::uint32_t> freeSlots;
    std::uint64_t treeVersion = 1;
    std::vector<Component*> components;  // in order of creation; those of templates are not among them
    std::vector<Started> routines;
    std::vector<DelayedDestroy> delayedDestroys;
    std::vector<Object*> destroyed;  // in this frame
    std::unique_ptr<Object> root, dummy;
    std::vector<std::string> scenes;
    std::vector<std::pair<int, bool>> requestedScenes;
    std::map<std::string, int, std::less<>> layers{{"Default", 0}};
    Colour light;
    bool quit = false;
    bool resumed = false;  // the player has come back, and no frame has run since
    std::vector<std::function<void()>> phases[3];
    std::mutex postedMutex;
    std::vector<std::function<void()>> posted;  // protected by postedMutex

    int layer(std::string_view name);
    Object& dummyObject();
    void endRoutines(const Object& owner);
    void wakeRoot();
    void run(World::Phase phase);
    void start(Component& component);
    void startComponents();
    void updateComponents();
    void animateComponents();
    void lateUpdateComponents();
    void pause(bool on);
    void runRoutines();
    void freeDestroyed();
    void loadScenes();
};
