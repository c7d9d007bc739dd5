#pragma once
#include "data/screens.h"
#include "engine/object.h"
#include "engine/widgets.h"

// A screen, popup or panel of the game. Windows are opened by the name of their class, so most of them need no header.
// The window manager sets the fixed texts and shows the window before it calls Open, and hides it after Close. So
// overrides never call the functions of this base class.
class INGUIWin : public Holder {
public:
    virtual bool BeforeLoading() { return true; }     // called repeatedly before each opening until it returns true
    virtual void Init() {}                            // binds the widgets; called once after the layout was created
    virtual void Open() {}                            // fills the widgets
    virtual void Open(const Value&) { Open(); }       // called instead if it is opened with data
    virtual void Open(const Value&, int) { Open(); }  // likewise, with data and a number other than 0
    virtual void Update() {}           // called every frame if the window table says so, but not for a covered window
    virtual void HideWindow(bool) {}   // called when a newer window covers this one (true) or is closed (false)
    virtual void Close() {}            // called while the window is still visible
    virtual void LanguageSetting() {}  // sets texts that depend on the language but aren't in a table
    virtual void Destroy() {}          // called before the window's objects are destroyed
    virtual void Appear(bool on) { MemWin->show(on); }  // overridden by windows that appear later or elsewhere
    virtual bool staysOpenOnDisconnect() const { return false; }

    // Makes a tap on `button` close this window.
    void closeOn(Ref<Object> button);

    bool MemInit = false;  // Init has been called
    bool MemOpen = false;  // also true while a newer window covers it
    Ref<Object> MemWin;    // its object tree; null until it is first opened
    Value MemParamData;    // what it was last opened with; a background window keeps its first data
    std::string MemClassName;

    // From the window table
    std::string MemPrefabName;  // name of the layout
    int MemCamIndex = 0;        // the UI camera that shows it; 0 is in front
    Common::eSide MemSide = Common::eSide::Center;
    Common::eWinType MemWinType = Common::eWinType::Window;
    bool MemUpDateYtoN = false;  // Update is called

    Object* top() const override { return MemWin.get(); }
    std::string holderName() const override { return MemClassName; }
};

// Registers a window class under its name: `static const WindowClass<CGUIHelp> known{"CGUIHelp"};`
using MakeWindow = std::unique_ptr<INGUIWin> (*)();
void registerWindow(std::string name, MakeWindow make);
template <std::derived_from<INGUIWin> T>
struct WindowClass {
    explicit WindowClass(std::string name) {
        registerWindow(std::move(name), []() -> std::unique_ptr<INGUIWin> { return std::make_unique<T>(); });
    }
};
