#pragma once

#include "views/View.h"

namespace Korvane {

class ClubContentsController;

// The tabs of the club's screen. The meta-game has no page, and POPUP_TROPHIES are the trophies as a visitor sees them.
enum class BottomState { NONE = -666, LEAGUE = 0, MEMBER, NEWS_FEED, CHALLENGE, METAGAME, TROPHIES, POPUP_TROPHIES };
ENUM_NAMES(BottomState, NONE, LEAGUE, MEMBER, NEWS_FEED, CHALLENGE, METAGAME, TROPHIES, POPUP_TROPHIES)

// A page of the club's screen. It stands, inactive, among the "Pages" of "Club Contents"; a tab without one is hidden.
class ClubPage : public View {
    OBJECT(ClubPage)

    BottomState state = BottomState::NONE;

    // Each time that it is shown, and when the club has been read anew. The screen waits under a spinner.
    virtual Routine Load(Ref<Blackboard> clubInfoResponse) = 0;
    // Whether its tab is to have a badge.
    virtual bool HasNews() { return false; }

protected:
    ClubContentsController& Screen() const;
};

}
