#pragma once
#include <string>

namespace Server {

std::string newSecret();  // 16 random bytes in Base64, not derived from the server's seed
std::string base64(std::string_view bytes);
std::string urlSafe(std::string text);  // converts Base64 to its URL-safe form

}
