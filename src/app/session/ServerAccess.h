#pragma once

#include <string>

#include "engine/base/Json.h"

namespace Korvane {

// Where the servers are, and the keys that they share with the client. None of it ships with the content.
struct ServerAccess {
    std::string url;
    std::string chatUrl;  // the same if empty
    std::string appCodeName, apiSecretKey;
    std::string firstContentKey, secondContentKey;

    // From a settings file with members of these names. Throws std::runtime_error for a key that it lacks.
    static ServerAccess Read(std::string url, const Engine::Json& settings);
    // Into the settings of the app, before its first frame.
    void Install() const;
};

}
