#pragma once
#include "battle/engine/frame_battle.h"
#include "net/notice.h"
#include "net/server_manager.h"

// What happens when a battle's result is answered, but brings none. Only a battle that still waits for it is led on:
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
