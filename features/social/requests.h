#pragma once
#include <cstdint>
#include <string>

// Requests to the server about friends, chat, mail and soldiers' boards.
void SendChatChannel(int channel = -1);
void SendChat(const std::string& message);
void SendGuildChatting(const std::string& message);
void SendRequestGuildChat(std::int64_t sequence);
void FriendRequest(std::int64_t user);
void FriendAccet(std::int64_t user);
void FriendDelete(std::int64_t user);
void FriendCancelSend(std::int64_t user);
void FriendSerch(const std::string& nickname);
void FriendGetRecommend();
void FriendInfoData(std::int64_t user);
void FriendHonorSend(std::int64_t user);
void FriendHonorSend2(std::int64_t user);
void FriendHonorSend_ALL(std::int64_t user);  // without a wait overlay, since there are many of them
void SendFriendReferCodeInsert(const std::string& code);
void SendFriendReferReward(int index);
void SendMailBoxLoad();
void SendReciveMail(std::int64_t mail);
void SendSoldierBoardData(int code, int searchType);
void SendSoldierBoardWriteComment(int code, const std::string& text);
void SendSoldierBoardLike(int code, const std::string& nickname);
void SendSoldierBoardReport(int code, const std::string& nickname);
void SendSoldierBoardDelete(int code);
void SendMarkSoldierVisitorbook(int code, int points);
void SendReview();  // the player has reviewed the game in its store

void GoMailBox();  // closes all windows and opens the mailbox
