// What there is to see of clubs: lists and searches, a club's page, its league, its challenge and its trophies.

#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/social/ClubForms.h"
#include "state/social/ClubTrophies.h"
#include "tasks/server/Clubs.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

// Fetches club data for the screens and stores the answers as named records on the task's board.
// Requests about the player's own club take refusals with AsMember, those about a club given by id
// with AsVisitorOf. Entering the trophy room lays down a record that the trophy list and the
// reward claim then build on, so entering comes first. Paged lists keep their position in the
// graph's own outputs, which are read for the request and moved on by the answer. Here a declined
// request is told even without a board, and only the list of invitations is skipped.
void ShowInvitations(const ClubListResponse& answer, Blackboard* agent) {
    TellDecline(answer);
    if (agent) ClientAPI2Blackboard::SerializeList(agent, "invitedClubList", answer.invitedClubList);
}

// clang-format off
const ServerTask CLUB_PAGE_TASKS[] = {
    {"RequestClubList", "Request Club List", KorvaneClientAPI::ClubListRequest, {},
        {Anew("response"), Output("biContextID", "analyticContextId"), ShowInvitations}},
    {"RequestClubTopList", "Request Club Top List", KorvaneClientAPI::RequestClubTopList, {}, {Anew("clubTopListResponse")}, AsMember()},
    {"RequestClubAllTier", "Request Club All Tiers", KorvaneClientAPI::RequestClubAllTiers, {}, {Anew("clubAllTierResponse")}, AsMember()},
    {"RequestClubChallengeList", "Request Club Challenge List", KorvaneClientAPI::RequestClubChallengeInfo, {},
        {Anew("challengeResponse")}, AsMember()},
};
// clang-format on
const ServerTasks<CLUB_PAGE_TASKS> CLUB_PAGE_CLASSES;

// The caller gets the clubs, and for its report what was asked for.
ACTION(RequestClubSearchFromFilter, "Club Search From Filter", Board callerBB, int clubLevel,
       int playerLevelRestrictionIndex, int searchTypeIndex, bool isAvailable, bool isFriendsInside,
       Out<bool> isSuccess) {
    isSuccess = false;
    // The indexes are positions in the lists of the filter form. They are turned into a level and
    // a search type once, so the request and the report carry the same values.
    const int playerLevel = ItemAt(ClubForms::MIN_PLAYER_LEVELS(), playerLevelRestrictionIndex, 1);
    const ClubJoinSearchType type = ClubForms::GetSearchedJoinType(searchTypeIndex);
    // The filter is captured by value when the task starts. The report therefore tells what was
    // really asked for, even if the player changes the form before the answer comes.
    const auto handOver = [=](const ClubSearchListResponse& answer) {
        // Only the hand-over is skipped without a board; isSuccess is set by a step of its own.
        if (!callerBB) return;
        SetOrCreateValue(callerBB, "biClubLevel", clubLevel);
        SetOrCreateValue(callerBB, "biPlayerLevel", playerLevel);
        SetOrCreateValue(callerBB, "biJoinSearchType", type);
        SetOrCreateValue(callerBB, "biIsAvailable", isAvailable);
        SetOrCreateValue(callerBB, "biIsFriendsInside", isFriendsInside);
        SetOrCreateValue(callerBB, "biContextID", answer.analyticContextId);
        ClientAPI2Blackboard::SerializeChild(callerBB, "response", answer);
    };
    return Serve(self, KorvaneClientAPI::ClubSearchFromFilter,
                 {.minClubLevel = clubLevel,
                  .minPlayerLevel = playerLevel,
                  .clubJoinSearchType = type,
                  .availableForMe = isAvailable,
                  .friendsInside = isFriendsInside},
                 {handOver, Assign(isSuccess, true)});
};

// `emptyStringKey` is what shows in place of an empty list.
ACTION(RequestClubSearchFromName, "Club Search From Name", Text searchName, Out<bool> isSuccess,
       Out<Text> emptyStringKey, Out<Text> biContextID) {
    // Shared by the length check below and by the server's refusal of the name. It counts as
    // success, because the screen then shows the text of emptyStringKey where the clubs would be.
    const auto refuse = [=, agent = self.board] {
        if (const auto response = ReadValue<Board>(agent, "response")) {
            // Dropping the list and making it again leaves an empty list in place, so the hits of
            // an earlier search disappear. Before the first search there is no response and
            // nothing to clear.
            DestroyBlackboardList(response, "clubList");
            GetOrCreateBlackboardList(response, "clubList");
        }
        emptyStringKey = "CLUB_SEARCH_ERROR_TWO_CHARACTERS";
        isSuccess = true;
    };
    // A name that is too short never reaches the server. The comma runs refuse first and then
    // returns the finished task.
    if (!ClubForms::IsLongEnoughForSearch(searchName)) return refuse(), EndNow(true);
    isSuccess = false;
    biContextID = "";
    // The key for an empty search is set after every good answer, also when clubs were found; it
    // shows only if the list is empty.
    return Serve(
        self, KorvaneClientAPI::ClubSearchFromName, {.searchName = searchName},
        {Anew("response"), [=](const ClubSearchListResponse& answer) { biContextID = answer.analyticContextId; },
         Assign(emptyStringKey, "CLUB_EMPTY_SEARCH"), Assign(isSuccess, true)},
        {.known = {{Error::INVALID_NAME_FORMAT_ERROR, refuse}}});
};

ACTION(RequestClubInfo, "Request Club Info {0}", int64_t clubID, int mgEventID, bool mgEnableShare, bool isPopup,
       Out<bool> saveAsIsSuccess) {
    saveAsIsSuccess = false;
    // The event id goes out only if sharing is on: with mgEventID 57 the server gets 57 when
    // mgEnableShare is true, and 0 when it is false.
    return Serve(self, KorvaneClientAPI::ClubInfoRequest,
                 {.clubId = clubID, .isPopup = isPopup, .metaGameEventId = mgEnableShare ? mgEventID : 0},
                 {Anew("clubInfoResponse"), CheckMembership, Assign(saveAsIsSuccess, true)}, AsVisitorOf(clubID));
};

ACTION(RequestClubLeague, "Request Club League", At<Board> updateTierInfoBBValue) {
    const auto updateTier = [=](const ClubLeagueResponse& answer) {
        // The tier board is optional. If it isn't set, only leagueResponse is filled.
        if (const Board tier = updateTierInfoBBValue.Or({})) Serialize(tier, answer.tierInfo);
    };
    return Serve(self, KorvaneClientAPI::RequestClubLeague, {}, {Anew("leagueResponse"), updateTier}, AsMember());
};

ACTION(RequestClubMissionInfo, "Request Club Mission Info", At<int> missionDateValue, At<Text> missionIDValue) {
    // Parameters that aren't set go out as 0 and an empty text instead of stopping the task.
    return Serve(self, KorvaneClientAPI::RequestClubMissionInfo,
                 {.date = missionDateValue.Or(0), .missionId = missionIDValue.Or("")}, {Anew("clubMissionResponse")},
                 AsMember());
};

// Entering, listing and claiming must agree on this record, as each works on what the others left
// there.
constexpr const char* TROPHY_ROOM = TrophyRoom::RECORD;

void FillTrophyRoom(const ClubTrophyEnterResponse& answer, Blackboard* agent) {
    if (const auto room = ReadValue<Board>(agent, TROPHY_ROOM)) TrophyRoom::Fill(room, answer);
}
// The request names no club. The clubID only tells AsVisitorOf which club to forget if the server
// no longer knows it; the list and the claim below use it the same way.
ACTION(RequestClubTrophyEnter, "", int64_t clubID) {
    return Serve(self, KorvaneClientAPI::RequestClubTrophyEnter, {}, {Anew(TROPHY_ROOM), FillTrophyRoom},
                 AsVisitorOf(clubID));
};

ACTION(RequestClubTrophyList, "", int64_t clubID, Out<int> lastWeek) {
    const auto append = [=](const ClubTrophyCommonResponse& answer, Blackboard* agent) {
        // Without a board the position stays put too, so no page is passed over unseen.
        if (!agent) return;
        // Moves lastWeek down to the oldest week received: from 40, a page with the weeks 39, 38
        // and 37 leaves 37, which the next request sends as lastSeenWeek. An empty page leaves it
        // alone. The caller must start it above the weeks to come, since a start of 0 would never
        // move to a positive week.
        for (const auto& trophy : answer.clubTrophyList) lastWeek = std::min(lastWeek.Get(), trophy.week);
        TrophyRoom::Append(ReadValue<Board>(agent, TROPHY_ROOM), answer);
    };
    return Serve(self, KorvaneClientAPI::RequestClubTrophyList, {.lastSeenWeek = lastWeek.Get()},
                 {Into(TROPHY_ROOM), append}, AsVisitorOf(clubID));
};

ACTION(RequestClubTrophyRewardClaim, "Request Club Trophy Reward Claim({1})", int64_t clubID,
       ClubTrophyCategory category) {
    // Takes the whole Answer, because it needs both the board and the message.
    const auto claim = [=](const Answer& answer) {
        TrophyRoom::Claim(ReadValue<Board>(answer.agent, TROPHY_ROOM), category,
                          *answer.message.As<ClubTrophyRewardClaimResponse>());
        // The sound comes after the reward is entered in the record, and is left out if there is
        // no sound manager.
        if (GSManager::Instance()) GSManager::Instance()->GetHandler("UI_Gem_Pouring").Play();
    };
    return Serve(self, KorvaneClientAPI::RequestClubTrophyRewardClaim, {.trophyCategory = category},
                 {Into(TROPHY_ROOM), claim}, AsVisitorOf(clubID));
};

ACTION(RequestClubTrophyHistoryAll, "", int64_t clubID, Out<int> leagueLastSeenWeek, Out<int> challengeLastSeenWeek,
       Out<int64_t> eventLastSeenTimestamp, Out<bool> isClubTrophyHistoryNextExists,
       Text osaKeyName = "osaClubTrophyHistoryList") {
    const auto arrange = [=](const ClubTrophyHistoryAllResponse& answer, Blackboard* agent) {
        if (!agent) return;
        // Leagues, challenges and events are paged separately, so there are three positions. The
        // page starts from the current ones, AddPage works on it, and the results go back to the
        // outputs for the next request.
        TrophyHistory page{leagueLastSeenWeek.Get(), challengeLastSeenWeek.Get(), eventLastSeenTimestamp.Get()};
        page.AddPage(GetOrCreateBlackboard(agent, TrophyHistory::RECORD), osaKeyName, answer);
        isClubTrophyHistoryNextExists = page.nextExists;
        leagueLastSeenWeek = page.leagueWeek;
        challengeLastSeenWeek = page.challengeWeek;
        eventLastSeenTimestamp = page.eventTimestamp;
    };
    return Serve(self, KorvaneClientAPI::RequestClubTrophyHistoryAll,
                 {.clubId = clubID,
                  .leagueTrophyLastSeenWeek = leagueLastSeenWeek.Get(),
                  .challengeCupLastSeenWeek = challengeLastSeenWeek.Get(),
                  .vuzerOzuzeviTrophyLastSeenTimestamp = eventLastSeenTimestamp.Get()},
                 {arrange}, AsVisitorOf(clubID));
};

}

}
