#pragma once
#include "engine/widgets.h"

// Tells the player that the game is busy: waiting for an answer of the server, or loading.
class CUIServerLoading : public Holder {
public:
    void Init(Object& above);  // finds the overlay "ServerLoding" below it

    void ServerLoading();    // waits for an answer: picture and text come after a moment
    void OpenBackBlack();    // all at once, without a limit
    void OpenBackLoading();  // the dark screen alone
    void RunLoading();       // without the text
    void Close();
    bool IsOpenLoading() const { return LoadingPanel && LoadingPanel->visible(); }
    bool waits() const { return m_ServerLoadingCheck; }  // for an answer
    void ResetTimeCheck() { m_fTimeCheck = 0; }
    void Update();

    Object* top() const override { return LoadingPanel.get(); }

private:
    void show(bool image, bool text);
    void wait();

    Ref<Object> LoadingPanel;
    Ref<Object> MemBackbg = at("Back_bg");
    Ref<Object> MemLoadingImg = at("LoadingImg");
    Ref<Label> MemLoadingText = at("LoadingText");

    bool MemIamgeOpen = false;  // picture and text are still to come
    float ImageDeltatime = 0;
    double closedAt = -1;  // when the last wait for an answer ended
    bool m_ServerLoadingCheck = false;
    float m_fTimeCheck = 0;  // seconds waited for the answer
    std::string MemText;
    float Textdeltatime = 0;
    int dots = 0;
};
