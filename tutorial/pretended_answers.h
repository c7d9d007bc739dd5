#pragma once
#include <string>

enum class PACKET : std::int32_t;
struct CTutorialList;

// Responds to a request in place of the server, while this quest lends the player soldiers, items and money. Returns
// false if the request has nothing to do with them and should be sent to the server.
bool respondLocally(const CTutorialList& quest, PACKET request, const std::string& body);
