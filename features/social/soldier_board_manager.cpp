#include "features/social/soldier_board_manager.h"

#include <set>

#include "features/social/requests.h"
#include "features/social/soldier_board_window.h"
#include "net/server_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr int wholeBoard = 1, tooManyReports = 50;
}

void CSoldierBoardManager::requestBoard(const MercenaryBase& soldier) {
    auto* window = CGUICharacter_board_ui::find();
    if (!window) return;
    window->SetCode(soldier.MemCode);
    SendSoldierBoardData(soldier.MemBoardNum, wholeBoard);
}

// If a post is in several of the server's lists, the first one counts.
void CSoldierBoardManager::rebuild(const auto& ack) {
    ClearSoldierBoardData();
    std::set<String> writers;
    const auto add = [&](const SSoldierVisitorBook& post, CSoldierBoardData::Source source) {
        if (writers.contains(post.nickname)) return;
        if (source != CSoldierBoardData::newest) writers.insert(post.nickname);
        MemBoardData.push_back({post.nickname.value_or(""), post.bookmessage.value_or(""), post.likecount,
                                post.reportcount, post.inserttime, source});
    };
    if (ack.MyMessage.soldiercode) add(ack.MyMessage, CSoldierBoardData::own);
    for (auto& post : ack.SelectLikeTop3List) add(post, CSoldierBoardData::mostLiked);
    for (auto& post : ack.SelectTop10List) add(post, CSoldierBoardData::newest);
    sort(Nomination);
}

void CSoldierBoardManager::SetData(const C2G_REQUEST_SOLDIER_VISITORBOOK_ACK& ack) {
    MemMarkCount = ack.MarkCount;
    if (ack.SearchType != wholeBoard) return;
    rebuild(ack);
    for (auto& post : MemBoardData)
        if (post.MemDataType == CSoldierBoardData::newest && post.MemNick == ack.MyMessage.nickname)
            post.MemDataType = CSoldierBoardData::own;
    if (auto* window = CGUICharacter_board_ui::opened()) window->DataUpdate();
    windows().OpenWindow(CGUICharacter_board_ui::className);
}

void CSoldierBoardManager::SetInsertMyComment(const C2G_WRITE_SOLDIER_VISITORBOOK_ACK& ack) {
    rebuild(ack);
    if (auto* window = CGUICharacter_board_ui::opened()) window->DataUpdate();
}

void CSoldierBoardManager::DeleteMyComment(const C2G_DELETE_SOLDIER_VISITORBOOK_ACK& ack) {
    SetInsertMyComment({ack.Result, ack.SelectTop10List, ack.MyMessage, ack.SelectLikeTop3List});
}

void CSoldierBoardManager::SetLike(const C2G_LIKE_SOLDIER_VISITORBOOK_ACK& ack) {
    setCount(ack.Nickname, &CSoldierBoardData::MemLikeCnt, ack.LikeCount);
}

void CSoldierBoardManager::SetReport(const C2G_REPORT_SOLDIER_VISITORBOOK_ACK& ack) {
    setCount(ack.Nickname, &CSoldierBoardData::MemReportCnt, ack.ReportCount);
}

void CSoldierBoardManager::setCount(const String& writer, std::int32_t CSoldierBoardData::*count, std::int32_t value) {
    for (auto& post : MemBoardData)
        if (post.MemNick == writer) post.*count = value;
    sort(Nomination);
    if (auto* window = CGUICharacter_board_ui::opened()) window->DataUpdateSavePos();
}

void CSoldierBoardManager::sort(Order order) {
    const auto greatestFirst = [&](auto key) { std::ranges::stable_sort(MemBoardData, std::greater(), key); };
    if (order == Nomination)
        greatestFirst([](auto& post) { return std::tuple(post.MemLikeCnt, post.MemInsertTime); });
    else
        greatestFirst([=](auto& post) {
            return std::tuple(order == My && post.MemDataType == CSoldierBoardData::own, post.MemInsertTime,
                              post.MemLikeCnt, -std::int64_t{post.MemReportCnt});
        });
}

bool CSoldierBoardManager::CheckMyData() const {
    return std::ranges::count(MemBoardData, CSoldierBoardData::own, &CSoldierBoardData::MemDataType);
}

bool CSoldierBoardManager::CheckReportCnt(const std::string& nick_) const {
    const auto post = std::ranges::find(MemBoardData, nick_, &CSoldierBoardData::MemNick);
    return post != MemBoardData.end() && post->MemReportCnt >= tooManyReports;
}
