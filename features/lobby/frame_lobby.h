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

    static void SelectLobbyOpen(Common::eReturnLobby ReturnID);  // the screen that the player comes back to

private:
    static void CheatDelegate();
};
