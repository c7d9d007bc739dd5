#pragma once
#include "app/frame_manager.h"
#include "player/formation.h"

// Shows the loading screen between two scenes. Each way has a frame of its own, which takes a step a frame and then
// asks for its destination: `ChangeSceneClass<CFrameLoad_Lobby>(Frame_Load)`.
class CFrameLoad : public IFrameBase {
public:
    void Initialize() override;
    void Update() final;
    void Release() override;
    float progress() const { return MemProgressValue; }

protected:
    virtual void step() {}
    void SelectProgressBar(float value) { MemProgressValue = value; }
    // Adds the destination to this scene, so that what was loaded stays.
    static void goTo(Common::eSceneID scene, int split = 0);

    int MemLoadState = 0;

private:
    float MemProgressValue = 0;  // of the bar, which is full at 1
    std::string MemLoadTexName;  // the window with the picture
};

// For the FadeInEnd of the scene that was loaded behind it.
void closeLoadingScreen();
void closeLoadingWindows();  // only its picture and its bar: a story is still told on it

class CFrameLoad_Lobby : public CFrameLoad {
    void Initialize() override;
    void step() override;
    void Release() override {}
};

class CFrameLoad_Town : public CFrameLoad {
    void step() override;
    void Release() override {}
};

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

// A dungeon, or the player's first battle.
class CFrameLoad_Battle : public CFrameLoad_Fighters {
public:
    CFrameLoad_Battle() : CFrameLoad_Fighters(Names::lower) {}
    static void LoadSnd(const std::string& name);  // the sounds of a figure

private:
    void Initialize() override;
    void step() override;
    void SetLoadAssetName();
};

class CFrameLoad_BurningCrusade : public CFrameLoad_Fighters {
public:
    CFrameLoad_BurningCrusade() : CFrameLoad_Fighters(Names::lower) {}

private:
    void Initialize() override;
    void step() override;
};

// Loads behind the picture of the two sides.
class CFrameLoad_Arena : public CFrameLoad_Fighters {
public:
    CFrameLoad_Arena() : CFrameLoad_Fighters(Names::asInTable) {}

private:
    void Initialize() override;
    void step() override;
};

// The same for a siege, once the player is past the first lessons.
class CFrameLoad_Warfare : public CFrameLoad_Fighters {
public:
    CFrameLoad_Warfare() : CFrameLoad_Fighters(Names::siege) {}

private:
    void Initialize() override;
    void step() override;
    void SetLoadAssetName();
};

class CFrameLoad_Raid : public CFrameLoad_Fighters {
public:
    CFrameLoad_Raid() : CFrameLoad_Fighters(Names::asInTable) {}

private:
    void step() override;
    void SetLoadAssetName();
};

// The scripted siege of the first minutes.
class CFrameLoad_IntroWarfare : public CFrameLoad_Fighters {
public:
    CFrameLoad_IntroWarfare() : CFrameLoad_Fighters(Names::siege) {}

private:
    void FadeInEnd() override;
    void step() override;
    void SetLoadAssetName();
};
