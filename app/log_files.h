#pragma once
#include <string>

// Texts kept for support: a file for each channel and day, in the folder LOG of the save folder. A log that can't be
// written never disturbs the game.
namespace CLog {
inline bool m_LogWrite = false;  // switches the last two channels on

void LogA(const std::string& text);
void LogErrB(const std::string& text);
void LogServerPacket(const std::string& text);
void LogGabSerCli(const std::string& text);
}
