#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "routine.h"

// HTTP, off the main thread. A reply can be asked for in every frame, or awaited in a routine:
// `auto list = Web::get(url); co_await list.finished();`
namespace Web {
struct State;
class Reply {
public:
    Reply() = default;
    explicit Reply(std::shared_ptr<State> state) : state_(std::move(state)) {}
    bool done() const;
    bool ok() const;                   // done, with a 2xx answer
    int status() const;                // of the answer; 0 when there was none
    const std::string& text() const;   // the body
    const std::string& error() const;  // what went wrong, for the log
    double progress() const;           // 0 to 1 of a download whose length is known
    until finished() const {
        return {[copy = *this] { return copy.done(); }};
    }
    explicit operator bool() const { return bool(state_); }

private:
    std::shared_ptr<State> state_;
};

using Headers = std::map<std::string, std::string>;
Reply get(const std::string& url, const Headers& headers = {});
Reply post(const std::string& url, const std::string& body, const Headers& headers = {});
constexpr auto largestFile = std::int64_t(8) << 30;  // bytes
// Downloads into a file, going on where an earlier try broke off. An error page never gets into the file, nor does more
// than it may hold.
Reply save(const std::string& url, const std::filesystem::path& file, std::int64_t bytes = largestFile);
std::int64_t saved(const std::filesystem::path& file);  // bytes that are there, of a broken-off download too
bool idle();                                            // no call is under way
int calls();                                            // that were made so far

// In the player's browser or mail program: http, https and mailto only. An address may hold secrets, and is not logged.
void browse(const std::string& url);
const std::string& browsed();                  // the last one
std::string escaped(const std::string& text);  // as a part of an address: "a%20b"
}
