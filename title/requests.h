#pragma once
#include <cstdint>
#include <string>
#include <vector>

// Requests to the server about accounts, nicknames and inquiries.
void SendAccountLink(const std::string& id, int type);  // lets the player log in with this id too; type: eUserType
void SendUserCreateReq(const std::string& nickname);
void SendChangeNIcknameReq(const std::string& nickname);
void SendZENDESK(const std::string& text);

// Not called by the game:
void SendCheckVer(int ver1, int ver2, int ver3);
void SendAccountEmailInsert(int type, const std::string& id, const std::string& email);
void SendAccountEmailInfo();
void SendGameLeave();  // deletes the account
// These send the bytes unchanged, and the server doesn't respond.
void SendZENDESKA(const std::vector<std::uint8_t>& bytes);
void SendZENDESKB(const std::vector<std::uint8_t>& bytes);
void SendZENDESKC(const std::vector<std::uint8_t>& bytes);
void SendZENDESKD(const std::vector<std::uint8_t>& bytes);
void SendZENDESKE(const std::vector<std::uint8_t>& bytes);
void SendZENDESKF(const std::vector<std::uint8_t>& bytes);
void SendZENDESKG(const std::vector<std::uint8_t>& bytes);
