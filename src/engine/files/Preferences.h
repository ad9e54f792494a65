#pragma once

#include <filesystem>
#include <future>
#include <string>
#include <string_view>

#include "engine/base/Dictionary.h"
#include "engine/base/Json.h"
#include "engine/time/Routine.h"

namespace Engine {

// What the game keeps on the device from one run to the next: numbers and texts by key.
//
// Changes are written together a second later, or when it ends; Save begins at once. Nobody waits for the disk but the
// end. A crash in the middle loses no more than the changes, and a file found broken is replaced by the one before it.
class Preferences {
public:
    explicit Preferences(std::filesystem::path file);
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    // The player's, as long as the current world lasts.
    static Preferences& Current();

    bool Has(std::string_view key) const { return values.Contains(key); }
    // The other value where there is none of that kind.
    int GetInt(std::string_view key, int other = 0) const;
    float GetFloat(std::string_view key, float other = 0) const;
    std::string GetText(std::string_view key, std::string_view other = "") const;

    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, double{value}); }
    void SetText(std::string_view key, std::string_view value) { Set(key, value); }
    void Remove(std::string_view key);
    void Clear();

    void Save();

private:
    bool Load(const std::filesystem::path& from);
    void Set(std::string_view key, Json value);
    void Change();
    Routine SaveSoon();
    bool EndWriting();

    std::filesystem::path file, before;
    OrderedMap<std::string, Json> values;
    bool changed = false;
    std::future<void> writing;  // there is none while it is invalid
    SoleRoutine saving;
};

}
