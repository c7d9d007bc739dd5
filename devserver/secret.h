#pragma once
#include <string>

namespace Server {

std::string newSecret();  // 16 bytes that no seed repeats and nobody can foretell, in Base64
std::string base64(std::string_view bytes);
std::string urlSafe(std::string text);  // of Base64

}
