#pragma once

#include "analytics/Columns.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "views/metagames/MetaGameScreen.h"

namespace Korvane {

// A popup with missions, each of which pays once it is done. The rows only show; it is the popup that asks.
class MissionPopup : public MetaGameScreen {
    OBJECT(MissionPopup)

    static const GlobalErrorHandler::Refusal ARE_OVER;  // what is asked for after the event

protected:
    // Those that can be claimed first, claimed ones last.
    void ShowMissions(const BlackboardList& missions);
    void ShowEnd(ClientModels::EventInfoType event) const;
    virtual void Claim(int64_t missionId) = 0;
    virtual void ShowReward(const Element& place, Blackboard* reward) const;

    static std::string GetMissionName(Blackboard* mission);

    // Tells that the player is here. What he does is then reported with the same names and ids.
    void ReportEntry(std::string_view newMetaType, const EventRef& event, const Columns& ids);
    void ReportButton(const std::string& button) const;

private:
    void DrawMission(SceneObject& row, Blackboard* mission);
    void GoToShop();

    std::string metaType, metaDbId;
    int eventId = 0;
};

}
