/*
 * Turns the server's trophy answers into blackboard records for the trophy room and the history.
 * In the room, Fill chooses which week is the last season and Claim later marks that one, so Claim
 * relies on Fill having found it. In the history, AddPage spreads each page's trophies over rows
 * that stay, and keeps the oldest time of each kind for asking the next page.
 */
#include "state/social/ClubTrophies.h"

#include "copiers/ClientAPI2Blackboard.h"
#include "state/UserSync.h"
#include "state/rules/ClubUtils.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;
using namespace ClientModels;

namespace {

constexpr const char* LAST_SEASON = "lastSeasonClubTrophyInfo";

// The history has a row for each two trophies of every kind. A new page fills the free places first.
constexpr const char* TROPHY_KINDS[] = {"leagueTrophyList", "challengeCupList", "vuzerOzuzeviTrophyList"};

// The search starts at the first row for each kind, so a kind with few trophies fills the top rows
// beside a kind with many. With two to a row, five league trophies and one cup make three rows,
// and the cup is in the first.
Blackboard* GetRowWithRoom(Blackboard* history, const std::string& rowsKey, const char* kind) {
    for (Blackboard* const row : GetOrCreateBlackboardList(history, rowsKey))
        if (std::ssize(ReadValue<BlackboardList>(row, kind)) < ClubUtils::CLUB_TROPHY_HISTORY_LINE_MAX) return row;
    Blackboard* const row = CreateBlackboard("historyAllInfo");
    // A row has a list for each kind from the start, even if no trophy of that kind ever gets
    // there.
    for (const char* const list : TROPHY_KINDS) GetOrCreateBlackboardList(row, list);
    AddToBlackboardList(history, rowsKey, row);
    return row;
}

template <class T>
void AddToHistory(Blackboard* history, const std::string& rowsKey, const char* kind, const char* timeKey, T& oldest) {
    // Without trophies of this kind the loop does nothing, but the history still gets its first
    // row.
    GetRowWithRoom(history, rowsKey, kind);
    for (Blackboard* const trophy : ReadValue<BlackboardList>(history, kind)) {
        Blackboard* const copy = CreateBlackboard("ClubTrophyInfo");
        // The rows need copies of their own, as AddPage destroys the page's lists when the next
        // page comes.
        CopyBlackboard(trophy, copy);
        AddToBlackboardList(GetRowWithRoom(history, rowsKey, kind), kind, copy);
        const T time = ReadValue<T>(copy, timeKey);
        // 0 means that nothing has been seen yet. It must not take part in the minimum, or it
        // would stay 0.
        oldest = oldest == 0 ? time : std::min(oldest, time);
    }
}

}

void TrophyRoom::Fill(Blackboard* room, const ClubTrophyEnterResponse& answer) {
    ClientAPI2Blackboard::SerializeList(room, WEEKS, answer.clubTrophyList);
    const auto trophies = ReadValue<BlackboardList>(room, WEEKS);
    const auto weekOf = [](Blackboard* trophy) { return ReadValue<int>(trophy, "week"); };
    const auto last = std::ranges::max_element(trophies, {}, weekOf);
    // An empty list gives end, which must be ruled out before the week is read.
    if (last != trophies.end() && weekOf(*last) > 0) SetOrCreateValue(room, LAST_SEASON, *last);
}

void TrophyRoom::Append(Blackboard* room, const ClubTrophyCommonResponse& answer) {
    for (const auto& trophy : answer.clubTrophyList) ClientAPI2Blackboard::SerializeToListEnd(room, WEEKS, trophy);
}

void TrophyRoom::Claim(Blackboard* room, ClubTrophyCategory category, const ClubTrophyRewardClaimResponse& answer) {
    const auto trophy = ReadValue<Ref<Blackboard>>(room, LAST_SEASON);
    if (category == ClubTrophyCategory::LEAGUE)
        SetOrCreateValue(ReadValue<Ref<Blackboard>>(trophy, "leagueReward"), "isClaimed", true);
    if (category == ClubTrophyCategory::CHALLENGE)
        SetOrCreateValue(ReadValue<Ref<Blackboard>>(trophy, "challengeReward"), "isClaimed", true);
    if (answer.userSyncInfo) TakeUserSync(answer);
}

void TrophyHistory::AddPage(Blackboard* history, const std::string& rowsKey,
                            const ClubTrophyHistoryAllResponse& answer) {
    // Must come before Serialize, which brings this page's lists under the same keys.
    for (const char* const kind : TROPHY_KINDS) DestroyBlackboardList(history, kind);  // of the page before
    ClientAPI2Blackboard::Serialize(history, answer);
    nextExists = answer.nextExists;
    AddToHistory(history, rowsKey, TROPHY_KINDS[0], "week", leagueWeek);
    AddToHistory(history, rowsKey, TROPHY_KINDS[1], "week", challengeWeek);
    AddToHistory(history, rowsKey, TROPHY_KINDS[2], "receiveTimestamp", eventTimestamp);
}

}
