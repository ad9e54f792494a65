// What there is to see of clubs: lists and searches, a club's page, its league, its challenge and its trophies.

#include "core/files/PlayerPrefsUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/rules/ClubUtils.h"
#include "state/social/ClubForms.h"
#include "tasks/server/Clubs.h"
#include "wire/messages/Club.h"
#include "wire/messages/Session.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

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
    const int playerLevel = ItemAt(ClubForms::MIN_PLAYER_LEVELS(), playerLevelRestrictionIndex, 1);
    const ClubJoinSearchType type = ClubForms::GetSearchedJoinType(searchTypeIndex);
    const auto handOver = [=](const ClubSearchListResponse& answer) {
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
    const auto refuse = [=, agent = self.board] {
        if (const auto response = ReadValue<Board>(agent, "response")) {
            DestroyBlackboardList(response, "clubList");
            GetOrCreateBlackboardList(response, "clubList");
        }
        emptyStringKey = "CLUB_SEARCH_ERROR_TWO_CHARACTERS";
        isSuccess = true;
    };
    if (!ClubForms::IsLongEnoughForSearch(searchName)) return refuse(), EndNow(true);
    isSuccess = false;
    biContextID = "";
    return Serve(
        self, KorvaneClientAPI::ClubSearchFromName, {.searchName = searchName},
        {Anew("response"), [=](const ClubSearchListResponse& answer) { biContextID = answer.analyticContextId; },
         Assign(emptyStringKey, "CLUB_EMPTY_SEARCH"), Assign(isSuccess, true)},
        {.known = {{Error::INVALID_NAME_FORMAT_ERROR, refuse}}});
};

ACTION(RequestClubInfo, "Request Club Info {0}", int64_t clubID, int mgEventID, bool mgEnableShare, bool isPopup,
       Out<bool> saveAsIsSuccess) {
    saveAsIsSuccess = false;
    return Serve(self, KorvaneClientAPI::ClubInfoRequest,
                 {.clubId = clubID, .isPopup = isPopup, .metaGameEventId = mgEnableShare ? mgEventID : 0},
                 {Anew("clubInfoResponse"), CheckMembership, Assign(saveAsIsSuccess, true)}, AsVisitorOf(clubID));
};

ACTION(RequestClubLeague, "Request Club League", At<Board> updateTierInfoBBValue) {
    const auto updateTier = [=](const ClubLeagueResponse& answer) {
        if (const Board tier = updateTierInfoBBValue.Or({})) Serialize(tier, answer.tierInfo);
    };
    return Serve(self, KorvaneClientAPI::RequestClubLeague, {}, {Anew("leagueResponse"), updateTier}, AsMember());
};

ACTION(RequestClubMissionInfo, "Request Club Mission Info", At<int> missionDateValue, At<Text> missionIDValue) {
    return Serve(self, KorvaneClientAPI::RequestClubMissionInfo,
                 {.date = missionDateValue.Or(0), .missionId = missionIDValue.Or("")}, {Anew("clubMissionResponse")},
                 AsMember());
};

// The trophy room. Its list grows page by page; the last season's trophy has the rewards that can be claimed.
constexpr const char *TROPHY_ROOM = "clubTrophyEnterResponse", *TROPHY_LIST = "osaClubTrophyList",
                     *LAST_SEASON = "lastSeasonClubTrophyInfo";

void FillTrophyRoom(const ClubTrophyEnterResponse& answer, Blackboard* agent) {
    const auto room = ReadValue<Board>(agent, TROPHY_ROOM);
    if (!room) return;
    ClientAPI2Blackboard::SerializeList(room, TROPHY_LIST, answer.clubTrophyList);
    const auto trophies = ReadValue<BlackboardList>(room, TROPHY_LIST);
    const auto weekOf = [](Blackboard* trophy) { return ReadValue<int>(trophy, "week"); };
    const auto last = std::ranges::max_element(trophies, {}, weekOf);
    if (last != trophies.end() && weekOf(*last) > 0) SetOrCreateValue(room, LAST_SEASON, *last);
}
ACTION(RequestClubTrophyEnter, "", int64_t clubID) {
    return Serve(self, KorvaneClientAPI::RequestClubTrophyEnter, {}, {Anew(TROPHY_ROOM), FillTrophyRoom},
                 AsVisitorOf(clubID));
};

ACTION(RequestClubTrophyList, "", int64_t clubID, Out<int> lastWeek) {
    const auto append = [=](const ClubTrophyCommonResponse& answer, Blackboard* agent) {
        if (!agent) return;
        for (const auto& trophy : answer.clubTrophyList) {
            lastWeek = std::min(lastWeek.Get(), trophy.week);
            ClientAPI2Blackboard::SerializeToListEnd(ReadValue<Board>(agent, TROPHY_ROOM), TROPHY_LIST, trophy);
        }
    };
    return Serve(self, KorvaneClientAPI::RequestClubTrophyList, {.lastSeenWeek = lastWeek.Get()},
                 {Into(TROPHY_ROOM), append}, AsVisitorOf(clubID));
};

ACTION(RequestClubTrophyRewardClaim, "Request Club Trophy Reward Claim({1})", int64_t clubID,
       ClubTrophyCategory category) {
    const auto claim = [=](const Answer& answer) {
        const auto trophy = ReadValue<Board>(ReadValue<Board>(answer.agent, TROPHY_ROOM), LAST_SEASON);
        if (category == ClubTrophyCategory::LEAGUE)
            SetOrCreateValue(ReadValue<Board>(trophy, "leagueReward"), "isClaimed", true);
        if (category == ClubTrophyCategory::CHALLENGE)
            SetOrCreateValue(ReadValue<Board>(trophy, "challengeReward"), "isClaimed", true);
        if (answer.message.As<ClubTrophyRewardClaimResponse>()->userSyncInfo) {
            SyncUser(answer);
            ApplyUser();
        }
        if (GSManager::Instance()) GSManager::Instance()->GetHandler("UI_Gem_Pouring").Play();
    };
    return Serve(self, KorvaneClientAPI::RequestClubTrophyRewardClaim, {.trophyCategory = category},
                 {Into(TROPHY_ROOM), claim}, AsVisitorOf(clubID));
};

// The history has a row for each two trophies of every kind. A new page fills the free places first.
constexpr const char* TROPHY_KINDS[] = {"leagueTrophyList", "challengeCupList", "vuzerOzuzeviTrophyList"};

Blackboard* GetRowWithRoom(Blackboard* history, const Text& rowsKey, const char* kind) {
    for (Blackboard* const row : GetOrCreateBlackboardList(history, rowsKey))
        if (std::ssize(ReadValue<BlackboardList>(row, kind)) < ClubUtils::CLUB_TROPHY_HISTORY_LINE_MAX) return row;
    Blackboard* const row = CreateBlackboard("historyAllInfo");
    for (const char* const list : TROPHY_KINDS) GetOrCreateBlackboardList(row, list);
    AddToBlackboardList(history, rowsKey, row);
    return row;
}

// `oldest` is from where the next page goes back; 0 before the first.
template <class T>
void AddToHistory(Blackboard* history, const Text& rowsKey, const char* kind, const char* timeKey, Out<T> oldest) {
    GetRowWithRoom(history, rowsKey, kind);
    for (Blackboard* const trophy : ReadValue<BlackboardList>(history, kind)) {
        Blackboard* const copy = CreateBlackboard("ClubTrophyInfo");
        CopyBlackboard(trophy, copy);
        AddToBlackboardList(GetRowWithRoom(history, rowsKey, kind), kind, copy);
        const T time = ReadValue<T>(copy, timeKey);
        oldest = oldest.Get() == 0 ? time : std::min(oldest.Get(), time);
    }
}

ACTION(RequestClubTrophyHistoryAll, "", int64_t clubID, Out<int> leagueLastSeenWeek, Out<int> challengeLastSeenWeek,
       Out<int64_t> eventLastSeenTimestamp, Out<bool> isClubTrophyHistoryNextExists,
       Text osaKeyName = "osaClubTrophyHistoryList") {
    const auto arrange = [=](const ClubTrophyHistoryAllResponse& answer, Blackboard* agent) {
        if (!agent) return;
        Blackboard* const history = GetOrCreateBlackboard(agent, "clubTrophyHistoryAllResponse");
        for (const char* const kind : TROPHY_KINDS) DestroyBlackboardList(history, kind);  // of the page before
        Serialize(history, answer);
        isClubTrophyHistoryNextExists = answer.nextExists;
        AddToHistory(history, osaKeyName, TROPHY_KINDS[0], "week", leagueLastSeenWeek);
        AddToHistory(history, osaKeyName, TROPHY_KINDS[1], "week", challengeLastSeenWeek);
        AddToHistory(history, osaKeyName, TROPHY_KINDS[2], "receiveTimestamp", eventLastSeenTimestamp);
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
