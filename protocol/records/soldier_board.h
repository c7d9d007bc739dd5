#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// Opens the board on which players comment on a soldier
struct C2G_REQUEST_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;        // board number of the soldier
    std::uint8_t SearchType = 0;  // 1 when the board is opened, 2 for more posts
    std::int8_t Check = 0;        // always 1
};

// One post on a soldier's board
struct SSoldierVisitorBook {
    std::int32_t soldiercode = 0;  // soldier of the board
    String nickname{};             // writer's nickname
    String bookmessage{};          // text of the post
    DateTime inserttime{};         // when the post was written
    std::int32_t likecount = 0;
    std::int32_t reportcount = 0;
};

struct C2G_REQUEST_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    std::uint8_t SearchType = 0;                         // search type of the request
    std::vector<SSoldierVisitorBook> SelectTop10List{};  // the board's top-ten list of posts
    SSoldierVisitorBook MyMessage{};  // the player's own post; there is none when its soldiercode is 0
    std::vector<SSoldierVisitorBook> SelectLikeTop3List{};  // the top three posts by likes
    float MarkCount = 0;                                    // the soldier's score on a scale of 5
};

struct C2G_WRITE_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;  // board number of the soldier
    String Message{};       // text of the new post
};

struct C2G_WRITE_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierVisitorBook> SelectTop10List{};     // the board's top-ten list of posts
    SSoldierVisitorBook MyMessage{};                        // the player's own post
    std::vector<SSoldierVisitorBook> SelectLikeTop3List{};  // the top three posts by likes
};

struct C2G_LIKE_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;  // board number of the soldier
    String Nickname{};      // nickname of the post's writer
};

struct C2G_LIKE_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    String Nickname{};           // writer whose posts take the new count
    std::int32_t LikeCount = 0;  // new like count
};

struct C2G_REPORT_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;  // board number of the soldier
    String Nickname{};      // nickname of the post's writer
};

struct C2G_REPORT_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    String Nickname{};             // writer whose posts take the new count
    std::int32_t ReportCount = 0;  // new report count
};

struct C2G_DELETE_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;   // board number of the soldier whose board holds the player's own post
    std::uint8_t Check = 0;  // always 1
};

struct C2G_DELETE_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierVisitorBook> SelectTop10List{};     // the board's top-ten list of posts
    SSoldierVisitorBook MyMessage{};                        // the player's own post
    std::vector<SSoldierVisitorBook> SelectLikeTop3List{};  // the top three posts by likes
};

// Gives the soldier a score
struct C2G_MARK_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;   // board number of the soldier
    std::int32_t Point = 0;  // stars given; the client sends only a value above 0
    std::uint8_t Check = 0;  // always 1
};

struct C2G_MARK_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    float MarkCount = 0;  // the soldier's new score on a scale of 5
    std::uint8_t Check = 0;
};

}  // namespace ServerNet::Protocol::Tcp
