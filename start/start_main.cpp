#include "start/start_main.h"

#include "app/asset_bundle.h"
#include "app/define.h"
#include "app/frame_manager.h"
#include "app/news.h"
#include "app/sound_manager.h"
#include "app/time_manager.h"
#include "battle/effects/trigger_manager.h"
#include "cheat/key_down_manager.h"
#include "data/tables.h"
#include "data/text_tables.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "engine/screen.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "features/shop/summon/media_player_mngr.h"
#include "features/social/chat_manager.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "title/android_manager.h"
#include "title/game_center_mgr.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;

static const ComponentClass<StartMain> known{"StartMain"};

// When the language changes, the scene updates its texts before the windows do. The choice is stored, but never read.
static void listenToLanguageChanges() {
    static bool registered = false;
    if (std::exchange(registered, true)) return;
    auto& listeners = CStringManager::GetInst().onLanguage;
    listeners.insert(listeners.begin(), [](auto language) {
        if (auto* scene = frames().GetNowScene()) scene->LanguageSetting();
        Prefs::set(Define::LanguageSettig, static_cast<int>(language));
    });
}

StartMain* StartMain::get() {
    auto* main = World::find("Main");
    return main ? main->get<StartMain>() : nullptr;
}

void StartMain::awake() {
    CLoadAssetbundle_XLS::readAsset = CLoadAssetBundle::ReadTable;
    MgrTable::AddAssetTable<stringTable>("HollinPrefabs/StringTable");
    MgrTable::AddAssetTable<dungeonTable>("HollinPrefabs/DungeonTable");
    listenToLanguageChanges();
    World::everyFrame(World::Phase::motion, [] { windows().openRequested(); });
    Label::setTextSource(text);
    Touch::sound([](Object&) {  // before the title, there is no sound table
        if (frames().GetNowSceneID() >= Frame_Title) FModManager::GetInst().click();
    });
    answers("HomeBtPushLog", &StartMain::HomeBtPushLog);
    fitScreen(Screen::windowSize());
    CMediaPlayerMngr::GetInst().Init();
    CGameCenterMgr::Init();
    Device::startAttribution(Device::setting("ATTRIBUTION_KEY"), Device::setting("APPLICATION_ID"), object().name());
}

// A missing text shows its id.
std::pair<std::string, int> StartMain::text(int id) {
    const auto& texts = CStringManager::GetInst();
    const int letters = texts.GetStringSize(id);
    return {letters ? texts.GetString(id) : fmt::format("#{}", id), letters};
}

// The picture is always 1280 pixels wide; its height follows the shape of the screen.
void StartMain::fitScreen(vec2 screen) {
    Define::ScreenWidth = static_cast<int>(screen.x);
    Define::ScreenHeight = static_cast<int>(screen.y);
    Screen::resolution(1280, static_cast<int>(1280 / (screen.x / screen.y)));

    const float longer = std::max(screen.x, screen.y), shorter = std::min(screen.x, screen.y);
    // In battles, wide screens show less height. Narrow ones show more, by CCameraZoom.
    Define::BATTLE_CAM_BASE_SIZE = std::min(1.f, 1.7777778f / (longer / shorter));
    Define::BATTLE_CAM_ZOOM = Define::BATTLE_CAM_BASE_SIZE * 1.08f;
    director().fit();
    for (auto* curtain : {"FadeInOut/back/curtain/Sprite3", "FadeInOut/back/curtain/Sprite4"})
        if (auto* sprite = World::root().child(curtain)) sprite->show(shorter / longer <= 0.7f);
    for (auto* root : {"UI Root", "FadeInOut", "UI Load", "ErrorTest"})
        CFrameManager::FixedSizeWindow(World::root().child(root));
    fittedSize = Screen::windowSize();
}

void StartMain::start() {
    CAndroidManager::GetInst().Init();
    for (auto* name : {"Main", "SoundManager", "SoundListener", "ServerManager", "AndroidManager", "BuildSetting"})
        if (auto* object = World::find(name)) object->keepAcrossScenes();
    frames().ChangeSceneID(Frame_Intro, false, Common::eSceneEffectType::FideInOut, 0, 0);
    CStringManager::GetInst().SelectLanguage(Common::eStringType::ja);
    server().SerchServerObj();
}

void StartMain::update() {
    if (Screen::windowSize() != fittedSize) fitScreen(Screen::windowSize());  // the player has resized the window
    CKeyDownManager::GetInst().Update();
    windows().INGUIWinMgrUpdate();
    frames().UpdateFrame();
    CSceneLoadingManager::GetInst().Update();
    if (frames().GetNowSceneID() != Frame_Intro) chat().Chack();
    CTimeManager::GetInst().Update();
}

void StartMain::lateUpdate() { frames().Render(); }

// Asks for the server's time after a pause. Messages from before the pause may still arrive, and set the clock back to
// the time that they contain. The response to this request comes after them, and corrects the clock.
static void requestServerTime() {
    if (server().isLoggedIn() || (server().isConnected() && CPlayerManager::GetInst().MemAskUserData))
        server().Send(C2G_SERVER_TIME_REQ{.Check = 1});
}

void StartMain::paused(bool on) {
    if (on) {
        CAndroidManager::GetInst().SetAlram();
        CTimeManager::GetInst().SetStartHoldTime();
    } else {
        CTimeManager::GetInst().SetEndHoldTime();
        requestServerTime();
        const bool loggedIn = server().isLoggedIn();
        auto* scene = frames().GetNowScene();
        if (!scene || !scene->resumed(loggedIn)) News::resumed.announce(loggedIn);
        CAndroidManager::GetInst().CancelAlram();
    }
}

// Counts how often the player left the game by the device's home key, for each scene.
void StartMain::HomeBtPushLog() {
    const auto scene = frames().GetNowSceneID();
    if (scene <= Frame_Title) return;
    const std::string name(Common::sceneNames[static_cast<int>(scene)]);
    const int count = Prefs::get(name, 0) + 1;
    Prefs::set(name, count);
    server().HomeBtPushReq(name + " :: " + std::to_string(count));
}
