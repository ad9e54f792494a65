#include "local/Store.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include <system_error>

#include "engine/text/Digest.h"

namespace Korvane::Local {

namespace {

// SQLite notices damage to its own structure, but not to what it keeps.
std::string Checksum(const std::string& name, const std::string& value) {
    return Engine::Sha256(name + '\0' + value).substr(0, 8);
}

int OpenPrivately(const std::filesystem::path& file) {
    const int descriptor = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (descriptor < 0) throw std::system_error(errno, std::generic_category(), "can't open " + file.string());
    return descriptor;
}

}

class Store::Statement {
public:
    Statement(Store& store, const char* sql, std::initializer_list<std::string_view> values = {}) : store(store) {
        Check(sqlite3_prepare_v2(store.database.get(), sql, -1, &statement, nullptr));
        int place = 0;
        for (const std::string_view value : values)
            sqlite3_bind_blob64(statement, ++place, value.data(), value.size(), SQLITE_TRANSIENT);
    }
    Statement(const Statement&) = delete;
    ~Statement() { sqlite3_finalize(statement); }

    // Whether there is another row.
    bool Step() { return Check(sqlite3_step(statement)) == SQLITE_ROW; }
    std::string operator[](int column) const {
        const auto* const bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
        return {bytes, bytes + sqlite3_column_bytes(statement, column)};
    }

private:
    int Check(int result) const {
        if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE) return result;
        const std::string what = fmt::format("{}: {}", store.file.string(), sqlite3_errmsg(store.database.get()));
        // With statements that never change, a plain error means that the table isn't ours.
        if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR) throw DamagedSaveFile(what);
        throw std::runtime_error(what);
    }

    Store& store;
    sqlite3_stmt* statement = nullptr;
};

Store::Lock::Lock(const std::filesystem::path& file) : descriptor(OpenPrivately(file.string() + ".lock")) {
    if (flock(descriptor, LOCK_EX | LOCK_NB) == 0) return;
    close(descriptor);
    throw std::runtime_error(fmt::format("The game is running already: {} is in use.", file.string()));
}

Store::Lock::~Lock() { close(descriptor); }

void Store::Close::operator()(sqlite3* database) const { sqlite3_close(database); }

Store::Store(std::filesystem::path path) : file(std::move(path)), lock(file) {
    try {
        Open();
    } catch (const DamagedSaveFile&) {
        BeginAnew();
    }
}

void Store::Open() {
    if (exists(file) && file_size(file) == 0) throw DamagedSaveFile("it is empty");
    close(OpenPrivately(file));  // it holds keys
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    database.reset(opened);
    if (result != SQLITE_OK) throw std::runtime_error(fmt::format("{}: {}", file.string(), sqlite3_errstr(result)));

    sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);  // nothing is written to a damaged one
    for (const int code : {SQLITE_DBCONFIG_ENABLE_VIEW, SQLITE_DBCONFIG_ENABLE_TRIGGER})
        sqlite3_db_config(opened, code, 0, nullptr);  // a file from elsewhere runs nothing of its own
    // Nobody else reads it either, so a full disk needs no room for what they would share.
    Statement(*this, "PRAGMA locking_mode = EXCLUSIVE").Step();
    ReadAll();
    sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
    // A spin doesn't wait for the disk. Only a power cut can take the last ones back, and then each as a whole.
    for (const char* const sql : {"PRAGMA journal_mode = WAL", "PRAGMA synchronous = NORMAL",
                                  "CREATE TABLE IF NOT EXISTS records (name PRIMARY KEY, value, checksum)",
                                  "BEGIN IMMEDIATE", "COMMIT"})  // fail where it can't be written
        Statement(*this, sql).Step();
    // What earlier versions kept for a clock that runs back. It stays where there is no room for changes.
    sqlite3_exec(opened,
                 "DROP TABLE IF EXISTS remembered; DELETE FROM records WHERE CAST(name AS TEXT) LIKE '%/aside/%'",
                 nullptr, nullptr, nullptr);
}

void Store::ReadAll() {
    if (Statement check(*this, "PRAGMA integrity_check"); !check.Step() || check[0] != "ok")
        throw DamagedSaveFile(check[0]);
    records = {};
    if (!Statement(*this, "SELECT 1 FROM sqlite_schema").Step()) return;
    for (Statement row(*this, "SELECT name, value, checksum FROM records"); row.Step();) {
        if (Checksum(row[0], row[1]) != row[2]) throw DamagedSaveFile(row[0]);
        records[row[0]] = row[1];
    }
}

void Store::BeginAnew() {
    database.reset();
    int number = 0;
    do setAside = fmt::format("{}.damaged-{}", file.string(), ++number);
    while (exists(setAside));
    for (const char* const ending : {"-shm", "-wal", ""})
        if (std::filesystem::exists(file.string() + ending))
            std::filesystem::rename(file.string() + ending, setAside.string() + ending);
    Open();
}

std::optional<std::string> Store::Read(const std::string& name) const {
    const auto found = records.find(name);
    return found != records.end() ? std::optional(found->second) : std::nullopt;
}

std::vector<std::string> Store::ListNames() const {
    std::vector<std::string> names;
    for (const auto& [name, _] : records) names.push_back(name);
    return names;
}

void Store::Write(const std::map<std::string, std::string>& changed) {
    if (changed.empty()) return;
    Statement(*this, "BEGIN").Step();
    try {
        for (const auto& [name, value] : changed)
            Statement(*this, "REPLACE INTO records VALUES (?, ?, ?)", {name, value, Checksum(name, value)}).Step();
        Statement(*this, "COMMIT").Step();
    } catch (...) {
        sqlite3_exec(database.get(), "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
    for (const auto& [name, value] : changed) records[name] = value;
}

}
