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

    // Asks for a window. It opens before the next picture, or the one after when a clip asks; a second request before
    // that replaces the first.
    // Where the server has switched its content off, the player reads so instead.
    void OpenWindow(const std::string& ClassName, Value Data = {}, int Index = 0);
    void AllClouseAndOpen(const std::string& ClassName) { OpenWindow(ClassName); }  // closes nothing

    // Makes a window known and opens it at once, past the queue and the server's switches. What lies below stays in
    // sight.
    void OpenWindowFromPrefabs(const std::string& ClassName, const std::string& PrefabName, int CamIndex, eSide Side,
                               eWinType WinType, bool bUpdate);

    // Closes a popup, a singleton window, or the window on top; "PopupAllClose" and "WindowAllClose" close all.
    void ClouseWindow(const std::string& ClassName);
    void ClouseWindow(eWinType ClouseType);  // the newest popup, or the window on top
    void CloseWindow();                      // the newest: the back key
    void ALLCloseWindow();                   // all windows and popups
    void closeWithoutLink();                 // but for those that stay

    // The windows of the scene, open or not.
    INGUIWin* find(const std::string& ClassName) const {
        const auto found = windows.find(ClassName);
        return found == windows.end() ? nullptr : found->second.get();
    }
    template <class T>
    T* find(const std::string& ClassName) const {
        return dynamic_cast<T*>(find(ClassName));
    }

    // What is open. Names are in the order of opening.
    bool isOpen(const std::string& ClassName) const {
        const auto* window = find(ClassName);
        return window && window->MemOpen;
    }
    bool waiting() const { return !MemOpenLoadList.empty(); }  // a window is about to open
    bool waiting(const std::string& ClassName) const;
    struct INGUIWinData {
        std::string ClassName;
        Value Data;
        int Index;
    };
    const std::deque<INGUIWinData>& queue() const { return MemOpenLoadList; }
    const std::vector<std::string>& opened(eWinType kind) const { return openOnes[static_cast<int>(kind)]; }
    INGUIWin* top() const;                 // of the stacked windows
    std::vector<std::string> MemOpenList;  // what the back key closes: windows, popups, singleton windows

    // Hides an open window, or shows it again.
    void HideWindow(INGUIWin& window, bool hide);

    // Makes a window known to the scene; false when it is already, or when there is no such class.
    bool Create(const std::string& ClassName, const std::string& AssetName, int CamIndex, eSide Side, eWinType WinType,
                bool bUpdate);
    void CreateWindows(Common::eSceneID scene);  // those that the window table has for a scene
    void SceneWindowClear();                     // the scene is left
    void SingletonWindowClear(const std::string& ClassName);
    void LanguageChange();

    // A new copy of a layout, held to a side of what a camera of the UI shows; null when one of them is missing.
    static Object* GetAnchorObject(const std::string& PrefabName, int CamIndex, eSide Side = eSide::Center);
    static Object* anchor(int CamIndex, eSide Side = eSide::Center);
    static Object* singletonAnchor();  // survives scene changes

    void INGUIWinMgrUpdate();  // every frame
    void openAsked();          // what was asked for since, or the picture would show what lies between two windows

    // Covers the screen while something loads.
    static void OpenSmallLoading();
    static void CloseSmallLoding();

private:
    void update(eWinType kind);
    void openFirst();
    void cover(const INGUIWin& window);
    void open(INGUIWin& window, const Value& Data, int Index);
    static void onTop(INGUIWin& window);
    void close(INGUIWin& window);
    void closeAll(eWinType kind, bool linkIsLost = false);
    void destroy(const std::string& ClassName);
    void list(const INGUIWin& window);
    void unlist(const INGUIWin& window);

    std::deque<INGUIWinData> MemOpenLoadList;
    std::map<std::string, std::unique_ptr<INGUIWin>> windows;
    std::vector<std::string> openOnes[5];         // of each kind
    std::vector<std::unique_ptr<INGUIWin>> gone;  // destroyed ones, whose code may still run
};

void sayAgain(Object& tree);  // all texts that are told by their number, in the language of now

inline INGUIWinMgr& windows() { return INGUIWinMgr::GetInst(); }

// For a button that leads to a window: `at("Btn_Help")->onClick(opens("CGUIHelp", topic));`
inline OnClick opens(const std::string& ClassName, const Value& Data = {}) {
    return [=] { windows().OpenWindow(ClassName, Data); };
}
