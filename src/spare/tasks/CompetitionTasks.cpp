/*
 * Sends the requests of two competitions, the arena and the raid, to the server for graphs and
 * applies the answers. An action builds its request, partly from the state of its competition, and
 * hands it to Compete, which adds the event's id, sends it and reports the outcome in a success
 * flag. The step that takes the answer into the shared state stands before the one that sets the
 * flag, so a graph that sees true can read the new values. Having lost the club and having too
 * little energy are handled apart from other errors.
 */
#include "engine/base/Saturating.h"
#include "meta/competitions/CompetitionScreen.h"
#include "state/PlayerRecord.h"
#include "state/metagames/Competitions.h"
#include "state/rules/NumberUtils.h"
#include "tasks/server/Clubs.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

// What the graphs of the club arena and the boss raid ask the server.
namespace Korvane::DidaRuvevoz {

using namespace Tasks::Actions::ClientAPI;

namespace {

constexpr std::string_view TASK_NAMESPACE = "Korvane.DidaRuvevoz";
// References rather than copies, so an action reads the state as it is when it runs.
const Competition &ARENA = Competition::ARENA, &RAID = Competition::RAID;
const CompetitionLook &ARENA_LOOK = CompetitionLook::ARENA, &RAID_LOOK = CompetitionLook::RAID;

// In the event that is on; without one the task fails. Who was put out of his club meanwhile learns that, and his graph
// finds it in its blackboard.
template <class Request, class Response>
Task<bool> Compete(const TaskCall& task, const CompetitionLook& look, Text visit, Out<bool> success,
                   const Endpoint<Request, Response>& endpoint, std::type_identity_t<Request> request, Step take,
                   const char* removalAnswer = nullptr) {
    // Cleared before the first exit, so that a graph running the task again can't read the true of
    // an earlier run.
    success = false;
    // Callers leave the id out of their requests; it is filled in here for both competitions.
    request.eventId = look.state.GetEventId();
    if (request.eventId == 0) return EndNow(false);
    // The look's own answer serves unless the caller passes another, as entering the arena and
    // claiming its video reward do.
    const char* const answer = removalAnswer ? removalAnswer : look.removalAnswer;
    // This can run after Compete has returned, so visit, answer and board are captured by value.
    // The look may stay a reference because callers pass one of the two long-lived looks above.
    const auto leave = [&look, visit, answer, board = task.board] {
        LoseClub("BUTTON_OK");
        look.ReportRemoval(visit, answer);
        // Without a blackboard the club is still given up and the removal reported; only the flag
        // for the graph is left out.
        if (board) SetOrCreateValue(board, "isRemovedFromClub", true);
    };
    // Keep take ahead of Assign: the other way round, success would be set before the answer is in
    // the state. Of the two listed errors only the lost club has something to run.
    return Serve(
        task, endpoint, std::move(request), {std::move(take), Assign(success, true)},
        TellAndFail.With({{Error::NOT_IN_CLUB_ERROR, "", false, leave}, {Error::NOT_ENOUGH_ENERGY_ERROR, "", false}}));
}

// Read afresh for each request. Spin and attack both send it, so each names the match that the
// state holds at that moment.
Text GetMatch() { return ReadValue<Text>(ARENA.GetInfo(), "opponentState/matchContextId"); }

ACTION(RequestClubArenaEnter, "", Text contextID, Out<bool> saveAsSuccess, Out<bool> isFirstEnter) {
    // A maximum shield of 0 counts as a first entry: with 0 the graph and the server are told
    // true, with 100 false. It is read before the request goes out, so it describes the state
    // prior to the answer.
    isFirstEnter = ARENA.Get("maximumShield") == 0;
    return Compete(self, ARENA_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestClubArenaEnter,
                   {.isFirstEnterAfterLogin = isFirstEnter.Get(),
                    .targetOpponentUserId = ReadValue<Text>(ARENA.GetInfo(), "targetUserId"),
                    .enterContextId = contextID},
                   ClubArenaUtils::Enter, ARENA_LOOK.removalReport);
};

ACTION(RequestClubArenaSpin, "", Text contextID, bool isAutoSpin, Out<bool> saveAsSuccess) {
    return Compete(self, ARENA_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestClubArenaSpin,
                   {.betMultiplyNumerator = ARENA.GetBet(),
                    .isAutoSpin = isAutoSpin,
                    .clientShield = ARENA.Get("myState/shield"),
                    .matchContextId = GetMatch()},
                   ClubArenaUtils::TakeSpin);
};

// With what the wheel has given.
ACTION(RequestClubArenaAttack, "Request Club Arena Attack (Attack/Steal)", Text contextID, bool isAutoSpin,
       Out<bool> saveAsSuccess) {
    // Compete clears this as well, but the exit below comes before Compete is reached.
    saveAsSuccess = false;
    Blackboard* const result = ReadValue<Board>(ARENA.GetInfo(), ARENA.result);
    // With no wheel result there is nothing to act on, so the task fails without a request.
    if (!result) return EndNow(false);
    // A result without a type reads as UNKNOWN and is therefore sent as an attack, not as a steal.
    const bool isSteal = ReadValue(result, "type", ClubArenaSpinResultType::UNKNOWN) == ClubArenaSpinResultType::STEAL;
    // The attack field carries two kinds of amount: the result's percentage for a steal, its
    // attack value otherwise. The server can tell them apart by isSteal, so both must come from
    // the same reading of the result.
    return Compete(self, ARENA_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestClubArenaAttack,
                   {.isSteal = isSteal,
                    .attack = ReadValue<int64_t>(result, isSteal ? "percentage" : "attack"),
                    .multiplier = Saturating::Share(ARENA.Get(ARENA.bet), 1, NumberUtils::GetGlobalDenominator()),
                    .opponentUserId = ReadValue<Text>(ARENA.GetInfo(), "opponentState/userId"),
                    .clientOpponentPoint = ARENA.Get("opponentState/point"),
                    .isAutoSpin = isAutoSpin,
                    .enterContextId = contextID,
                    .matchContextId = GetMatch()},
                   ClubArenaUtils::TakeAttack);
};

ACTION(RequestClubArenaRevenge, "", Text contextID, int selectRevengeIndex, Text revengeContextID,
       Out<bool> saveAsSuccess) {
    saveAsSuccess = false;
    // The index counts within the revengeList held now. If it leads to no entry, the task fails
    // and nothing is sent.
    Blackboard* const taker = ItemAt(ReadValue<BlackboardList>(ARENA.GetInfo(), "revengeList"), selectRevengeIndex);
    if (!taker) return EndNow(false);
    // Copied out of the entry because the answer comes later, when the list may have changed.
    // TakeRevenge needs this time next to the answer, so the lambda keeps the number and not the
    // pointer.
    const auto takenTime = ReadValue<int64_t>(taker, "takenTime");
    return Compete(
        self, ARENA_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestClubArenaRevenge,
        {.opponentUserId = ReadValue<Text>(taker, "userId"),
         .takenTime = takenTime,
         .enterContextId = contextID,
         .revengeContextId = revengeContextID},
        [takenTime](const ClubArenaRevengeResponse& answer) { ClubArenaUtils::TakeRevenge(answer, takenTime); });
};

ACTION(RequestClubArenaHelp, "", Text contextID, Out<bool> saveAsSuccess) {
    return Compete(self, ARENA_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestClubArenaHelp,
                   {.mostTakenUserId = ReadValue<Text>(ARENA.GetInfo(), "pointTaken/mostTakenUserId")},
                   ClubArenaUtils::CountHelp);
};

// The context id serves twice: the server gets it in the request, and the removal report gets it
// if the player turns out to have lost the club.
ACTION(RequestClubArenaVideoAdsClaim, "", Text contextID, Out<bool> saveAsSuccess) {
    return Compete(
        self, ARENA_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestClubArenaVideoAdsClaim,
        {.contextId = contextID}, [](const ClubArenaAdsClaimResponse& answer) { ARENA.Take(answer); },
        ARENA_LOOK.removalReport);
};

// The braces are empty, yet the request isn't: Compete still sets its eventId.
ACTION(RequestDidaRuvevozEnter, "Request Boss Raiders Enter", Text contextID, Out<bool> saveAsSuccess) {
    return Compete(self, RAID_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestDidaRuvevozEnter, {},
                   DidaRuvevozUtils::Enter);
};

// Refreshes the raid's state without going through the entry step; the answer goes straight to
// RAID.Take.
ACTION(RequestDidaRuvevozInfo, "Request Boss Raiders Info", Text contextID, Out<bool> saveAsSuccess) {
    return Compete(self, RAID_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestDidaRuvevozInfo, {},
                   [](const DidaRuvevozInfoResponse& answer) { RAID.Take(answer); });
};

ACTION(RequestDidaRuvevozSpin, "Request Boss Raiders Spin", Text contextID, bool isAutoSpin, Out<bool> saveAsSuccess) {
    return Compete(self, RAID_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestDidaRuvevozSpin,
                   {.maxBetMultiplyNumerator = RAID.GetBet(), .isAutoSpin = isAutoSpin}, DidaRuvevozUtils::TakeSpin);
};

ACTION(RequestDidaRuvevozVideoAdsClaim, "Request Boss Raiders Video Ads Claim", Text contextID,
       Out<bool> saveAsSuccess) {
    return Compete(self, RAID_LOOK, contextID, saveAsSuccess, KorvaneClientAPI::RequestDidaRuvevozVideoAdsClaim,
                   {.contextId = contextID}, [](const DidaRuvevozAdsClaimResponseV1& answer) { RAID.Take(answer); });
};

}

}
