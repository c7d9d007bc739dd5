#pragma once
#include <string>

// Log files for support: one for each channel and day, in the folder LOG of the save folder. If a log can't be written,
// the game goes on without it.
namespace CLog {
inline bool m_LogWrite = false;  // enables LogServerPacket and LogGabSerCli

void LogA(const std::string& text);     // sounds that the sound table lacks
void LogErrB(const std::string& text);  // errors that the game also shows on the screen

// Not called by the game:
void LogServerPacket(const std::string& text);
void LogGabSerCli(const std::string& text);
}
