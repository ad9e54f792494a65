#include <fmt/format.h>

#include "graph/tasks/ActionTask.h"
#include "state/games/Games.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

class GetRandomGameID : public ActionTask {
    OBJECT(GetRandomGameID)

    Parameter<int> level, ignoreGameID;
    Parameter<int> tier;  // makes no difference
    Parameter<int> saveAs;

    std::string info() const override { return fmt::format("{0} = Get Random Game ID", saveAs.Text()); }

protected:
    void OnExecute() override {
        saveAs = BlackboardQueryUtils::GetRandomGameID(ignoreGameID, level);
        EndAction();
    }
};
DESCRIBE(GetRandomGameID, ActionTask, FIELDS(level, tier, ignoreGameID, saveAs))

}

}
