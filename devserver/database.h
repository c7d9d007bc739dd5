#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>

struct sqlite3;

namespace Server {

using Key = std::int64_t;  // of a user, a soldier, a mail…

// The server's file: bytes under the name of their kind and a key. Throws at whatever goes wrong.
class Database {
public:
    explicit Database(const std::filesystem::path& file);  // empty: in memory only

    struct Change {
        std::string_view kind;
        Key key;
        std::optional<std::string> bytes;  // none: the row goes
    };
    void write(std::span<const Change> changes);  // all of them are on the disk afterwards, or none
    std::map<Key, std::string> read(std::string_view kind);

private:
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> db;
};

}
