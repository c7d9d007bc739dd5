#include "battle/result/answer.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/frame_arena.h"
#include "net/answer.h"
#include "net/notice.h"
#include "ui/window_manager.h"

using Common::eSceneID::Frame_Arena;

namespace {
const Answer<C2G_ARENA_ENTER_ACK> entered{[](const auto& ack) { arena().SelectMatchUserData(ack); }};
const Answer<C2G_ARENA_BOARDCHANGE_ACK> defenceSaved{[](const auto&) { arena().SaveDefFormationServer(); }};
const Answer<C2G_ARENA_RANKING_ACK> ranking{[](const auto& ack) { arena().TopRankSaveData(ack); }};
const Answer<C2G_ARENA_BATTLERECORD_ACK> records{[](const auto& ack) { arena().BattleRecordSaveData(ack); }};
const Answer<C2G_ARENA_BATTLEEND_NTF> attacked{[](const auto&) { arena().ChackRecord = true; }};

const Answer<C2G_ARENA_FIND_ACK> found{
    [](const auto& ack) { windows().OpenWindow("CGUIArenaUI_Ready_BattleUser", ack.MatchUserDataList); }};

void startRefused(const C2G_ARENA_BATTLESTART_ACK& ack) {
    if (ack.Result != ERR_ARENA_BLOCK_PAUSETIME) return server().ErrorPopup(ack.Result);
    windows().ClouseWindow("CGUIArenaFormationAttack");
    notice(982, 983);  // the arena is closed for its daily break
}
const Answer<C2G_ARENA_BATTLESTART_ACK> started{[](const auto& ack) { arena().ArenaBattleStart(ack); }, startRefused};

void ended(const C2G_ARENA_BATTLEEND_ACK& ack) {
    if (auto* frame = dynamic_cast<CFrameArena*>(IFrameBattle::awaitingResponse(Frame_Arena)))
        frame->StartBattleReward(ack.AfterRank, ack.AfterScore);
}
const Answer<C2G_ARENA_BATTLEEND_ACK> result{ended, onRefusedResult(Frame_Arena), onInvalidResult(Frame_Arena)};
}
