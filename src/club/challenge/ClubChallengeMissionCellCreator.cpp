// The page of the club's challenge.

#include "app/requests/AskAsMember.h"
#include "app/requests/GameEntry.h"
#include "club/Club.h"
#include "club/challenge/ClubChallengeStageInfoController.h"
#include "club/screen/ClubContentsController.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/challenges/ChallengeResponses.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/social/ClubRows.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "views/timers/EventTags.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

// One mission, with the three who have done most of it.
class ClubChallengeMissionCell : public View {
    // The page hands over the challenge, the mission and its contributions together.
    // UpdateCellData draws them and keeps what the two buttons need later, so a cell must be
    // updated before its clicks or IsComplete mean anything.
    OBJECT(ClubChallengeMissionCell)

    void UpdateCellData(Blackboard* challenge, Blackboard* mission, const BlackboardList& contributions) {
        InitProperty();
        date = ReadValue<int>(challenge, "date");
        missionId = ReadValue<std::string>(mission, "missionId");
        info = ClubMissionInfo::Of(challenge, mission);
        SetText("Text Title", info.title);
        SetText("Text Reward", info.reward);
        SetText("Gauge/Text", info.progressText);
        Find("Gauge").SetFloat(info.progress);
        SetActive("Complete", info.isComplete);
        // Two conditions have to hold: the mission itself can be played, and its game is open to
        // the player.
        SetActive("Button Play", info.canPlay && IsGameOpen(info.gameId));

        const MetaIconUtils::Place place{sceneObject, "Icon Area"};
        // A refresh fills the same cell again, so the icon of the last update goes first.
        // Otherwise the new one would be added beside it in the icon area.
        Destroy(icon);
        icon = MetaIconUtils::MakeClubChallengeMissionIconObject(mission, info.gameId, place);
        // A mission without an icon of its own gets the thumbnail of its game.
        if (!icon) icon = MetaIconUtils::MakeSlotThumbnailIconObject(info.gameId, place);
        // The pictures set the count, not the list. With two contributions and three pictures, the
        // third finds no leader and is switched off.
        for (int rank = 0; const Element& picture : Find("Button Leaders/Pictures").GetChildren()) {
            Blackboard* const leader = ItemAt(contributions, rank++);
            picture.SetActive(leader);
            picture.Get<ProfilePicture>()->Show(leader);
        }
        SetActive("Button Leaders/Text", contributions.empty());
    }
    // Reflects the last UpdateCellData; the page reads it right after that call to count the
    // finished missions.
    bool IsComplete() const { return info.isComplete; }

protected:
    void SetUp() override {
        // Registered once, yet right after each update, because the handlers read the fields when
        // the click comes and not when they are set up.
        OnClick("Button Leaders", [this] {
            OpenPopup("Popup Club Challenge Leaders Scene",
                      {{"date", date}, {"missionId", missionId}, {"title", info.title}});
        });
        OnClick("Button Play", [this] {
            // The popup around the cell closes only if the game was really entered; otherwise the
            // player stays on the page.
            if (GoIntoGame({.gameId = info.gameId, .enterType = "EnterGame", .fromType = "club_challenge"}))
                Ref(sceneObject->GetAbove<PopupView>())->Close();
        });
    }

private:
    int date = 0;
    std::string missionId;
    ClubMissionInfo info;
    // Kept so that the next update can destroy it.
    Ref<SceneObject> icon;
};
DESCRIBE(ClubChallengeMissionCell, View)

class ClubChallengeMissionCellCreator : public ClubPage {
    // Data passes through the page's blackboard: Load or ShowClubChallenge puts the answer under
    // "challengeResponse", and RefreshInfo draws whatever is there. RequestInfo blanks the page in
    // the meantime.
    OBJECT(ClubChallengeMissionCellCreator)

    Routine Load(Ref<Blackboard>) override {
        RequestInfo();
        // No loading sign is asked for; the page has already hidden its parts by now.
        const auto answer =
            co_await AskAsMember(KorvaneClientAPI::RequestClubChallengeInfo, {}, {.showsLoading = false});
        if (answer) ClientAPI2Blackboard::ReplaceChild(&Board(), "challengeResponse", *answer);
        // Runs after a failed request too. If an earlier response is still on the board that one
        // is drawn, and if there is none the page stays blank.
        RefreshInfo();
    }

    // While the server is asked.
    void RequestInfo() {
        for (const char* const part : {"Text", "Time", "Missions"}) SetActive(part, false);
        // A stage of -1 switches off all the gauges, so the other arguments don't matter here.
        Stages().OnUpdateVariables(-1, -1, 0, {});
    }

    void RefreshInfo() {
        const auto challenge = Read<Ref<Blackboard>>("challengeResponse/clubChallengeInfo", nullptr);
        // Leaves the parts as they are, which after RequestInfo means hidden.
        if (!challenge) return;
        for (const char* const part : {"Text", "Time", "Missions"}) SetActive(part, true);
        // Filling the cells also yields the number of finished missions, which the gauge of the
        // current stage needs below.
        const int progress = ShowMissions(challenge), maxStage = GetClubChallengeMaxStage(challenge);
        // A maxStage of 0 or 1 both count as a single stage, in line with the gauges, which show
        // at least one.
        SetText("Text", GetTitle(challenge, maxStage < 2));
        Stages().OnUpdateVariables(ReadValue<int>(challenge, "stage"), maxStage, progress,
                                   ReadValue<List<int64_t>>(challenge, "stagePreset/coinRewardRatioNumeratorList"));
        MetaContextElementUtils::SetCommonRemainingTimer(Find("Time/Remaining Timer"),
                                                         CountdownTo(ReadValue<int64_t>(challenge, "endTimestamp")));
    }

private:
    ClubChallengeStageInfoController& Stages() const {
        return *Find("Stage Info").Get<ClubChallengeStageInfoController>();
    }

    // Returns how many of them are done.
    int ShowMissions(Blackboard* challenge) const {
        // Missions, contributions and cells are matched by their index, so the two lists must come
        // in the same order.
        const auto missions = ReadValue<BlackboardList>(challenge, "missionList");
        const auto contributions = Read<BlackboardList>("challengeResponse/topContributionList", {});
        const std::vector<Element> cells = Find("Missions").GetChildren();
        int done = 0;
        // Goes by the cells in the scene: spare cells are switched off, while missions beyond the
        // last cell are neither shown nor counted.
        for (int index = 0; index < std::ssize(cells); ++index) {
            Blackboard* const mission = ItemAt(missions, index);
            cells[index].SetActive(mission);
            if (!mission) continue;
            const auto cell = cells[index].Get<ClubChallengeMissionCell>();
            cell->UpdateCellData(challenge, mission,
                                 ReadValue<BlackboardList>(ItemAt(contributions, index), "contributionList"));
            // Adds 1 for a finished mission and 0 for another.
            done += cell->IsComplete();
        }
        return done;
    }

    // A finished challenge gets a plain title without the reward. Otherwise the title names the
    // coins, followed by the league points if there are some.
    static std::string GetTitle(Blackboard* challenge, bool hasOneStage) {
        if (ReadValue<bool>(challenge, "done"))
            return GetGlobalText(hasOneStage ? "CLUB_CHALLENGE_COMPLETE_TITLE_ONE" : "CLUB_CHALLENGE_COMPLETE_TITLE");
        // The credit of the response is the base amount; the club's reward multiplier is applied
        // here, before it is shown.
        const int64_t coins = NumberUtils::GetMultiplierNumeratorValue(
            ReadValue<int64_t>(challenge, "totalReward/credit"), ClubUtils::GetClubRewardMultiplierNumerator());
        const std::string title =
            GetGlobalText(hasOneStage ? "CLUB_CHALLENGE_TITLE_ONE" : "CLUB_CHALLENGE_TITLE", {coins});
        const auto points = ReadValue<int64_t>(challenge, "leaguePoint");
        // With 0 points the title stands alone; with 50 it is followed by " + " and the text for
        // 50 points.
        return points > 0 ? title + " + " + GetGlobalText("COMMA_LP", {points}) : title;
    }
};
DESCRIBE(ClubChallengeMissionCellCreator, ClubPage, OPERATIONS(RequestInfo, RefreshInfo))

void ShowClubChallenge(const Element& page, Ref<Blackboard> challengeResponse) {
    // Shows a response the caller already has, without asking the server. The response has to be
    // on the board before RefreshInfo, which reads it from there.
    const auto view = page.Get<ClubChallengeMissionCellCreator>();
    view->InitProperty();
    BlackboardUtils::SetOrCreateValue(&view->Board(), "challengeResponse", challengeResponse);
    view->RefreshInfo();
}

}
