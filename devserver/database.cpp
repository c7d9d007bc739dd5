#include "devserver/database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <fstream>

namespace Server {
namespace {
std::string errorMessage(sqlite3* db) {
    const std::string what = sqlite3_errmsg(db);
    const int code = sqlite3_errcode(db);
    const bool isFull = code == SQLITE_IOERR || code == SQLITE_FULL;
    const std::string file = sqlite3_db_filename(db, "main");
    if (sqlite3_extended_errcode(db) == SQLITE_READONLY_DBMOVED)
        return file + " was moved or replaced while the server was running. Restart the server";
    if (!isFull && code != SQLITE_CORRUPT && code != SQLITE_NOTADB) return file + ": " + what;
    if (isFull) return file + " can't be written (" + what + "). Is the disk full?";
    return file + " is damaged, or its disk is failing (" + what +
           "). It contains all players. If restarting the server doesn't help, replace the file with a backup copy, or "
           "move it away to begin without players";
}

class Statement {
public:
    Statement(sqlite3* db, const char* sql) : db(db) { check(sqlite3_prepare_v2(db, sql, -1, &statement, nullptr)); }
    Statement(const Statement&) = delete;
    ~Statement() { sqlite3_finalize(statement); }

    Statement& text(std::string_view value) {
        return check(sqlite3_bind_text64(statement, ++bound, value.data(), value.size(), SQLITE_STATIC, SQLITE_UTF8));
    }
    Statement& number(Key value) { return check(sqlite3_bind_int64(statement, ++bound, value)); }
    Statement& blob(const std::string& value) {
        return check(sqlite3_bind_blob64(statement, ++bound, value.data(), value.size(), SQLITE_STATIC));
    }

    // Returns false after the last row.
    bool step() {
        const int result = sqlite3_step(statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE) check(result);
        return result == SQLITE_ROW;
    }
    Key numberAt(int column) { return sqlite3_column_int64(statement, column); }
    std::string blobAt(int column) {
        const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
        return {bytes, bytes + sqlite3_column_bytes(statement, column)};
    }

private:
    Statement& check(int result) {
        if (result != SQLITE_OK) throw std::runtime_error(errorMessage(db));
        return *this;
    }

    sqlite3* db;
    sqlite3_stmt* statement = nullptr;
    int bound = 0;
};

std::uint32_t readUint32(std::istream& file, std::streamoff offset) {
    unsigned char bytes[4] = {};
    file.seekg(offset).read(reinterpret_cast<char*>(bytes), 4);
    return std::uint32_t(bytes[0]) << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
}

// After a crash, the journal holds the pages that the last change was replacing, and SQLite restores them. If a copy of
// the file has taken its place meanwhile, that would damage the copy. So the journal is deleted if the change counter
// in the file's first page doesn't fit. If a power cut has spoilt that page, only the journal can restore it.
void deleteForeignJournal(const std::filesystem::path& file) {
    constexpr int counterOffset = 24;
    const auto journalPath = file.string() + "-journal";
    std::ifstream database(file, std::ios::binary), journal(journalPath, std::ios::binary);
    const auto magic = readUint32(database, 0), changes = readUint32(database, counterOffset);
    if (!database || magic != 0x53514C69) return;  // "SQLi"
    const std::streamoff pageCount = readUint32(journal, 8), firstPage = readUint32(journal, 20),
                         recordSize = readUint32(journal, 24) + 8;
    for (auto page = firstPage; journal && page < firstPage + pageCount * recordSize; page += recordSize)
        if (readUint32(journal, page) == 1 && changes - readUint32(journal, page + 4 + counterOffset) > 1)
            return void(std::filesystem::remove(journalPath));
}

sqlite3* connect(const std::filesystem::path& file) {
    if (!file.empty()) {
        close(open(file.c_str(), O_CREAT | O_RDONLY | O_CLOEXEC, 0600));  // private, since it holds accounts' ids
        deleteForeignJournal(file);
    }
    sqlite3* db = nullptr;
    const int opened = sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &db);
    if (opened == SQLITE_OK && !sqlite3_db_readonly(db, "main")) return db;
    sqlite3_close(db);
    throw std::runtime_error(file.string() + " can't be opened for writing. Check who owns the file and its folder");
}
}

Database::Database(const std::filesystem::path& file) : db(connect(file), sqlite3_close) {
    sqlite3_busy_timeout(db.get(), 1000);  // milliseconds to wait while another program uses it
    // Not a write-ahead log: SQLite would apply it to any copy that is put in the file's place.
    for (auto* sql : {"PRAGMA journal_mode = PERSIST", "PRAGMA synchronous = FULL",
                      "CREATE TABLE IF NOT EXISTS saved (kind TEXT, key INTEGER, bytes BLOB, PRIMARY KEY (kind, key))"})
        Statement(db.get(), sql).step();
}

void Database::write(std::span<const Change> changes) {
    if (changes.empty()) return;
    const auto sql = [&](const char* text) { return Statement(db.get(), text); };
    sql("BEGIN IMMEDIATE").step();
    try {
        for (auto& [kind, key, bytes] : changes)
            if (bytes)
                sql("REPLACE INTO saved VALUES (?, ?, ?)").text(kind).number(key).blob(*bytes).step();
            else
                sql("DELETE FROM saved WHERE kind = ? AND key = ?").text(kind).number(key).step();
        sql("COMMIT").step();
    } catch (...) {
        if (!sqlite3_get_autocommit(db.get())) sql("ROLLBACK").step();
        throw;
    }
}

std::map<Key, std::string> Database::read(std::string_view kind) {
    std::map<Key, std::string> rows;
    Statement select(db.get(), "SELECT key, bytes FROM saved WHERE kind = ?");
    for (select.text(kind); select.step();) rows[select.numberAt(0)] = select.blobAt(1);
    return rows;
}

}
