// The page of the club's challenge.

#include "club/challenge/ClubChallengeStageInfoController.h"
#include "club/screen/ClubContentsController.h"
#include "core/text/StringTableUtils.h"
#include "state/challenges/ChallengeResponses.h"
#include "state/games/GameEntry.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "views/Performing.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "views/timers/EventTags.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

// One mission, with the three who have done most of it.
class ClubChallengeMissionCell : public View {
    OBJECT(ClubChallengeMissionCell)

    void UpdateCellData(Blackboard* challenge, Blackboard* mission, const BlackboardList& contributions) {
        InitProperty();
        Write("challengeInfo", challenge);
        Write("missionInfo", mission);
        Perform(*this, "GetClubChallengeMissionInfoBB", {{"missionIconPath", "Icon Area"}});
        ShowVariables(*this);
        Find("Gauge").SetFloat(Read<float>("progress"));

        Destroy(std::exchange(thumbnail, nullptr));
        if (Read<bool>("useSlotThumbnail"))
            thumbnail = MetaIconUtils::MakeSlotThumbnailIconObject(Read<int>("gameID"), {sceneObject, "Icon Area"});
        for (int place = 0; const Element& picture : Find("Button Leaders/Pictures").GetChildren()) {
            Blackboard* const leader = ItemAt(contributions, place++);
            picture.SetActive(leader);
            picture.Get<ProfilePicture>()->Show(leader);
        }
        SetActive("Button Leaders/Text", contributions.empty());
    }

protected:
    void SetUp() override {
        OnClick("Button Leaders", [this] {
            OpenPopup("Popup Club Challenge Leaders Scene", {{"date", Read<int>("challengeInfo/date")},
                                                             {"missionId", Read<std::string>("missionInfo/missionId")},
                                                             {"title", Read<std::string>("titleText")}});
        });
        OnClick("Button Play", [this] {
            SetEnterGameInfo({.gameId = Read<int>("gameID"), .enterType = "EnterGame", .fromType = "club_challenge"});
            EventSender::SendGlobalEvent({"OnEnterGame"});
        });
    }

private:
    Ref<SceneObject> thumbnail;
};
DESCRIBE(ClubChallengeMissionCell, View)

class ClubChallengeMissionCellCreator : public ClubPage {
    OBJECT(ClubChallengeMissionCellCreator)

    Routine Load(Ref<Blackboard>) override {
        RequestInfo();
        co_await Await(this, "RequestClubChallengeList");
        RefreshInfo();
    }

    // While the server is asked.
    void RequestInfo() {
        for (const char* const part : {"Text", "Time", "Missions"}) SetActive(part, false);
        Stages().OnUpdateVariables(-1, -1, 0, {});
    }

    void RefreshInfo() {
        const auto challenge = Read<Ref<Blackboard>>("challengeResponse/clubChallengeInfo", nullptr);
        if (!challenge) return;
        for (const char* const part : {"Text", "Time", "Missions"}) SetActive(part, true);
        const int progress = ShowMissions(challenge), maxStage = GetClubChallengeMaxStage(challenge);
        SetText("Text", GetTitle(challenge, maxStage < 2));
        Stages().OnUpdateVariables(ReadValue<int>(challenge, "stage"), maxStage, progress,
                                   ReadValue<List<int64_t>>(challenge, "stagePreset/coinRewardRatioNumeratorList"));
        MetaContextElementUtils::SetCommonRemainingTimer(*static_cast<ContextElement*>(Find("Time/Remaining Timer")),
                                                         CountdownTo(ReadValue<int64_t>(challenge, "endTimestamp")));
    }

private:
    ClubChallengeStageInfoController& Stages() const {
        return *Find("Stage Info").Get<ClubChallengeStageInfoController>();
    }

    // Returns how many of them are done.
    int ShowMissions(Blackboard* challenge) const {
        const auto missions = ReadValue<BlackboardList>(challenge, "missionList");
        const auto contributions = Read<BlackboardList>("challengeResponse/topContributionList", {});
        const std::vector<Element> cells = Find("Missions").GetChildren();
        int done = 0;
        for (int index = 0; index < std::ssize(cells); ++index) {
            Blackboard* const mission = ItemAt(missions, index);
            cells[index].SetActive(mission);
            if (!mission) continue;
            const auto cell = cells[index].Get<ClubChallengeMissionCell>();
            cell->UpdateCellData(challenge, mission,
                                 ReadValue<BlackboardList>(ItemAt(contributions, index), "contributionList"));
            done += ReadValue<bool>(&cell->Board(), "isComplete");
        }
        return done;
    }

    static std::string GetTitle(Blackboard* challenge, bool hasOneStage) {
        if (ReadValue<bool>(challenge, "done"))
            return GetGlobalText(hasOneStage ? "CLUB_CHALLENGE_COMPLETE_TITLE_ONE" : "CLUB_CHALLENGE_COMPLETE_TITLE");
        const int64_t coins = NumberUtils::GetMultiplierNumeratorValue(
            ReadValue<int64_t>(challenge, "totalReward/credit"), ClubUtils::GetClubRewardMultiplierNumerator());
        const std::string title =
            GetGlobalText(hasOneStage ? "CLUB_CHALLENGE_TITLE_ONE" : "CLUB_CHALLENGE_TITLE", {coins});
        const auto points = ReadValue<int64_t>(challenge, "leaguePoint");
        return points > 0 ? title + " + " + GetGlobalText("COMMA_LP", {points}) : title;
    }
};
DESCRIBE(ClubChallengeMissionCellCreator, ClubPage, OPERATIONS(RequestInfo, RefreshInfo))

}
