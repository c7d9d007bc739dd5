#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// Opens the board where players comment on a soldier
struct C2G_REQUEST_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;        // number of the soldier's board
    std::uint8_t SearchType = 0;  // 1 when the board is opened, 2 to load more posts
    std::int8_t Check = 0;        // the game sends 1
};

// A post on a soldier's board
struct SSoldierVisitorBook {
    std::int32_t soldiercode = 0;
    String nickname{};  // the author
    String bookmessage{};
    DateTime inserttime{};
    std::int32_t likecount = 0;
    std::int32_t reportcount = 0;
};

struct C2G_REQUEST_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    std::uint8_t SearchType = 0;                            // as in the request
    std::vector<SSoldierVisitorBook> SelectTop10List{};     // the ten newest posts
    SSoldierVisitorBook MyMessage{};                        // the player's own post; none if its soldiercode is 0
    std::vector<SSoldierVisitorBook> SelectLikeTop3List{};  // the three posts with the most likes
    float MarkCount = 0;                                    // average rating, up to 5
};

struct C2G_WRITE_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;  // number of the soldier's board
    String Message{};
};

struct C2G_WRITE_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierVisitorBook> SelectTop10List{};     // the ten newest posts
    SSoldierVisitorBook MyMessage{};                        // the player's own post
    std::vector<SSoldierVisitorBook> SelectLikeTop3List{};  // the three posts with the most likes
};

struct C2G_LIKE_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;  // number of the soldier's board
    String Nickname{};      // the author of the post
};

struct C2G_LIKE_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    String Nickname{};  // the author of the post
    std::int32_t LikeCount = 0;
};

struct C2G_REPORT_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;  // number of the soldier's board
    String Nickname{};      // the author of the post
};

struct C2G_REPORT_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    String Nickname{};  // the author of the post
    std::int32_t ReportCount = 0;
};

struct C2G_DELETE_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;   // number of the soldier's board; the player's own post is deleted
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_DELETE_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierVisitorBook> SelectTop10List{};     // the ten newest posts
    SSoldierVisitorBook MyMessage{};                        // the player's own post
    std::vector<SSoldierVisitorBook> SelectLikeTop3List{};  // the three posts with the most likes
};

// Rates a soldier
struct C2G_MARK_SOLDIER_VISITORBOOK_REQ {
    std::int32_t Code = 0;   // number of the soldier's board
    std::int32_t Point = 0;  // stars given, at least 1
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_MARK_SOLDIER_VISITORBOOK_ACK {
    std::uint16_t Result = 0;
    float MarkCount = 0;  // the new average rating, up to 5
    std::uint8_t Check = 0;
};

}  // namespace ServerNet::Protocol::Tcp
