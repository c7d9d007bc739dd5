#pragma once
#include "ui/window.h"

void closeLoginWindows();

enum class eQarvoLoginButtonType { JustNormalLogin, JustGuestLogin, Both };  // which buttons CNGUIQarvoLogin shows

// Logs in with the account id or linked email address that the player types. If the field is empty, logs in as a new
// guest.
class CNGUILogin : public INGUIWin {
public:
    bool LoadAccountFile();  // false: there is no file
    void SaveAccountFile() const;

    // Not called by the game:
    void SetTextObj(Object& text) { MemText = &text; }  // this text blinks while the window is open
    bool TextActive = true;                             // false: it is hidden instead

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
