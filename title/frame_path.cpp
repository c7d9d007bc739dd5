#include "app/asset_bundle.h"
#include "app/frame_manager.h"
#include "app/loose_files.h"
#include "app/sound_manager.h"
#include "data/string_manager.h"
#include "data/tables.h"
#include "engine/animator.h"
#include "engine/world.h"
#include "title/patch_download.h"
#include "ui/popup_manager.h"

namespace {
// Downloads and installs the new patches after the player has agreed, then opens the title.
class CFramePath : public IFrameBase, Holder {
    Object* top() const override { return World::find("UI Root/Camera_5/Anchor-Center/direct_prologue_gauge/Loading"); }

    PatchDownload download = at("");
    bool DownLoadChackPopup = false;  // the player agreed to the download

    void Initialize() override {
        FModManager::GetInst().PlaySoundBgm("Main", 0.3f);
        playStory(false);
        download.showProgress();
    }

    DisconnectPolicy disconnectPolicy() const override { return DisconnectPolicy::deferToNextScene; }

    void FadeInEnd() override {
        const auto startDownload = [this] {
            DownLoadChackPopup = true;
            CPopupManager::GetInst().ClosePopup();
            playStory(true);
        };
        CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                            .MemTitle = GetString(1335),
                                            .MemBody = GetString(1682),
                                            .MemOktext = GetString(1448),
                                            .MemOkdelegate = startDownload,
                                            .MemCancledelegate = startDownload});
    }

    static void playStory(bool on) {
        auto* story = World::find("UI Root/Camera_6/Anchor-Center/direct_prologue");
        if (auto* animator = story ? story->get<Animator>() : nullptr) animator->enabled = on;
    }

    void Update() override {
        if (DownLoadChackPopup && download.PathUpdate())
            frames().ChangeSceneID(Common::eSceneID::Frame_Title, false, Common::eSceneEffectType::FideInOut, 0.1f,
                                   0.1f);
    }

    // Reloads everything that was loaded before the patches were installed.
    void Release() override {
        FModManager::GetInst().PathSoundRelease();
        if (!download.installedAny()) return;
        CLoadAssetBundle::GetInstance().CleanALL();
        CLoadAssetTexture::GetInst().CleanALL();
        auto& texts = CStringManager::GetInst();
        CLoadAssetbundle_Global::Load(texts.GetLanguageSet());
        CLoadAssetbundle_XLS::LoadUI();
        texts.Init(texts.GetLanguageSet());
    }
};

const FrameClass<CFramePath> known{Common::eSceneID::Frame_Path};
}
