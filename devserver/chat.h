#pragma once
#include <nlohmann/json.hpp>

#include "devserver/world.h"

namespace Server {

// Called for each line that a player sends to a chat. Refuses the request if the player has sent too many lines within
// a few seconds.
void countLine(Session& session);

// Picks lines for the bots from content/server/talk.json, without repeating the latest ones.
class BotTalk {
public:
    explicit BotTalk(std::uint64_t seed);
    // `kind` is "chat", "guild" or "posts". The line is English if the speaker's name is ASCII, otherwise Japanese.
    std::string line(const char* kind, const std::string& name);

    Dice dice;

private:
    nlohmann::json lines;
};

// Makes bots chat now and then, in the first channel and in the guilds of players who are online.
class Chatter {
public:
    void run(World& world);

private:
    BotTalk talk{std::random_device()()};
    DateTime next;
};

}
