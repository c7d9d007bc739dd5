#pragma once
#include "battle/engine/frame_battle.h"
#include "net/notice.h"
#include "net/server_manager.h"

// Handlers for the case that the server refuses a battle's result, or that its response can't be read. The player
// leaves the battle only if it still waits for this response; late responses to earlier battles are ignored.
//   const Answer<C2G_ARENA_BATTLEEND_ACK> result{ended, onRefusedResult(Frame_Arena), onInvalidResult(Frame_Arena)};
inline auto onInvalidResult(Common::eSceneID scene) {
    return [scene] {
        if (auto* frame = IFrameBattle::awaitingResponse(scene)) frame->leaveWithoutResult();
    };
}

inline auto onRefusedResult(Common::eSceneID scene) {
    return [scene](const auto& ack) {
        IFrameBattle::awaitingResponse(scene) ? showRefusal(ack.Result, onInvalidResult(scene))
                                              : server().ErrorPopup(ack.Result);
    };
}
