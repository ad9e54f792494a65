/*
 * Graph action that draws a random game through BlackboardQueryUtils, stores its id in saveAs and
 * ends within the same call; -1 is stored when no game fits.
 */
#include <fmt/format.h>

#include "graph/runtime/tasks/ActionTask.h"
#include "state/GameQueries.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

class GetRandomGameID : public ActionTask {
    OBJECT(GetRandomGameID)

    Parameter<int> level, tier, ignoreGameID;
    Parameter<int> saveAs;

    std::string info() const override { return fmt::format("{0} = Get Random Game ID", saveAs.Text()); }

protected:
    void OnExecute() override {
        saveAs = BlackboardQueryUtils::GetRandomGameID(ignoreGameID, level, tier);
        EndAction();
    }
};
DESCRIBE(GetRandomGameID, ActionTask, FIELDS(level, tier, ignoreGameID, saveAs))

}

}
