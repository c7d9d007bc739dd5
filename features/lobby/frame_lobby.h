#pragma once
#include "app/frame_manager.h"

namespace Common {
enum class eReturnLobby;
}

// The player's home, between the title and every battle.
class CFrameLobby : public IFrameBase {
public:
    void Initialize() override;
    bool AfterLoad() override;
    void FadeInEnd() override;
    void Update() override;
    void Release() override;
    void Destroy() override;

    // The screen that the player comes back to. False: there is nothing to come back to.
    static bool SelectLobbyOpen(Common::eReturnLobby ReturnID);

private:
    static void CheatDelegate();
};
