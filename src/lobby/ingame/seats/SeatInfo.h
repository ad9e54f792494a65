#pragma once

#include "views/Element.h"

namespace Korvane {

// What a seat tells of its player besides his name: how he stands to the player, the league tier of another club, and
// the flag of his country.
class SeatInfo {
public:
    // The badges are those of a Facebook friend, a friend, a member of the club, and of another one.
    void Show(const Element& seat, Blackboard& profile, SceneObject& badgeArea,
              const std::vector<SceneObject*>& badges);

private:
    void ShowClubTier(const Element& seat, int leagueTier);

    Ref<SceneObject> flag, clubTier;
    int tier = -1;
};

}
