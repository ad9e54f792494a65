/*
 * Lets a graph ask for another playable game: it hands the level and the game to leave out to the
 * query in Games.h, and saveAs receives the id or -1.
 */
#include <fmt/format.h>

#include "graph/tasks/InstantTask.h"
#include "state/games/Games.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

class GetRandomGameID : public InstantTask {
    OBJECT(GetRandomGameID)

    Parameter<int> level, ignoreGameID;
    Parameter<int> tier;  // makes no difference
    Parameter<int> saveAs;

    std::string info() const override { return fmt::format("{0} = Get Random Game ID", saveAs.Text()); }

protected:
    void Perform() override { saveAs = BlackboardQueryUtils::GetRandomGameID(ignoreGameID, level); }
};
DESCRIBE(GetRandomGameID, InstantTask, FIELDS(level, tier, ignoreGameID, saveAs))

}

}
