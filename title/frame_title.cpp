#include "title/frame_title.h"

#include "app/frame_load.h"
#include "app/sound_manager.h"
#include "data/tables.h"
#include "engine/log.h"
#include "engine/world.h"

static const FrameClass<CFrameTitle> known{Common::eSceneID::Frame_Title};

CFrameTitle* CFrameTitle::now() { return dynamic_cast<CFrameTitle*>(CFrameManager::GetInst().GetNowScene()); }

void CFrameTitle::Initialize() {
    COtherXMLParser::GetInst().AllDataClear();
    CLoadAssetbundle_XLS::Load();
    CLoadAssetbundle_XLS::ServerErr_Load();
    FModManager::GetInst().PlaySoundBgm("Main", 0.7f);
    notBuiltYet("the login");
    if (auto* touch = World::find("Touch_Start"))
        touch->onClick(
            [] { CFrameManager::GetInst().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load); });
}

void CFrameTitle::Connected() { MemTitleState = Common::eTitleState::SERVER_LOGIN; }
void CFrameTitle::LinkLost() { MemTitleState = Common::eTitleState::SERVER_ERR; }
void CFrameTitle::LoginFailed() { MemTitleState = Common::eTitleState::SERVER_LOGIN; }
void CFrameTitle::LoggedIn() { MemTitleState = Common::eTitleState::DATA_SETTING; }
