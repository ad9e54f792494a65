#pragma once

#include <string>

namespace Korvane::Local {

class Store;

// What the client has to know to talk to this server.
struct Keys {
    std::string appCodeName = "local";
    std::string apiSecretKey;
    std::string firstContentKey, secondContentKey;

    // Those of a save file, made when it has none.
    static Keys Of(Store& store);
};

// 32 letters and digits that nobody can guess.
std::string MakeSecret();

}
