#pragma once
#include "battle/opponent.h"
#include "engine/object.h"
#include "player/formation.h"
#include "ui/frame_load.h"

class CVersusIntro;

// The ways into a battle list who will fight, and load their figures.
class CFrameLoad_Fighters : public CFrameLoad {
public:
    std::vector<std::uint32_t> MemLoadAssetDataID;  // soldier codes, each once

protected:
    enum class Names { lower, asInTable, siege };  // what the figures' bundles are called
    explicit CFrameLoad_Fighters(Names names) : names(names) {}

    void add(std::int64_t code);  // 0 or less is an empty place
    void addFormation(Common::eFormationSlot slot);
    void loadAll();
    bool loadNext();  // one figure; false when none is left

private:
    Names names;
    std::size_t loaded = 0;
};

// The way into a battle with another player's team.
class CFrameLoad_Opponent : public CFrameLoad_Fighters {
protected:
    struct Way {
        Common::eFormationSlot slot;  // the player's team
        std::span<const CServerMatchSoldierData> opponent;
        std::string map;
        std::uint32_t stage;
        Common::eSceneID battle;
    };
    CFrameLoad_Opponent() : CFrameLoad_Fighters(Names::lower) {}
    virtual Way way() const = 0;

private:
    void Initialize() override;
    void step() override;
};

// The battle's map in the scene. A battle can be fought without one: null then.
Object* placeMap(const std::string& name);
// What the stage is named after stands behind the fighters: in the map's "Center", where a dungeon's first wave waits,
// or in its "Between", where they meet another player's team. It is smaller where it is seen from afar.
void placeLandmark(Object& map, const std::string& field, std::uint32_t stage, float size = 1);
std::optional<Colour> lightOf(const Object& child);  // a map tells it by the name of a child: "120 80 40"
void takeFirstLight(const Object& map);

// The window with the two sides. Where it was never opened, nothing waits for it.
struct Versus {
    const char* name;

    void open() const;
    bool hasCome() const;
    void leave() const;
    bool hasLeft() const;

private:
    CVersusIntro* window() const;
};
