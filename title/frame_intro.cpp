#include "app/asset_bundle.h"
#include "app/build_setting.h"
#include "app/frame_manager.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "engine/web.h"
#include "engine/world.h"
#include "net/server_manager.h"
#include "player/game_setting_mgr.h"
#include "title/account_file.h"
#include "title/server_list.h"
#include "title/version.h"
#include "ui/window_manager.h"

namespace {
constexpr float retryAfter = 2;  // seconds

// Shows the logo while it loads what the title needs: the texts, the window table and the list of servers. An error is
// shown below the logo, and loading is retried.
class CFrameIntro : public IFrameBase, Holder {
    Object* top() const override { return World::find("Logo_Camera"); }

    Ref<Object> MemLogo = at("Logo");
    Ref<Label> MemTrouble = at("Trouble");

    bool filesRead = false, listRead = false;
    Web::Reply MemSerList;  // the pending request
    double nextTry = 0;
    std::string loggedError;  // kept so that retries don't log it again

    void Initialize() override {
        CGameSettingMgr::StartGameSetting();
        CBuildSettingManger::GetInst().Init();
        server().SelectWebServer = static_cast<int>(CBuildSettingManger::GetInst().MemBuildSetting.WebSer);
        MemLogo->show();
        load();
    }

    DisconnectPolicy disconnectPolicy() const override { return DisconnectPolicy::deferToNextScene; }

    // Forgets the patches, the server, the terms or the account, if the build settings say so.
    void FadeInEnd() override {
        const auto& build = CBuildSettingManger::GetInst();
        if (build.GetDataLoadState()) CVersion::GetInst().InitVersion();
        if (build.GetInitializationState() || build.GetLogOutID()) Prefs::set("SelectServer", -1);
        if (build.GetInitializationState()) Prefs::set("GameAgree", 0);
        if (build.GetLogOutID()) {
            ServerManager::GetInst().SetAccountData("");
            AccountFile::save(AccountFile::Form::loggedOut);
        }
    }

    void Update() override {
        if (!listRead) return load();
        // If the list of patches can't be fetched, the game continues with the content that it has.
        auto& version = CVersion::GetInst();
        const float progress = version.Load();
        if (progress >= 0 && progress < 1) return;
        using enum Common::eSceneID;
        frames().ChangeSceneID(progress == 1 && !version.MemPathFile.empty() ? Frame_Path : Frame_Title, false,
                               Common::eSceneEffectType::FideInOut, 0.5f, 0);
    }

    void load() {
        if (Clock::realNow() < nextTry) return;
        if (!filesRead) filesRead = readFiles();
        if (filesRead) return fetchList();
        // The texts haven't been loaded, so this message is in both languages.
        reportError("the game's files can't be read",
                    "ゲームのファイルを読み込めません。\nThe game's files can't be read.");
    }

    static bool readFiles() {
        auto& texts = CStringManager::GetInst();
        if (CLoadAssetbundle_Global::Load(texts.GetLanguageSet()) < 1 || CLoadAssetbundle_XLS::LoadUI() < 1)
            return false;
        texts.Init(texts.GetLanguageSet());
        windows().CreateWindows(Common::eSceneID::Frame_ALL);
        return true;
    }

    void fetchList() {
        auto& server = ServerManager::GetInst();
        if (!MemSerList) MemSerList = Web::get(server.SERVER_IP_LIST() + ServerManager::fresh());
        if (!MemSerList.done()) return;
        const auto reply = std::exchange(MemSerList, {});
        if (!reply.ok()) return reportError("the server list can't be fetched: " + reply.error(), GetString(93000));
        if (!ServerList::applyDefault(reply.text()))
            return reportError("the server list names no server to play on", GetString(93001));
        server.MemSerList = reply.text();
        MemTrouble->text("");
        listRead = true;
    }

    void reportError(const std::string& error, const std::string& message) {
        if (std::exchange(loggedError, error) != error) Log::warning("{}", error);
        MemTrouble->text(message);
        nextTry = Clock::realNow() + retryAfter;
    }
};

const FrameClass<CFrameIntro> known{Common::eSceneID::Frame_Intro};
}
