#include "ui/window_manager.h"

#include <algorithm>
#include <charconv>

#include "app/asset_bundle.h"
#include "app/frame_manager.h"
#include "app/news.h"
#include "data/tables.h"
#include "engine/letters.h"
#include "engine/log.h"
#include "engine/world.h"
#include "player/content_open_manager.h"
#include "ui/exit_manager.h"
#include "ui/popup_manager.h"

using Common::eSceneID;

namespace {
auto& classes() {
    static std::map<std::string, MakeWindow, std::less<>> all;
    return all;
}

// Features that the server can switch off: their ids, and the texts that the player gets instead.
struct FeatureSwitch {
    int Index, InfoCode;
};
const std::map<std::string, FeatureSwitch, std::less<>> featureSwitches{
    {"CNGUITowerWin", {4, 2095}},
    {"CGUIMatchLobby", {5, 2094}},
    {"NGUIPanther", {6, 2073}},
    {"CGUIWeekDungeon", {7, 2074}},
    {"CGUIArenaMain", {8, 2075}},
    {"CGUINormalDungoen", {9, 2076}},
    {"CGUIBurning_Crusade_UI", {10, 2077}},
    {"CNGUIGuildWin", {12, 2079}},
    {"CGUIPremiumPackPopup", {18, 2085}},
    {"CGUIConnectionReward", {19, 2086}},
    {"CGUITimeEventKeyReward", {20, 2087}},
    {"CNGUIMailBoxWin", {21, 2088}},
    {"CGUIFriendWindow", {22, 2089}},
    {"CGUIChatting", {23, 2090}},
    {"CNGUIAchievement", {24, 2091}},
    {"CGUICollection_N", {25, 2092}},
    {"CGUIQuest_Story_UI", {26, 2093}},
    {"CGUIVevuveTower", {27, 2074}},
};

// Returns whether a window's feature is switched off, and if so, tells the player.
bool refuseIfSwitchedOff(const std::string& ClassName) {
    const auto content = featureSwitches.find(ClassName);
    const auto scene = frames().GetNowSceneID();
    if (content == featureSwitches.end() || scene == eSceneID::Frame_Title || scene == eSceneID::Frame_Load ||
        CContentOpenManager::GetInst().CheckContentOpen(content->second.Index))
        return false;
    News::switchedOff.announce(ClassName);
    CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                        .MemTitle = GetString(1843),
                                        .MemBody = GetString(content->second.InfoCode),
                                        .MemOktext = GetString(1844)});
    return true;
}

// The inventory consists of three windows that open and close together.
const std::string inventory[] = {"CGUIInventoryWin", "CGUIInvenEquipUI", "CGUIInvenCharScrollUI"};

// Windows that don't hide the window below them.
bool isSeeThrough(const std::string& ClassName) {
    return ClassName == "CUISummonChar1UI_N" || ClassName == "CUISummonChar1UI_R";
}

// Returns a built-in layout, or one from the UI bundles.
Object* layout(const std::string& PrefabName) {
    const auto name = lower(PrefabName);
    for (auto folder : {"HollinPrefabs/", "TutorialObject/"})
        if (auto* found = Assets::builtin<Object>(folder + name)) return found;
    return CLoadAssetBundle::GetInstance().LoadUI(name);
}

Object* instantiate(const std::string& PrefabName, Object* anchor) {
    auto* found = layout(PrefabName);
    if (found && anchor) return &found->copy(*anchor);
    Log::error("{} can't open: {}", PrefabName,
               found ? "the scene has no anchor for it" : "there is no layout of this name");
    return nullptr;
}

// Gives a window's widgets the slots (second names, such as "=label3") that its files in the save folder list. These
// replace the slots of the layout. In the file for labels, the line "3<TAB>Body/Title" sets "=label3".
void assignSlots(Object& tree, const std::string& PrefabName) {
    constexpr std::pair<const char*, const char*> kinds[] = {{"GUIName/Button", "=button"},
                                                             {"GUIName/Label", "=label"},
                                                             {"GUIName/Sprite", "=sprite"},
                                                             {"GUIName/Texture", "=texture"}};
    for (auto [folder, kind] : kinds) {
        std::istringstream lines(CLoadAssetBundle::LoadText(PrefabName, folder));
        for (std::string line; std::getline(lines, line);) {
            std::erase(line, '\r');
            const auto tab = line.find('\t');
            int slot = -1;
            std::from_chars(line.data(), line.data() + line.size(), slot);
            if (slot < 0 || tab == line.npos) continue;
            auto* widget = tree.child(line.substr(tab + 1, line.find('\t', tab + 1) - tab - 1));
            if (!widget) continue;
            const auto name = kind + std::to_string(slot);
            if (auto* before = tree.child(name)) before->slot(name, false);
            widget->slot(name);
        }
    }
}

// Creates a window's objects if it has none. They are destroyed along with the scene.
bool build(INGUIWin& window) {
    if (window.MemWin) return true;
    auto* anchor = window.MemWinType == Common::eWinType::SingletonWin
                       ? INGUIWinMgr::singletonAnchor()
                       : INGUIWinMgr::anchor(window.MemCamIndex, window.MemSide);
    window.MemWin = instantiate(window.MemPrefabName, anchor);
    if (!window.MemWin) return false;
    window.MemInit = false;
    window.MemWin->show(false);
    assignSlots(*window.MemWin, window.MemPrefabName);
    return true;
}

// Shows or hides the loading sign, which blocks touches and the back key.
void showSmallLoading(bool on) {
    for (auto* path : {"FadeInOut/Camera/Anchor-SingletonCenter/GUI_SmallLoadWin", "FadeInOut/Camera/CutScene/Block2"})
        if (auto* part = World::root().child(path)) part->show(on);
    CExitManager::GetInst().SetSmallLoadingOpenState(on);
}

const Listener onSceneLeft{News::sceneLeft, [] { windows().SceneWindowClear(); }};
const Listener onSceneLoaded{News::sceneLoaded, [](eSceneID scene) {
                                 windows().CreateWindows(scene);
                                 windows().CreateWindows(eSceneID::Frame_ALL);
                             }};

void setTexts(INGUIWin& window) {
    refreshTexts(*window.MemWin);
    for (auto* row : tables().MemUIXLSLableStr.group(window.MemClassName))
        if (auto* label = window.MemWin->child(row->UIPath))
            if (auto* text = label->get<Label>()) text->showText(row->Index);
    window.LanguageSetting();
}
}

void refreshTexts(Object& tree) {
    if (auto* label = tree.get<Label>()) label->refreshText();
    for (auto& below : tree.children()) refreshTexts(*below);
}

void registerWindow(std::string name, MakeWindow make) { classes()[std::move(name)] = make; }

INGUIWinMgr& INGUIWinMgr::GetInst() {
    static auto* instance = [] {
        CStringManager::GetInst().onLanguage.push_back([](auto) { GetInst().LanguageChange(); });
        return new INGUIWinMgr;
    }();
    return *instance;
}

// Requests

void INGUIWinMgr::OpenWindow(const std::string& ClassName, Value Data, int Index) {
    if (refuseIfSwitchedOff(ClassName)) return;
    INGUIWinData request{ClassName, std::move(Data), Index};
    for (auto& queued : MemOpenLoadList)
        if (queued.ClassName == ClassName) {
            queued = std::move(request);
            return;
        }
    MemOpenLoadList.push_back(std::move(request));
    if (ClassName == inventory[0]) {
        OpenWindow(inventory[2]);
        OpenWindow(inventory[1]);
    }
}

bool INGUIWinMgr::waiting(const std::string& ClassName) const {
    return std::any_of(MemOpenLoadList.begin(), MemOpenLoadList.end(),
                       [&](auto& queued) { return queued.ClassName == ClassName; });
}

// Called every frame. Windows may open, close and destroy others, or themselves, at any point.

void INGUIWinMgr::INGUIWinMgrUpdate() {
    destroyed.clear();
    CPopupManager::GetInst().Update();
    for (auto kind : {eWinType::Popup, eWinType::SingletonWin, eWinType::BackGroundWin}) update(kind);
    openRequested();
    CloseSmallLoding();
    if (auto* window = top(); window && window->MemUpDateYtoN) window->Update();
}

void INGUIWinMgr::openRequested() {
    while (!MemOpenLoadList.empty()) openFirst();
}

void INGUIWinMgr::update(eWinType kind) {
    for (const auto& name : std::vector(opened(kind)))
        if (auto* window = find(name); window && window->MemOpen && window->MemUpDateYtoN) window->Update();
}

// A window stays in the queue while it opens, so that it can't request itself endlessly.
void INGUIWinMgr::openFirst() {
    const auto name = MemOpenLoadList.front().ClassName;
    if (!classes().contains(name)) Log::error("there is no window class {}", name);
    auto* window = find(name);
    if (window && build(*window)) {
        while (!window->BeforeLoading()) {
        }
        const auto request = MemOpenLoadList.front();
        if (!window->MemInit || window->MemWinType != eWinType::BackGroundWin) window->MemParamData = request.Data;
        if (!std::exchange(window->MemInit, true)) window->Init();
        if (window->MemWinType == eWinType::Window) cover(*window);
        open(*window, request.Data, request.Index);
    }
    MemOpenLoadList.pop_front();
}

void INGUIWinMgr::OpenWindowFromPrefabs(const std::string& ClassName, const std::string& PrefabName, int CamIndex,
                                        eSide Side, eWinType WinType, bool bUpdate) {
    Create(ClassName, PrefabName, CamIndex, Side, WinType, bUpdate);
    auto* window = find(ClassName);
    if (!window || !build(*window)) return;
    if (!std::exchange(window->MemInit, true)) window->Init();
    open(*window, {}, 0);
}

// Hides the window that a stacked window is about to cover.
void INGUIWinMgr::cover(const INGUIWin& window) {
    News::sceneCovered.announce(true);
    if (auto* below = top(); below && below != &window && !isSeeThrough(window.MemClassName)) HideWindow(*below, true);
}

void INGUIWinMgr::open(INGUIWin& window, const Value& Data, int Index) {
    if (!window.MemWin) return;  // it was destroyed while it was being prepared
    addToLists(window);
    window.MemOpen = true;
    window.MemWin->toFront();
    setTexts(window);
    window.Appear(true);
    if (Data.empty())
        window.Open();
    else if (Index)
        window.Open(Data, Index);
    else
        window.Open(Data);
    if (window.MemWinType == eWinType::Window && window.MemOpen) {
        News::windowOpened.announce();
        movedToTop(window);
    }
}

// If a response or the back key opens the window, this frame's update is already over. So it is updated here, or it
// would first appear with outdated content.
void INGUIWinMgr::movedToTop(INGUIWin& window) {
    News::windowOnTop.announce(window.MemWin.get());
    if (window.MemUpDateYtoN) window.Update();
}

INGUIWin* INGUIWinMgr::top() const {
    const auto& stack = opened(eWinType::Window);
    return stack.empty() ? nullptr : find(stack.back());
}

// A covered window that opens again moves to the top.
void INGUIWinMgr::addToLists(const INGUIWin& window) {
    if (window.MemWinType == eWinType::Window && &window != top()) removeFromLists(window);
    const auto add = [&](auto& names) {
        if (std::find(names.begin(), names.end(), window.MemClassName) == names.end())
            names.push_back(window.MemClassName);
    };
    add(openNames[static_cast<int>(window.MemWinType)]);
    if (window.MemWinType != eWinType::BackGroundWin) add(MemOpenList);
}

void INGUIWinMgr::removeFromLists(const INGUIWin& window) {
    std::erase(openNames[static_cast<int>(window.MemWinType)], window.MemClassName);
    std::erase(MemOpenList, window.MemClassName);
}

// Closing

void INGUIWinMgr::ClouseWindow(const std::string& ClassName) {
    if (ClassName == "PopupAllClose") return closeAll(eWinType::Popup);
    if (ClassName == "WindowAllClose") return closeAll(eWinType::Window);
    auto* window = find(ClassName);
    if (!window || !window->MemOpen || window->MemWinType == eWinType::BackGroundWin) return;
    if (window->MemWinType != eWinType::Window) return close(*window);
    if (window != top()) return;
    close(*window);
    if (auto* below = top()) {
        setTexts(*below);
        HideWindow(*below, false);
        movedToTop(*below);
    } else
        News::sceneCovered.announce(false);
}

void INGUIWinMgr::close(INGUIWin& window) {
    removeFromLists(window);
    window.MemOpen = false;
    window.Close();
    window.Appear(false);
}

void INGUIWinMgr::CloseWindow() {
    if (MemOpenList.empty()) return;
    const auto newest = MemOpenList.back();
    if (std::find(std::begin(inventory), std::end(inventory), newest) == std::end(inventory))
        return ClouseWindow(newest);
    for (auto& part : inventory) ClouseWindow(part);
}

void INGUIWinMgr::closeAll(eWinType kind, bool linkIsLost) {
    for (const auto& name : std::vector(opened(kind)))
        if (auto* window = find(name); window && window->MemOpen && !(linkIsLost && window->staysOpenOnDisconnect()))
            close(*window);
    if (kind == eWinType::Window) News::sceneCovered.announce(false);
}

void INGUIWinMgr::ALLCloseWindow() {
    for (auto kind : {eWinType::Window, eWinType::Popup}) closeAll(kind);
}

void INGUIWinMgr::closeOnDisconnect() {
    for (auto kind : {eWinType::Window, eWinType::Popup}) closeAll(kind, true);
}

void INGUIWinMgr::HideWindow(INGUIWin& window, bool hide) {
    window.Appear(!hide);
    window.HideWindow(hide);
}

// The windows of a scene

bool INGUIWinMgr::Create(const std::string& ClassName, const std::string& AssetName, int CamIndex, eSide Side,
                         eWinType WinType, bool bUpdate) {
    const auto windowClass = classes().find(ClassName);
    if (windowClass == classes().end() || find(ClassName) || static_cast<std::size_t>(WinType) >= std::size(openNames))
        return false;
    auto window = windowClass->second();
    window->MemClassName = ClassName;
    window->MemPrefabName = AssetName;
    window->MemCamIndex = CamIndex;
    window->MemSide = Side;
    window->MemWinType = WinType;
    window->MemUpDateYtoN = bUpdate;
    windows[ClassName] = std::move(window);
    return true;
}

void INGUIWinMgr::CreateWindows(eSceneID scene) {
    for (auto* row : tables().MemUIXLSList.group(scene))
        Create(std::string(row->ClassName), std::string(row->AssetName), row->CamPos, row->GridSide, row->WinType,
               row->bUpdate);
}

// Singleton windows remain, and so do background windows, but those lose their objects.
void INGUIWinMgr::SceneWindowClear() {
    std::vector<std::string> ofScene;
    for (auto& [name, window] : windows)
        if (window->MemWinType == eWinType::BackGroundWin)
            window->MemOpen = false;
        else if (window->MemWinType != eWinType::SingletonWin)
            ofScene.push_back(name);
    for (auto& name : ofScene) destroy(name);
    openNames[static_cast<int>(eWinType::BackGroundWin)].clear();
    MemOpenList.clear();
}

void INGUIWinMgr::SingletonWindowClear(const std::string& ClassName) {
    if (auto* window = find(ClassName); window && window->MemWinType == eWinType::SingletonWin) destroy(ClassName);
}

void INGUIWinMgr::destroy(const std::string& ClassName) {
    const auto found = windows.extract(ClassName);
    if (!found) return;
    auto& window = *destroyed.emplace_back(std::move(found.mapped()));
    removeFromLists(window);
    window.MemOpen = false;
    window.Destroy();
    if (window.MemWin) window.MemWin->destroy();
    CLoadAssetBundle::GetInstance().DestroyAsset(lower(window.MemPrefabName));
}

void INGUIWinMgr::LanguageChange() {
    for (auto& names : openNames)
        for (const auto& name : std::vector(names))
            if (auto* window = find(name); window && window->MemWin) setTexts(*window);
}

// Anchors

Object* INGUIWinMgr::anchor(int CamIndex, eSide Side) {
    static constexpr const char* sides[] = {"BottomLeft", "Left",        "TopLeft", "Top",   "TopRight",
                                            "Right",      "BottomRight", "Bottom",  "Center"};
    if (static_cast<std::size_t>(Side) >= std::size(sides)) return nullptr;
    return World::root().child(frames().GetNowSceneID() == eSceneID::Frame_Load
                                   ? fmt::format("UI Load/Camera_{}/Anchor-Center", CamIndex + 6)
                                   : fmt::format("UI Root/Camera_{}/Anchor-{}", CamIndex + 1, sides[int(Side)]));
}

Object* INGUIWinMgr::singletonAnchor() { return World::root().child("FadeInOut/Camera/Anchor-SingletonCenter"); }

Object* INGUIWinMgr::GetAnchorObject(const std::string& PrefabName, int CamIndex, eSide Side) {
    return instantiate(PrefabName, anchor(CamIndex, Side));
}

void INGUIWinMgr::CloseSmallLoding() { showSmallLoading(false); }

// Not called by the game

void INGUIWinMgr::OpenSmallLoading() { showSmallLoading(true); }

void INGUIWinMgr::ClouseWindow(eWinType ClouseType) {
    if (ClouseType != eWinType::Popup && ClouseType != eWinType::Window) return;
    if (const auto names = opened(ClouseType); !names.empty()) ClouseWindow(names.back());
    if (ClouseType == eWinType::Window) News::windowOnTop.announce(nullptr);
}
