#pragma once
#include <cstdint>
#include <string>

// Requests to the server about friends, chat, mail and soldiers' boards.

void SendChatChannel(int channel = -1);  // joins a channel; -1: the server chooses it
void SendChat(const std::string& message);
void SendGuildChatting(const std::string& message);
void SendRequestGuildChat(std::int64_t sequence);  // the guild's lines after this one

void FriendRequest(std::int64_t user);
void FriendAccet(std::int64_t user);
void FriendDelete(std::int64_t user);
void FriendCancelSend(std::int64_t user);  // refuses the request of this player
void FriendSerch(const std::string& nickname);
void FriendGetRecommend();
void FriendInfoData(std::int64_t user);       // any player's soldiers and equipment
void FriendHonorSend2(std::int64_t user);     // gives honor to a friend and to the player
void FriendHonorSend_ALL(std::int64_t user);  // the same without a wait overlay, since many follow each other
void SendFriendReferReward(int index);        // takes the invitation reward with this number, from 1

void SendMailBoxLoad();
void SendReciveMail(std::int64_t mail);  // takes the reward of a mail

// `code` is the number of a soldier's board.
void SendSoldierBoardData(int code, int searchType);  // searchType 1: the whole board, 2: more posts
void SendSoldierBoardWriteComment(int code, const std::string& text);
void SendSoldierBoardLike(int code, const std::string& nickname);
void SendSoldierBoardReport(int code, const std::string& nickname);
void SendSoldierBoardDelete(int code);
void SendMarkSoldierVisitorbook(int code, int points);  // gives the soldier 1 to 5 stars

// Not called by the game:
void FriendHonorSend(std::int64_t user);                  // gives honor to a friend
void SendFriendReferCodeInsert(const std::string& code);  // registers another player's invitation code
void SendReview();                                        // the player has reviewed the game in its store
void GoMailBox();                                         // closes all windows and opens the mailbox
