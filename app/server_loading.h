#pragma once
#include "engine/widgets.h"

// The overlay that tells the player that the game is loading, or waiting for a response from the server.
class CUIServerLoading : public Holder {
public:
    void Init(Object& above);  // `above` is the parent of the overlay "ServerLoding"

    void ServerLoading();    // waits for a response; picture and text appear after half a second
    void OpenBackBlack();    // shows everything at once, without a timeout
    void OpenBackLoading();  // only a dark screen
    void Close();
    bool IsOpenLoading() const { return LoadingPanel && LoadingPanel->visible(); }
    bool isWaiting() const { return m_ServerLoadingCheck; }  // for a response
    void ResetTimeCheck() { m_fTimeCheck = 0; }
    void Update();

    Object* top() const override { return LoadingPanel.get(); }

    // Not called by the game:
    void RunLoading();  // a dark screen and the picture, without the text

private:
    void show(bool image, bool text);
    void updateTimeout();

    Ref<Object> LoadingPanel;
    Ref<Object> MemBackbg = at("Back_bg");
    Ref<Object> MemLoadingImg = at("LoadingImg");
    Ref<Label> MemLoadingText = at("LoadingText");

    bool MemIamgeOpen = false;  // picture and text haven't appeared yet
    float ImageDeltatime = 0;
    double waitEndedAt = -1;  // when the last wait for a response ended
    bool m_ServerLoadingCheck = false;
    float m_fTimeCheck = 0;  // seconds since the request
    std::string MemText;
    float Textdeltatime = 0;
    int dots = 0;
};
