#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "routine.h"

// HTTP requests on another thread. A reply can be polled in every frame, or awaited in a routine:
// `auto list = Web::get(url); co_await list.finished();`
namespace Web {
struct State;
class Reply {
public:
    Reply() = default;
    explicit Reply(std::shared_ptr<State> state) : state_(std::move(state)) {}
    bool done() const;
    bool ok() const;                   // done, with a 2xx status
    const std::string& text() const;   // the body
    const std::string& error() const;  // what went wrong, for the log; empty: nothing
    double progress() const;           // 0 to 1, if the length of the download is known
    until finished() const {
        return {[copy = *this] { return copy.done(); }};
    }
    explicit operator bool() const { return bool(state_); }

    // Not called by the game:
    int status() const;  // HTTP status; 0 if there was no response

private:
    std::shared_ptr<State> state_;
};

using Headers = std::map<std::string, std::string>;
Reply get(const std::string& url, const Headers& headers = {});
Reply post(const std::string& url, const std::string& body, const Headers& headers = {});
constexpr auto largestFile = std::int64_t(8) << 30;  // bytes
// Downloads a file, continuing an earlier incomplete download. It never receives an error page, or more than `bytes`.
Reply download(const std::string& url, const std::filesystem::path& file, std::int64_t bytes = largestFile);
std::int64_t downloadedBytes(const std::filesystem::path& file);  // bytes on the disk, also of an incomplete download
bool idle();                                                      // no request is pending
int calls();                                                      // number of requests so far

// Opens the player's browser or mail program: http, https and mailto only. Addresses may be secret and aren't logged.
void browse(const std::string& url);
const std::string& browsed();                  // the last address that was opened
std::string escaped(const std::string& text);  // URL-encodes a part of an address: "a%20b"
}
