#pragma once
#include "data/soldier_tables.h"
#include "engine/singleton.h"
#include "protocol/records.h"

// A post on a soldier's board.
struct CSoldierBoardData {
    enum Source { own, mostLiked, newest };

    std::string MemNick, MemText;
    std::int32_t MemLikeCnt = 0, MemReportCnt = 0;
    DateTime MemInsertTime;
    Source MemDataType = own;
};

// The board of the soldier that was loaded last, with the players' posts.
class CSoldierBoardManager : public CSingleton<CSoldierBoardManager> {
public:
    enum Order { Newset, Nomination, My };  // newest first; most liked first; the player's own first

    float MemMarkCount = 0;  // the soldier's average score, up to 5

    // Requests a soldier's board. The response opens the window. Does nothing in a scene without that window.
    void requestBoard(const MercenaryBase& soldier);

    // These sort the posts by likes.
    void SetData(const C2G_REQUEST_SOLDIER_VISITORBOOK_ACK& ack);
    void SetInsertMyComment(const C2G_WRITE_SOLDIER_VISITORBOOK_ACK& ack);
    void DeleteMyComment(const C2G_DELETE_SOLDIER_VISITORBOOK_ACK& ack);
    void SetLike(const C2G_LIKE_SOLDIER_VISITORBOOK_ACK& ack);
    void SetReport(const C2G_REPORT_SOLDIER_VISITORBOOK_ACK& ack);

    const std::vector<CSoldierBoardData>& GetBoardData() const { return MemBoardData; }
    void sort(Order order);
    bool CheckMyData() const;                             // the player has a post on this board
    bool CheckReportCnt(const std::string& nick_) const;  // this writer's post was reported too often
    void ClearSoldierBoardData() { MemBoardData.clear(); }

private:
    void rebuild(const auto& ack);
    void setCount(const String& writer, std::int32_t CSoldierBoardData::*count, std::int32_t value);

    std::vector<CSoldierBoardData> MemBoardData;
};
inline CSoldierBoardManager& board() { return CSoldierBoardManager::GetInst(); }
