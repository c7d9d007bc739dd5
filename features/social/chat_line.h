#pragma once
#include <cstdint>
#include <string>

// A line of the chat. Players' names and texts are as they typed them, so they must not be read as markup. The text of
// a line that the game itself adds, such as a tip, begins in MemName.
struct CChatData {
    enum Kind : std::int32_t {
        said = 1,  // by a player in the channel
        gain,      // a player has gained a soldier or an item
        guild,     // said by a member of the guild
        channel,   // names the player's channel
        tip,
        range,  // says which channels there are
        rule,
        welcome,
        sampleGain  // creates a made-up line of the kind `gain`
    };

    std::int32_t MemType = 0;
    std::string MemName{}, MemText{};
    std::string MemWhatorwhere{};  // how something was gained; the number of a channel
    std::string MemGain{};         // the name of the soldier or item gained
    std::uint32_t MemRank = 0, MemCode = 0;
    bool isSoldier = false;  // MemCode is a soldier's; an item may have the same code
};
