#pragma once
#include "data/screens.h"
#include "engine/object.h"
#include "engine/widgets.h"

// A screen, popup or panel of the game. Others open it by the name of its class, so most live in a .cpp alone.
// The window manager sets the fixed texts and shows the window before it calls Open, and hides it after Close:
// no window calls these operations of its base.
class INGUIWin : public Holder {
public:
    virtual bool BeforeLoading() { return true; }       // called again until it says that all is ready
    virtual void Init() {}                              // binds; once for each tree
    virtual void Open() {}                              // fills
    virtual void Open(const Value&) { Open(); }         // opened with data
    virtual void Open(const Value&, int) { Open(); }    // and a number other than 0
    virtual void Update() {}                            // every frame, where the window table says so
    virtual void HideWindow(bool) {}                    // a newer window covers it, or has gone
    virtual void Close() {}                             // it still shows
    virtual void LanguageSetting() {}                   // texts that follow the language and are not in a table
    virtual void Destroy() {}                           // before its tree goes
    virtual void Appear(bool on) { MemWin->show(on); }  // for a window that shows itself later or elsewhere
    virtual bool staysWithoutLink() const { return false; }

    // A tap on it closes this window.
    void closeOn(Ref<Object> button);

    bool MemInit = false;
    bool MemOpen = false;  // also while a newer window covers it
    Ref<Object> MemWin;    // its tree; none before it is first opened
    Value MemParamData;    // what it was last opened with
    std::string MemClassName;

    // From the window table
    std::string MemPrefabName;  // its layout
    int MemCamIndex = 0;
    Common::eSide MemSide = Common::eSide::Center;
    Common::eWinType MemWinType = Common::eWinType::Window;
    bool MemUpDateYtoN = false;

    Object* top() const override { return MemWin.get(); }
    std::string holderName() const override { return MemClassName; }
};

// Makes a class known by its name: `static const WindowClass<CGUIHelp> known{"CGUIHelp"};`
using MakeWindow = std::unique_ptr<INGUIWin> (*)();
void knowWindow(std::string name, MakeWindow make);
template <std::derived_from<INGUIWin> T>
struct WindowClass {
    explicit WindowClass(std::string name) {
        knowWindow(std::move(name), []() -> std::unique_ptr<INGUIWin> { return std::make_unique<T>(); });
    }
};
