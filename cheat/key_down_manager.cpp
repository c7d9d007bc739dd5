#include "cheat/key_down_manager.h"

#include "app/asset_bundle.h"
#include "app/build_setting.h"
#include "app/loose_files.h"
#include "engine/touch.h"
#include "engine/world.h"

void CKeyDownManager::Update() {
    if (CBuildSettingManger::GetInst().GetBuildType() == Common::eBuildType::Live) return;
    if (Keys::pressed(Keys::Key::f1)) CLoadAssetbundle_Global::Select(Common::eStringType::ko);
    if (Keys::pressed(Keys::Key::f2)) CLoadSoundFile::GetInst().Load("crocket_skill_1", "Sound");
}

// Not called by the game

void CKeyDownManager::Logout() { World::quit(); }
