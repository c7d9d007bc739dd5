#pragma once
#include "battle/opponent.h"
#include "engine/object.h"
#include "player/formation.h"
#include "ui/frame_load.h"

class CVersusIntro;

// Base of the loading screens before a battle. They list the soldiers who will fight and load their figures.
class CFrameLoad_Fighters : public CFrameLoad {
public:
    std::vector<std::uint32_t> MemLoadAssetDataID;  // soldier codes, each once

protected:
    // How the figures' bundles are named. `lower`: the soldier's name from the table, in lower case. `asInTable`: the
    // unchanged name. `siege`: the same, except that siege weapons have their code as name.
    enum class Names { lower, asInTable, siege };
    explicit CFrameLoad_Fighters(Names names) : names(names) {}

    void add(std::int64_t code);  // ignores 0 and below, which mark empty places
    void addFormation(Common::eFormationSlot slot);
    void loadAll();
    bool loadNext();  // loads one figure; returns false when none is left

private:
    Names names;
    std::size_t loaded = 0;
};

// Loading screen before a battle against another player's team.
class CFrameLoad_Opponent : public CFrameLoad_Fighters {
protected:
    struct Setup {
        Common::eFormationSlot slot;  // the player's own team
        std::span<const CServerMatchSoldierData> opponent;
        std::string map;
        std::uint32_t stage;
        Common::eSceneID battle;
    };
    CFrameLoad_Opponent() : CFrameLoad_Fighters(Names::lower) {}
    virtual Setup setup() const = 0;

private:
    void Initialize() override;
    void step() override;
};

// Adds the battle's map to the scene. Returns null if there is no such map; the battle then runs without one.
Object* placeMap(const std::string& name);
// Shows the landmark that a stage is named after, at one of the places where a team stops
// (content/include/map_way.txt): "Start", where also two players' teams meet, or "Wave_1" to "Wave_3". `size` below 1
// makes it look distant.
void placeLandmark(Object& map, const std::string& stop, std::uint32_t stage, float size = 1);
std::optional<Colour> lightOf(const Object& child);  // reads a light colour from the child's name, such as "120 80 40"
void applyMapLight(const Object& map);

// The window that introduces both sides. If it was never opened, hasOpened() and hasClosed() return true.
struct Versus {
    const char* name;

    void open() const;
    bool hasOpened() const;
    void close() const;
    bool hasClosed() const;

private:
    CVersusIntro* window() const;
};
