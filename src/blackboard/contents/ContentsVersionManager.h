#pragma once

#include "core/singleton/ComponentSingleton.h"

namespace RedoDoror {

// Which version of the contents, and of each game, the client has, as numbers: 2023.3.2 is 20230302.
class ContentsVersionManager : public ComponentSingleton<ContentsVersionManager> {
    OBJECT(ContentsVersionManager)

    // 1 when the contents don't say.
    static int GetContentsVersion();
    // Of a game by its title, which is current from now on.
    static int GetGameVersion(std::string_view gameTitle);
    // -1 while there is no current game.
    static int GetCurrentGameVersion();

    // Throws std::runtime_error for a text that doesn't begin with three numbers.
    static int GetNumericVersion(std::string_view versionString);

private:
    OrderedMap<std::string, int> versionCache;
    int currentVersion = -1;  // not read yet
    std::string currentGameTitle;
};

}
