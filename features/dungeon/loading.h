#pragma once
#include "battle/loading.h"

// The loading scene before a battle against monsters.
class CFrameLoad_Battle : public CFrameLoad_Fighters {
public:
    CFrameLoad_Battle() : CFrameLoad_Fighters(Names::lower) {}

    // Not called by the game:
    static void LoadSnd(const std::string& name);  // loads the sounds of a figure

protected:
    virtual void addParty();
    virtual void enter();

private:
    void Initialize() override;
    void step() override;
    void SetLoadAssetName();
};
