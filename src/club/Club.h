#pragma once

#include "app/popup/MetaPopupUtils.h"
#include "views/Element.h"

// What other features may ask of the clubs.
namespace Korvane {

struct ClubVisit {
    bool fromInvite = false;  // its join button accepts the invitation
    std::string contextID;    // of the analytics events that have led here
};
// Opens the page of a club, from which a player without one can join it.
SceneObject* OpenClub(int64_t clubId, SceneObject* caller = nullptr, const ClubVisit& visit = {});

// Fills a "Club Challenge Page" that stands outside of the club's screen.
void ShowClubChallenge(const Element& page, Ref<Blackboard> challengeResponse);

}
