#pragma once
#include "battle/engine/frame_battle.h"
#include "net/notice.h"
#include "net/server_manager.h"

// What to do when the server refuses a battle's result, or its response can't be read. Only a battle that still waits
// for its result is left; late responses to earlier battles are ignored.
//   const Answer<C2G_ARENA_BATTLEEND_ACK> result{ended, resultRefused(Frame_Arena), noResult(Frame_Arena)};
inline auto noResult(Common::eSceneID scene) {
    return [scene] {
        if (auto* frame = IFrameBattle::awaitingAnswer(scene)) frame->leaveWithoutResult();
    };
}

inline auto resultRefused(Common::eSceneID scene) {
    return [scene](const auto& ack) {
        IFrameBattle::awaitingAnswer(scene) ? tellRefusal(ack.Result, noResult(scene))
                                            : server().ErrorPopup(ack.Result);
    };
}
