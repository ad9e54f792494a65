#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

struct sqlite3;

namespace Korvane::Local {

// What is to be read of the save file can't be right.
struct DamagedSaveFile : std::runtime_error {
    using runtime_error::runtime_error;
};

// The save file: records by their names, in SQLite. What can't be done throws std::runtime_error.
class Store {
public:
    // Refuses a file that another program has open. One that is damaged is set aside, and a new one begun.
    explicit Store(std::filesystem::path file);

    std::optional<std::string> Read(const std::string& name) const;
    // All of them or none, however the program ends.
    void Write(const std::map<std::string, std::string>& changed);
    std::vector<std::string> ListNames() const;

    // Sets the file aside and begins a new one.
    void BeginAnew();
    // Where a damaged file lies now; empty if there was none.
    const std::filesystem::path& GetSetAside() const { return setAside; }

private:
    class Statement;
    struct Lock {
        explicit Lock(const std::filesystem::path& file);
        Lock(const Lock&) = delete;
        ~Lock();
        int descriptor;
    };
    struct Close {
        void operator()(sqlite3* database) const;
    };

    void Open();
    void ReadAll();

    const std::filesystem::path file;
    const Lock lock;
    std::unique_ptr<sqlite3, Close> database;
    std::map<std::string, std::string> records;  // as they stand in the file, which nobody else writes
    std::filesystem::path setAside;
};

}
