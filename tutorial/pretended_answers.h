#pragma once
#include <string>

enum class PACKET : std::int32_t;
struct CTutorialList;

// Answers a request in the server's place, while this quest lends the player its things. False: it is about nothing
// that is lent, so the server may hear it.
bool answerInPlace(const CTutorialList& quest, PACKET request, const std::string& body);
