#pragma once

#include "state/social/ClubFigures.h"
#include "views/Element.h"

namespace Korvane {

// On the club's screen: its "Member" page, and the notice above its news.
void ShowClubFigures(const Element& screen, const ClubFigures& figures, const std::string& information,
                     bool sharesItems);

}
