#include "app/frame_load.h"
#include "app/sound_manager.h"
#include "data/tables.h"
#include "engine/log.h"
#include "engine/world.h"

namespace {
// The title picture; a tap starts the game.
class CFrameTitle : public IFrameBase {
    void Initialize() override {
        COtherXMLParser::GetInst().AllDataClear();
        CLoadAssetbundle_XLS::Load();
        CLoadAssetbundle_XLS::ServerErr_Load();
        FModManager::GetInst().PlaySoundBgm("Main", 0.7f);
        notBuiltYet("the login");
        if (auto* touch = World::find("Touch_Start"))
            touch->onClick(
                [] { CFrameManager::GetInst().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load); });
    }
};

const FrameClass<CFrameTitle> known{Common::eSceneID::Frame_Title};
}
