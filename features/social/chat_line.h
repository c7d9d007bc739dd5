#pragma once
#include <cstdint>
#include <string>

// One line of the chat. Name and text are as they were written: never markup.
struct CChatData {
    enum Kind : std::int32_t { said = 1, gain, guild, channel, tip, range, rule, welcome, sampleGain };

    std::int32_t MemType = 0;
    std::string MemName{}, MemText{};
    std::string MemWhatorwhere{};  // how a gain came about; the number of a channel
    std::string MemGain{};         // the name of the soldier or item
    std::uint32_t MemRank = 0, MemCode = 0;
    bool isSoldier = false;  // what was gained: a code may name an item and a soldier
};
