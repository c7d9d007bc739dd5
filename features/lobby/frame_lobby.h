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

    // The screen that the player comes back to: opens it; forgets it once it stands.
    static void SelectLobbyOpen(Common::eReturnLobby ReturnID);
    static void ChackLobbyOpen(Common::eReturnLobby ReturnID);

private:
    static void CheatDelegate();
};
