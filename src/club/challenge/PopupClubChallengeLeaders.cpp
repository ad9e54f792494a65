// Who has done how much of a mission.

#include "app/requests/ChallengeRequests.h"
#include "club/ClubRowList.h"
#include "state/social/Club.h"
#include "state/social/ClubRows.h"
#include "views/PopupView.h"

namespace Korvane {

class ClubChallengeLeaderCell : public ClubRow {
    // Its row's blackboard holds the record under "contributionInfo", put there by InitSlotItem
    // below. The two names must stay the same.
    OBJECT(ClubChallengeLeaderCell)

    void UpdateCellData() override {
        const auto contribution = GetRecord("contributionInfo");
        // The position in the list goes in along with the record, as the rank text is made there
        // too.
        const ClubHelperInfo info = ClubHelperInfo::Of(contribution, Read<int>("cellIndex"));
        SetText("Text Rank", info.rank);
        SetText("Text Name", info.name);
        SetText("Text Score", info.score);
        ShowBackground(BlackboardQueryUtils::IsAboutMe(contribution));
        ShowPicture("contributionInfo");
    }
};
DESCRIBE(ClubChallengeLeaderCell, ClubRow)

// "OnRefreshList" names the object whose blackboard has the "clubMissionResponse".
class DynamicScrollClubChallengeLeaderCellCreator : public ClubRowList {
    // The list is filled in two ways, by the event and by a direct call from the popup, and both
    // end in RefreshList.
    OBJECT(DynamicScrollClubChallengeLeaderCellCreator)

    void RefreshList(Ref<SceneObject> agent) {
        // An object without a blackboard can't hold a response, so the list stays as it was.
        if (!agent || !Blackboard::Of(*agent)) return;
        // The path given to GetSource names no object, so the caller has to be set before it.
        caller = agent;
        Fill(GetSource("clubMissionResponse/missionContributionList"));
    }

protected:
    void SetUp() override {
        OnMetaEvent("OnRefreshList", [this](const EventData& event) {
            // An event that carries something other than an object is ignored.
            if (const auto* const agent = event.value.As<Ref<SceneObject>>()) RefreshList(*agent);
        });
    }
    void InitSlotItem(Blackboard* record, Blackboard* row) const override {
        BlackboardUtils::SetOrCreateValue(row, "contributionInfo", record);
    }
};
DESCRIBE(DynamicScrollClubChallengeLeaderCellCreator, ClubRowList, OPERATIONS(RefreshList))

// For the "missionId" of the challenge of that "date".
class PopupClubChallengeLeadersController : public PopupView {
    // The mission cell that opens the popup passes "title", "date" and "missionId"; they are read
    // here from the popup's own data.
    OBJECT(PopupClubChallengeLeadersController)

protected:
    void SetUp() override {
        SetText("Text Mission", Read<std::string>("title"));
        OnMetaEvent("OnRemovedClub", &PopupClubChallengeLeadersController::Close);
        Load();
    }

private:
    Routine Load() {
        // Lives as long as the coroutine, so it covers both the request and the filling of the
        // list.
        const MetaPopupUtils::LoadingCover cover;
        co_await ChallengeUtils::RequestClubMissionInfoCoroutine(&Board(), Read<int>("date"),
                                                                 Read<std::string>("missionId"));
        // The request was given this popup's board, so the popup names itself as the object to
        // read from. This has to wait for the request to end.
        Find("List").Get<DynamicScrollClubChallengeLeaderCellCreator>()->RefreshList(sceneObject);
    }
};
DESCRIBE(PopupClubChallengeLeadersController, PopupView)

}
