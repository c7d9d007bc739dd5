#include "app/asset_bundle.h"
#include "app/download.h"
#include "app/frame_manager.h"
#include "app/loose_files.h"
#include "app/sound_manager.h"
#include "app/unzip.h"
#include "data/string_manager.h"
#include "data/tables.h"
#include "engine/animator.h"
#include "engine/clock.h"
#include "engine/world.h"
#include "ui/popup_manager.h"

namespace {
constexpr float PathViewTime = 1.5f;  // seconds that the scene is seen at least

// Fetches and unpacks what is new on the content server, one archive after the other; then the title begins anew.
class CFramePath : public IFrameBase, Holder {
    Object* top() const override { return World::find("UI Root/Camera_5/Anchor-Center/direct_prologue_gauge/Loading"); }

    Ref<Label> Label_number = at("Label_number");
    Ref<Label> Label_info = at("Label_info");
    Ref<Label> Label_size = at("Label_size");
    Ref<Picture> bar_1 = at("gauge_bg/bar_1");  // what has arrived,
    Ref<Picture> bar_2 = at("gauge_bg/bar_2");  // and what is unpacked

    CDownloadAsscet MemDownAsset;
    UnZip unzip;
    bool DownLoadChackPopup = false;  // the player agreed
    bool unpacking = false;
    float MemDelayTimeZip = 0;  // seconds between the two
    float PathTime = 0;
    std::size_t filecnt = 0, MaxFileCnt = 0;

    static std::vector<CVersion::PathFileData>& files() { return CVersion::GetInst().MemPathFile; }

    void Initialize() override {
        MaxFileCnt = files().size();
        FModManager::GetInst().PlaySoundBgm("Main", 0.3f);
        journey(false);
        show();
    }

    void FadeInEnd() override {
        const auto agreed = [this] {
            DownLoadChackPopup = true;
            CPopupManager::GetInst().ClosePopup();
            journey(true);
        };
        CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                            .MemTitle = GetString(1335),
                                            .MemBody = GetString(1682),
                                            .MemOktext = GetString(1448),
                                            .MemOkdelegate = agreed,
                                            .MemCancledelegate = agreed});
    }

    static void journey(bool on) {
        auto* story = World::find("UI Root/Camera_6/Anchor-Center/direct_prologue");
        if (auto* animator = story ? story->get<Animator>() : nullptr) animator->enabled = on;
    }

    void Update() override {
        if (!DownLoadChackPopup) return;
        PathTime += Clock::dt();
        if (!files().empty())
            LoadAsset_Zip(files().front());
        else if (PathTime >= PathViewTime)
            CFrameManager::GetInst().ChangeSceneID(Common::eSceneID::Frame_Title, false,
                                                   Common::eSceneEffectType::FideInOut, 0.1f, 0.1f);
        show();
    }

    void LoadAsset_Zip(const CVersion::PathFileData& file) {
        const auto archive = Assets::save() / file.fName;
        if (unpacking) return unpacked(file, archive);
        MemDownAsset.FileDownload(file);
        if (MemDownAsset.GetProgressValue() < 1) {
            MemDelayTimeZip = 0.5f;
        } else if ((MemDelayTimeZip -= Clock::realDt()) < 0) {
            unzip.start(archive, Assets::save());
            unpacking = true;
        }
    }

    // An archive that turns out to be damaged is fetched anew.
    void unpacked(const CVersion::PathFileData& file, const std::filesystem::path& archive) {
        const bool whole = unzip.ended();
        if (!whole && unzip.unpacked() >= 0) return;
        std::error_code none;
        std::filesystem::remove(archive, none);
        unpacking = false;
        MemDownAsset = {};
        if (!whole) return CDownloadAsscet::failed();
        CVersion::GetInst().SaveVersion(file.Ver);
        files().erase(files().begin());
        ++filecnt;
    }

    void show() {
        const float done = unpacking && unzip.files() ? float(unzip.unpacked()) / float(unzip.files()) : 0;
        const auto megabytes = [](std::int64_t bytes) { return double(bytes) / 1048576; };
        Label_number->text("[", std::min(filecnt + 1, MaxFileCnt), "/", MaxFileCnt, "]");
        Label_info->say(unpacking ? 526 : 527);
        Label_size->text(unpacking ? fmt::format("{:.0f}%", done * 100)
                                   : fmt::format("{:.2f}MB/{:.2f}MB", megabytes(MemDownAsset.FileSize),
                                                 megabytes(MemDownAsset.MaxSize)));
        bar_1->fill(files().empty() || unpacking ? 1 : MemDownAsset.GetProgressValue());
        bar_2->fill(files().empty() ? 1 : done);
    }

    // Whatever was read before the patch is read again.
    void Release() override {
        FModManager::GetInst().PathSoundRelease();
        if (filecnt == 0) return;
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
