#pragma once

#include "analytics/Columns.h"
#include "app/ads/AdsUtils.h"
#include "state/Lists.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameScreen.h"

namespace Korvane {

// A popup with missions, each of which pays once it is done. The rows only show; it is the popup that asks.
class MissionPopup : public MetaGameScreen {
    OBJECT(MissionPopup)

    static const GlobalErrorHandler::Refusal ARE_OVER;  // what is asked for after the event: see EndIfOver
    // In place of a title's text, once it has come.
    static void ShowTitlePicture(const Element& title, const std::string& url);

protected:
    void SetUp() override;
    // Those that can be claimed first, claimed ones last.
    void ShowMissions(const BlackboardList& missions);
    void ShowEnd(ClientModels::EventInfoType event) const;
    void OnEventOver() override;
    void EndIfOver(const KorvaneHTTPError& error);
    virtual void Claim(int64_t missionId) = 0;
    Vector3 claimedAt;  // the button by which he did
    virtual void ShowReward(const Element& place, Blackboard* reward);
    // All that there is to say of it.
    static void Describe(const Element& image, const Element& text, Blackboard* reward);

    static std::string GetMissionName(Blackboard* mission);

    // Tells that the player is here. What he does is then reported with the same names and ids.
    void ReportEntry(MetaGameReport here);
    void ReportButton(const std::string& button) const;
    void Report(const std::string& event, Columns columns) const;

    MetaGameReport report;
    AdsUtils::Offer video;  // for missions that count them

private:
    void DrawMission(SceneObject& row, Blackboard* mission);
    Routine Explain(Element place, Ref<Blackboard> reward);
    void GoToShop();
    Routine WatchVideo();

    BlackboardList shown;
    SoleRoutine explaining;
};

}
