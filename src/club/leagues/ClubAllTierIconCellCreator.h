#pragma once

#include "views/View.h"

namespace Korvane {

// The ladder of the league: an icon for each tier, from the first that is open on.
class ClubAllTierIconCellCreator : public View {
    OBJECT(ClubAllTierIconCellCreator)

    Ref<SceneObject> cellTemplate;

    void InitList();
    // From the agent's "clubAllTierResponse", and the club's own "clubTierInfo".
    void RefreshInfo(Ref<Blackboard> agent);

private:
    std::vector<Ref<SceneObject>> tierObjects;
};

}
