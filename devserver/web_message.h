#pragma once
#include <map>
#include <string>

namespace Server {

// Must not be logged: it contains the token, an account's id or a one-time code.
struct WebRequest {
    std::string method, path, authorization, body;
    std::map<std::string, std::string> query;
};

struct WebAnswer {
    int status = 200;
    std::string body{}, type = "application/json";
};

}
