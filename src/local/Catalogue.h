#pragma once

#include <filesystem>
#include <map>

#include "local/Messages.h"

namespace Korvane::Local {

// What the server offers: the JSON files of a folder, one for each feature, and one for each machine in "machines".
//
// Two members of a file mean the same everywhere, and add up over all files. "answers" holds what answers begin with,
// by the name of their message; "events" is for features/Events.h.
class Catalogue {
public:
    // Throws std::runtime_error with the name of a file that isn't JSON.
    explicit Catalogue(const std::filesystem::path& folder);

    // By its path without the ending: "levels", "machines/golden". Throws std::runtime_error where there is none.
    const Json& operator[](std::string_view file) const;
    const std::map<std::string, Json, std::less<>>& GetFiles() const { return files; }
    const Json& GetAnswer(std::string_view message) const { return shared["answers"][message]; }
    const Json::List& GetEvents() const { return shared["events"].Items(); }
    // By their games' ids. One whose file has no "bets" has those of bets.json.
    const std::map<int, const Json*>& GetMachines() const { return machines; }

    // The objects with an "itemList", wherever they stand, and the one with that "id". Null for none.
    std::vector<const Json*> GetProducts() const;
    const Json* FindProduct(int id) const;

    // Merges more into a file, or adds one.
    void Amend(const std::string& file, const Json& more);

private:
    void ShareBets(const Json& before);

    std::map<std::string, Json, std::less<>> files;
    std::map<int, const Json*> machines;
    Json shared = Json::Object();
};

}
