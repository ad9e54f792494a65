#pragma once

#include "core/singleton/ComponentSingleton.h"
#include "graph/EventData.h"
#include "graph/Variable.h"

namespace Korvane {

// Tells who listens when the player's club changes. Each event has the id of the club; 0 is none.
class ClubManager : public ComponentSingleton<ClubManager> {
    OBJECT(ClubManager)

    Callbacks<int64_t> OnClubJoined, OnClubLeaved;
    Callbacks<int64_t> OnClubCreated;           // after OnClubJoined
    Callbacks<int64_t, int64_t> OnClubChanged;  // from one to the other, before OnClubJoined
    int64_t curClubId = 0;

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnSystemEvent(const EventData& event);
    void OnMetaUIEvent(const EventData& event);
    void Follow(Variable& variable);
};

}
