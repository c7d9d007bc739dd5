#pragma once
#include <map>
#include <string>

namespace Server {

// None of it is for a log: it has the token, an account's id or a one-time code.
struct WebRequest {
    std::string method, path, authorization, body;
    std::map<std::string, std::string> query;
};

struct WebAnswer {
    int status = 200;
    std::string body{}, type = "application/json";
};

}
