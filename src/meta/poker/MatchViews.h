#pragma once

#include "engine/time/Routine.h"
#include "state/metagames/PokerMasters.h"
#include "views/Element.h"

namespace Korvane::VuzerOzuzevi {

// Both clubs with their symbols and names. The one that leads has a crown.
void ShowClubs(const Element& header, const Match& match);
void ShowLeader(const Element& header, int64_t mine, int64_t theirs);
// The same with their set points.
void ShowMatch(const Element& header, const Match& match);
// What both have at one of the tables.
void ShowPoints(const Element& cell, const Match& match, int table);

// The rules, page by page.
Task<Ref<SceneObject>> OpenRules(Ref<SceneObject> caller);

}
