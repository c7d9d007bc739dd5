#include "app/asset_bundle.h"
#include "app/frame_manager.h"
#include "data/string_manager.h"
#include "data/tables.h"

namespace {
// Shows the logo while it reads what the first windows need: texts and the window table.
class CFrameIntro : public IFrameBase {
    void Initialize() override {
        auto& texts = CStringManager::GetInst();
        CLoadAssetbundle_Global::Load(texts.GetLanguageSet());
        CLoadAssetbundle_XLS::LoadUI();
        texts.Init(texts.GetLanguageSet());
    }

    void Update() override {
        CFrameManager::GetInst().ChangeSceneID(Common::eSceneID::Frame_Title, false,
                                               Common::eSceneEffectType::FideInOut, 0.5f, 0);
    }
};

const FrameClass<CFrameIntro> known{Common::eSceneID::Frame_Intro};
}
