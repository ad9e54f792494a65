/*
 * Keeps the club contest under "/vuzerOzuzeviInfo" and works out match days, stakes, table shares
 * and chip heights. The Take functions bring the server's answers in, the main info before the
 * match, because the match hangs beneath it and is dropped while there is none. The schedule and
 * ticket functions read the blackboard anew at each call, so they follow the answer taken last.
 * Changes that buttons or ticket counters show are sent over the meta channel after the state is
 * written.
 */
#include "state/metagames/PokerMasters.h"

#include <fmt/format.h>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "events/EventSender.h"
#include "state/Lists.h"
#include "state/Recency.h"
#include "state/UserSync.h"
#include "state/games/Bets.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane::VuzerOzuzevi {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using BlackboardUtils::SetOrCreateValue;

namespace {

// Tables count from 0 in the code and from 1 in the keys, so table 0 is "casino_1".
std::string GetTableKey(int table) { return fmt::format("casino_{}", table + 1); }

int64_t ReadMoment(int day, const char* key) {
    return ReadValue<int64_t>(ItemAt(StateValue<BlackboardList>{"/vuzerOzuzeviInfo/schedule"}(), day), key);
}

void TellButtons() { EventSender::SendGlobalMetaEvent({"OnRefreshMetaGame", 0, Utils::EventID()}); }

// The first info is taken as it is; later ones must pass the Recency check, or the state stays
// untouched.
void Take(const Nested<VuzerOzuzeviInfo>& info) {
    if (!info || (Utils::MainInfo() && !Recency::IsNews(Utils::MainInfo()))) return;
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "vuzerOzuzeviInfo", info);
    const int64_t end = Utils::GetEventEndTimestamp();
    // Needs the schedule written just above. An end of 0 means that no end is known and doesn't
    // count as ended. The flag is a snapshot: it doesn't turn by itself when the time comes, which
    // is what SetEventStateEnded is for.
    SetOrCreateValue(Utils::MainInfo(), "isEnded", end > 0 && end <= TimeUtils::GetTimeStamp());
}

void Take(const Nested<VuzerOzuzeviSetInfo>& setInfo) {
    if (setInfo && Utils::MainInfo()) ClientAPI2Blackboard::ReplaceChild(Utils::MainInfo(), "setInfo", *setInfo);
}

// Climbs the ladder of stakes to the highest step within the limit: 25 gives 1, 2, 4, 10, 20 and
// stops before 40. The result is at least 1, even for a limit of 0. The test for growth ends the
// loop when GetNextBetMulti returns its own input near the top of the range.
int64_t ClimbTo(int64_t most) {
    int64_t stake = 1;
    for (int64_t next = 2; next > stake && next <= most; next = Utils::GetNextBetMulti(stake, false)) stake = next;
    return stake;
}

}

Match Match::Of(Blackboard* setInfo) {
    Match match{.day = ReadValue<int>(setInfo, "myClub/day")};
    // The prefix picks the side: "myClub" leads to "myClubInfo/name", "myClubSetPoint" and
    // "myClub/casino_1".
    const auto read = [&](std::string club) {
        Side side{.name = ReadValue<std::string>(setInfo, club + "Info/name"),
                  .symbol = ReadValue<std::string>(setInfo, club + "Info/symbol"),
                  .setPoint = ReadValue<int>(setInfo, club + "SetPoint")};
        for (int table = 0; table < TABLE_COUNT; ++table)
            side.points[table] = ReadValue<int64_t>(setInfo, club + "/" + GetTableKey(table));
        return side;
    };
    match.mine = read("myClub");
    match.theirs = read("opponentClub");
    for (int table = 0; table < TABLE_COUNT; ++table)
        for (Blackboard* const each : ReadValue<BlackboardList>(setInfo, "myClubMvpList/" + GetTableKey(table)))
            match.bestPlayers[table].push_back(Ref(each));
    return match;
}

int Match::GetShare(int table) const {
    // 128 bits hold the sum and the product by 100, which could overflow 64. The division rounds
    // down, so 2 points of 3 are 66 percent.
    const __int128 own = mine.points[table], all = own + theirs.points[table];
    return all < 1 ? 50 : static_cast<int>(own * 100 / all);
}

// A phase begins with the points of both clubs. In the first ones each club builds its own stack; later they share the
// stages, and what one gains the other loses.
Chips Chips::Of(Blackboard* enterAnswer, int64_t myPoints, int64_t theirPoints) {
    const __int128 all = __int128{myPoints} + theirPoints;
    const auto share = all < 1 ? 50 : static_cast<int64_t>(__int128{myPoints} * 100 / all);
    int phase = 1, most = 1, mine = 1, theirs = 1;
    // The phase is the highest one whose starting points the two clubs have reached together,
    // whatever the order of the rows.
    for (Blackboard* const each : ReadValue<BlackboardList>(enterAnswer, "tableChipPhaseInfo"))
        if (ReadValue<int64_t>(each, "startPoint") <= all) phase = std::max(phase, ReadValue<int>(each, "phase"));
    const auto stages = ReadValue<BlackboardList>(enterAnswer, "tableChipStageInfo");
    // The highest stage over all phases, not just the current one. It is the height of a full
    // stack for the mirroring and the offset below.
    for (Blackboard* const each : stages) most = std::max(most, ReadValue<int>(each, "stage"));
    for (Blackboard* const each : stages) {
        if (ReadValue<int>(each, "phase") != phase) continue;
        const int stage = ReadValue<int>(each, "stage");
        const auto from = ReadValue<int64_t>(each, "startValue");
        // In a small stage startValue is compared with each club's own points, otherwise with the
        // player's share in percent.
        if (ReadValue<bool>(each, "isSmallStage")) {
            if (myPoints >= from) mine = std::max(mine, stage);
            if (theirPoints >= from) theirs = std::max(theirs, stage);
        } else {
            if (share >= from) mine = std::max(mine, stage);
            // Mirrors the player's stage: with 10 stages, 7 for one club leaves 4 for the other.
            theirs = most + 1 - mine;
        }
    }
    // Each phase already passed adds a full stack: with 5 stages, stage 2 of phase 3 stands at 12.
    // A club without points stays at 0 in any phase.
    const int below = most * (phase - 1);
    return {myPoints > 0 ? mine + below : 0, theirPoints > 0 ? theirs + below : 0};
}

namespace Utils {

bool IsEventActived() { return MainInfo() && !StateValue<bool>{"/vuzerOzuzeviInfo/isEnded"}(); }
bool IsEventAvailable() {
    return IsEventActived() && IsClubber() && StateValue<bool>{"/vuzerOzuzeviInfo/isClubQualified"}();
}

void SetEventStateEnded() {
    SetOrCreateValue(MainInfo(), "isEnded", true);
    TellButtons();
}

void SetEventState(bool isClubber, bool isClubQualified) {
    SetOrCreateValue(MainInfo(), "isClubber", isClubber);
    SetOrCreateValue(MainInfo(), "isClubQualified", isClubQualified);
    TellButtons();
}

int GetTotalMatchCount() { return static_cast<int>(StateValue<BlackboardList>{"/vuzerOzuzeviInfo/schedule"}().size()); }

int CurrnetMatchDayBySchedule() {
    const int64_t now = TimeUtils::GetTimeStamp();
    // The start belongs to the day and the end doesn't, so when two days touch, the shared moment
    // counts for the later one.
    for (int day = 0; day < GetTotalMatchCount(); ++day)
        if (ReadMoment(day, "startTimestamp") <= now && now < ReadMoment(day, "endTimestamp")) return day;
    return GetTotalMatchCount();
}

// Between matches the index lies past the schedule, so this doesn't give the next start;
// GetNextMatchStartTimestamp does.
int64_t GetMatchStartTimestamp() { return ReadMoment(CurrnetMatchDayBySchedule(), "startTimestamp"); }
int64_t GetMatchEndTimestamp(int day) { return ReadMoment(day, "endTimestamp"); }
int64_t GetEventEndTimestamp() { return GetMatchEndTimestamp(GetTotalMatchCount() - 1); }

int64_t GetNextMatchStartTimestamp() {
    for (int day = 0; day < GetTotalMatchCount(); ++day)
        if (const int64_t start = ReadMoment(day, "startTimestamp"); start > TimeUtils::GetTimeStamp()) return start;
    return 0;
}

bool IsPointBoosterEventEnabled() {
    const int64_t end = GetMatchEndTimestamp();
    // Without a current match the end is 0 and there is no boost. With an end at 10000 and a
    // duration of 600 it begins at 9400.
    return end > 0 &&
           TimeUtils::GetTimeStamp() >= end - StateValue<int64_t>{"/vuzerOzuzeviInfo/pointMultiplyPhaseDuration"}();
}

void UpdateTicketCount(int64_t ticketCount, bool isBroadcast) {
    if (!MainInfo()) return;
    OwnTicketCount.Set(ticketCount);
    if (isBroadcast) EventSender::SendGlobalMetaEvent({ON_UPDATE_TICKET_COUNT});
}

void AddTicketCount(int64_t earnTicket, bool isBroadcast) {
    if (!MainInfo()) return;
    // The earned number is stored in any case, but joins the total only when Recency takes it for
    // an addition.
    SetOrCreateValue(MainInfo(), "earnTicketCount", earnTicket);
    if (Recency::IsAddition(MainInfo())) UpdateTicketCount(OwnTicketCount() + earnTicket, isBroadcast);
}

int64_t GetNextBetMulti(int64_t multiplier, bool loop) {
    // Only the leading digit decides: 1 and 2 double, and 4 goes to the next power of ten, as 40 /
    // 4 * 10 = 100. Another digit, or a value so large that the step might overflow, stays as it
    // is.
    int64_t first = multiplier;
    while (first >= 10) first /= 10;
    int64_t next = multiplier;
    if (multiplier <= std::numeric_limits<int64_t>::max() / 10)
        next = first == 4 ? multiplier / 4 * 10 : first == 1 || first == 2 ? multiplier * 2 : multiplier;
    // With loop, the stake returns to 1 when it can't grow or the tickets don't cover the next
    // step: 30 tickets take 20 back to 1.
    return loop && (next == multiplier || next > OwnTicketCount()) ? 1 : next;
}

int64_t GetMaxBetMulti() { return ClimbTo(OwnTicketCount()); }
// 300 tickets give a limit of 60 and so a stake of 40.
int64_t GetDefaultBet() { return ClimbTo(OwnTicketCount() / 5); }

void TakeInfo(const VuzerOzuzeviInfoResponse& answer) { Take(answer.vuzerOzuzeviInfo); }

void TakeEnter(const VuzerOzuzeviEnterResponse& answer) {
    // On a first entry the main info must be in place before the match, which would otherwise be
    // dropped.
    Take(answer.vuzerOzuzeviInfo);
    Take(answer.setInfo);
    FreeTicketAvailableTimestamp.Set(answer.freeTicketClaimTimestamp);
}

void TakeMatch(const VuzerOzuzeviRecordResponse& answer) { Take(answer.setInfo); }

void TakeTable(const VuzerOzuzeviEnterCasinoResponse& answer) {
    Take(answer.vuzerOzuzeviInfo);
    Take(answer.setInfo);
}

void TakeFlip(const VuzerOzuzeviFlipResponse& answer) {
    Take(answer.vuzerOzuzeviInfo);
    // Replaces only the two clubs' table points and day within the match; their names and set
    // points stand under other keys and stay.
    ClientAPI2Blackboard::SerializeChild(SetInfo(), "myClub", answer.myClub);
    ClientAPI2Blackboard::SerializeChild(SetInfo(), "opponentClub", answer.opponentClub);
    TakeUserSync(answer);
    EventSender::SendGlobalMetaEvent({ON_UPDATE_TICKET_COUNT});
}

void TakeFreeTickets(const VuzerOzuzeviClaimFreeTicketsResponse& answer) {
    Take(answer.vuzerOzuzeviInfo);
    FreeTicketAvailableTimestamp.Set(answer.freeTicketClaimTimestamp);
    EventSender::SendGlobalMetaEvent({ON_UPDATE_TICKET_COUNT});
}

float GetBetLevel() {
    const auto bundles = StateValue<BlackboardList>{"./vuzerOzuzeviTicketBundleInfoList"}();
    const int bet = GetBetIndex(), bets = static_cast<int>(GetBetList().size());
    int reached = 0, before = 0;
    for (Blackboard* const bundle : bundles) {
        const int level = ReadValue<int>(bundle, "betLevel");
        // With levels 3 and 7, bet 5 has passed one and is halfway to the next: 1 + 2 / 4 = 1.5.
        // Requiring a higher level than the one before keeps the divisor above 0.
        if (bet < level && before < level)
            return static_cast<float>(reached) + static_cast<float>(bet - before) / static_cast<float>(level - before);
        ++reached;
        before = level;
    }
    // Past the last level the fraction runs up to the highest bet: with 11 bets and a last level
    // of 7, bet 10 adds a full 1. Without bundles the result is 0.
    const int room = bets - 1 - before;
    return static_cast<float>(reached) +
           (reached > 0 && room > 0 ? static_cast<float>(bet - before) / static_cast<float>(room) : 0);
}

std::string GetCasinoName(VuzerOzuzeviCasinoType type) {
    return StringTableUtils::GetGlobalText("POKER_MASTERS_CASINO_NAME_" + Value(type).Text());
}

}

}
