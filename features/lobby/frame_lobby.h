#pragma once
#include "app/frame_manager.h"

namespace Common {
enum class eReturnLobby;
}

// The lobby, where the player is between battles.
class CFrameLobby : public IFrameBase {
public:
    void Initialize() override;
    bool AfterLoad() override;
    void FadeInEnd() override;
    void Update() override;
    void Release() override;
    void Destroy() override;

    // Leads the player from the lobby to the given screen. False: there is no way to it, or it can't be opened now.
    static bool SelectLobbyOpen(Common::eReturnLobby ReturnID);

private:
    static void CheatDelegate();
};
