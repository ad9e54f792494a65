// Who has done how much of a mission.

#include "club/ClubRowList.h"
#include "state/PlayerRecord.h"
#include "views/Performing.h"
#include "views/PopupView.h"

namespace Korvane {

class ClubChallengeLeaderCell : public ClubRow {
    OBJECT(ClubChallengeLeaderCell)

    void UpdateCellData() override {
        const bool isMe = Read<std::string>("contributionInfo/userId") == BlackboardQueryUtils::GetMyUserId();
        Perform(*this, "GetClubLeaderCellInfoBB", {{"valueA", "contributionInfo"}, {"isMe", isMe}});
        ShowVariables(*this);
        ShowPicture("contributionInfo");
    }
};
DESCRIBE(ClubChallengeLeaderCell, ClubRow)

// "OnRefreshList" names the object whose blackboard has the "clubMissionResponse".
class DynamicScrollClubChallengeLeaderCellCreator : public ClubRowList {
    OBJECT(DynamicScrollClubChallengeLeaderCellCreator)

    void RefreshList(Ref<SceneObject> agent) {
        if (!agent || !Blackboard::Of(*agent)) return;
        caller = agent;
        Fill(GetSource("clubMissionResponse/missionContributionList"));
    }

protected:
    void SetUp() override {
        OnMetaEvent("OnRefreshList", [this](const EventData& event) {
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
    OBJECT(PopupClubChallengeLeadersController)

protected:
    void SetUp() override {
        SetText("Text Mission", Read<std::string>("title"));
        OnMetaEvent("OnRemovedClub", &PopupClubChallengeLeadersController::Close);
        Load();
    }

private:
    Routine Load() {
        co_await Request(this, "RequestClubMissionInfo",
                         {{"missionDateValue", "date"}, {"missionIDValue", "missionId"}});
        Find("List").Get<DynamicScrollClubChallengeLeaderCellCreator>()->RefreshList(sceneObject);
    }
};
DESCRIBE(PopupClubChallengeLeadersController, PopupView)

}
