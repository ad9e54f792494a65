#pragma once

#include <string>

#include "graph/Blackboard.h"
#include "state/Lists.h"

namespace Korvane {

// For the analytics: what is pressed, how far all buildings have come, and which past season is looked at.
void SendClickEvent(const std::string& contextId, const std::string& button);
void ReportBuildings(const std::string& contextId);
void ReportExhibition(const std::string& contextId, const BlackboardList& buildingPresets, int seasonId);

}
