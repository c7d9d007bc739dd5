#pragma once
#include "ui/window.h"

void closeLoginWindows();

enum class eQarvoLoginButtonType { JustNormalLogin, JustGuestLogin, Both };  // what CNGUIQarvoLogin is opened with

// Logs in with an account's id or a linked address that the player types; with nothing, as a new guest.
class CNGUILogin : public INGUIWin {
public:
    bool LoadAccountFile();  // false: there is none
    void SaveAccountFile() const;
    void SetTextObj(Object& text) { MemText = &text; }  // it blinks while the window is open
    bool TextActive = true;

private:
    Ref<TextInput> MemIDInput = at("Body/IDInput");
    Ref<Object> MemCheckIcon = at("Body/CheckSave/Check");
    Ref<Object> MemText;
    bool IsSave = false;
    float MemHideTime = 0;

    void Init() override;
    void Open() override;
    void Update() override;
    void CheckSave();
    void LoginBtnDelegate();
};
