#include "app/log_files.h"

#include <fmt/chrono.h>

#include <fstream>
#include <mutex>

#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/log.h"

namespace {
void write(const char* channel, const std::string& text) {
    static std::mutex oneLine;
    std::lock_guard lock(oneLine);
    const auto now = fmt::gmtime(Clock::date());  // no localtime: the date is local already
    const auto folder = Assets::saveFolder() / "LOG";
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    std::ofstream file(folder / fmt::format("{}   {:%Y-%m-%d}.txt", channel, now), std::ios::app);
    file << fmt::format("{:%H:%M:%S}{}     {}\n", now, channel, text);
}
}

void CLog::LogA(const std::string& text) { write("LogA", text); }
void CLog::LogErrB(const std::string& text) { write("LogErrB", "Err = " + text); }

// Not called by the game

void CLog::LogServerPacket(const std::string& text) {
    if (!m_LogWrite) return;
    Log::note("{}", text);
    write("Packet", text);
}

void CLog::LogGabSerCli(const std::string& text) {
    if (m_LogWrite) write("GabServerTime", text);
}
