#pragma once
#include "battle/loading.h"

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

// Behind the picture of the two sides, once the player is past the first lessons.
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
