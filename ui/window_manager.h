#pragma once
#include <deque>
#include <map>

#include "ui/window.h"

// Opens, stacks and closes all windows of the game, by the names of their classes.
class INGUIWinMgr {
public:
    using eWinType = Common::eWinType;
    using eSide = Common::eSide;

    static INGUIWinMgr& GetInst();

    // Requests a window. It opens before the next frame is drawn, or one frame later if a clip has requested it. If the
    // same window is requested again until then, only the last request counts.
    // If the server has switched the window's feature off, the player gets a message instead.
    void OpenWindow(const std::string& ClassName, Value Data = {}, int Index = 0);

    // Creates a window and opens it at once, without the queue and the server's switches. The window below stays
    // visible.
    void OpenWindowFromPrefabs(const std::string& ClassName, const std::string& PrefabName, int CamIndex, eSide Side,
                               eWinType WinType, bool bUpdate);

    // Closes a popup, a singleton window, or the topmost of the stacked windows; a covered window stays open. The names
    // "PopupAllClose" and "WindowAllClose" close all popups or all stacked windows.
    void ClouseWindow(const std::string& ClassName);
    void CloseWindow();        // the newest of all, as the back key does
    void ALLCloseWindow();     // all windows and popups
    void closeOnDisconnect();  // all but those with staysOpenOnDisconnect()

    // Returns a window of the scene, open or not; null if the scene doesn't have it.
    INGUIWin* find(const std::string& ClassName) const {
        const auto found = windows.find(ClassName);
        return found == windows.end() ? nullptr : found->second.get();
    }
    template <class T>
    T* find(const std::string& ClassName) const {
        return dynamic_cast<T*>(find(ClassName));
    }

    // The open windows. Lists of names are in the order of opening.
    bool isOpen(const std::string& ClassName) const {
        const auto* window = find(ClassName);
        return window && window->MemOpen;
    }
    bool waiting() const { return !MemOpenLoadList.empty(); }  // whether any window is about to open
    bool waiting(const std::string& ClassName) const;
    struct INGUIWinData {
        std::string ClassName;
        Value Data;
        int Index;
    };
    const std::deque<INGUIWinData>& queue() const { return MemOpenLoadList; }
    const std::vector<std::string>& opened(eWinType kind) const { return openNames[static_cast<int>(kind)]; }
    INGUIWin* top() const;                 // the topmost of the stacked windows
    std::vector<std::string> MemOpenList;  // what the back key closes: windows, popups, singleton windows

    // Hides an open window, or shows it again.
    void HideWindow(INGUIWin& window, bool hide);

    // Adds a window to the scene. Returns false if the scene already has it, or if there is no such class.
    bool Create(const std::string& ClassName, const std::string& AssetName, int CamIndex, eSide Side, eWinType WinType,
                bool bUpdate);
    void CreateWindows(Common::eSceneID scene);  // all windows of a scene in the window table
    void SceneWindowClear();                     // called when the scene is left
    void SingletonWindowClear(const std::string& ClassName);
    void LanguageChange();

    // Returns a new copy of a layout, anchored to a side of the view of a UI camera; null if the layout or the anchor
    // doesn't exist.
    static Object* GetAnchorObject(const std::string& PrefabName, int CamIndex, eSide Side = eSide::Center);
    static Object* anchor(int CamIndex, eSide Side = eSide::Center);
    static Object* singletonAnchor();  // survives scene changes

    void INGUIWinMgrUpdate();  // called every frame
    void openRequested();      // opens requested windows now, so that no frame shows the gap between two windows

    static void CloseSmallLoding();  // hides the loading sign, which OpenSmallLoading() shows

    // Not called by the game:
    static void OpenSmallLoading();          // blocks touches and the back key until INGUIWinMgrUpdate() runs again
    void ClouseWindow(eWinType ClouseType);  // the newest popup, or the topmost window
    void AllClouseAndOpen(const std::string& ClassName) { OpenWindow(ClassName); }  // despite its name, closes nothing

private:
    void update(eWinType kind);
    void openFirst();
    void cover(const INGUIWin& window);
    void open(INGUIWin& window, const Value& Data, int Index);
    static void movedToTop(INGUIWin& window);
    void close(INGUIWin& window);
    void closeAll(eWinType kind, bool linkIsLost = false);
    void destroy(const std::string& ClassName);
    void addToLists(const INGUIWin& window);
    void removeFromLists(const INGUIWin& window);

    std::deque<INGUIWinData> MemOpenLoadList;
    std::map<std::string, std::unique_ptr<INGUIWin>> windows;
    std::vector<std::string> openNames[5];             // by eWinType
    std::vector<std::unique_ptr<INGUIWin>> destroyed;  // kept because their code may still be running
};

void refreshTexts(Object& tree);  // updates all labels below `tree` that show a text id to the current language

inline INGUIWinMgr& windows() { return INGUIWinMgr::GetInst(); }

// Returns a handler for a button that opens a window: `at("Btn_Help")->onClick(opens("CGUIHelp", topic));`
inline OnClick opens(const std::string& ClassName, const Value& Data = {}) {
    return [=] { windows().OpenWindow(ClassName, Data); };
}
