#include "features/social/soldier_board_window.h"
#include "net/answer.h"
#include "net/notice.h"
#include "ui/window_manager.h"

namespace {
void refused(int result, bool expected, int text) { expected ? void(notice(1843, text, 1844)) : showRefusal(result); }

const Answer<C2G_REQUEST_SOLDIER_VISITORBOOK_ACK> loaded{
    [](const auto& ack) { board().SetData(ack); },
    [](const auto& ack) {
        refused(ack.Result, ack.Result == ERR_MAX_SEARCH_MESSAGE || ack.Result == ERR_MAX_SEARCH_MESSAGE_Ver2, 2546);
    }};

const Answer<C2G_WRITE_SOLDIER_VISITORBOOK_ACK> written{[](const auto& ack) {
    if (auto* window = CGUICharacter_board_ui::opened()) window->clearDraft();
    board().SetInsertMyComment(ack);
}};
const Answer<C2G_DELETE_SOLDIER_VISITORBOOK_ACK> deleted{[](const auto& ack) { board().DeleteMyComment(ack); }};

const Answer<C2G_LIKE_SOLDIER_VISITORBOOK_ACK> liked{
    [](const auto& ack) { board().SetLike(ack); },
    [](const auto& ack) { refused(ack.Result, ack.Result == ERR_ALREADY_LIKE_MESSAGE, 2533); }};

const Answer<C2G_REPORT_SOLDIER_VISITORBOOK_ACK> reported{
    [](const auto& ack) { board().SetReport(ack); },
    [](const auto& ack) { refused(ack.Result, ack.Result == ERR_ALREADY_LIKE_MESSAGE, 2539); }};

const Answer<C2G_MARK_SOLDIER_VISITORBOOK_ACK> scored{[](const auto& ack) {
    board().MemMarkCount = ack.MarkCount;
    if (auto* window = CGUICharacter_board_ui::opened()) window->UpdatePoint();
    windows().ClouseWindow("CGUICharacter_board_ui_popup");
}};
}
