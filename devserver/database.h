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

using Key = std::int64_t;  // id of a user, a soldier, a mail…

// The server's SQLite file: byte strings, each stored under a kind and a key. All functions throw on errors.
class Database {
public:
    explicit Database(const std::filesystem::path& file);  // an empty path keeps all in memory

    struct Change {
        std::string_view kind;
        Key key;
        std::optional<std::string> bytes;  // nullopt: the row is deleted
    };
    void write(std::span<const Change> changes);  // saves all of them or, if it throws, none
    std::map<Key, std::string> read(std::string_view kind);

private:
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> db;
};

}
