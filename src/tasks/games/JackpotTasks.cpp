/*
 * Hands jackpot records from the state to the graph, starts the running number of a jackpot in a
 * view, and writes a leaderboard rank. The first actions pass straight on to state functions.
 * SetMetaJackpotChase works on a record it is given: it prepares it, scales it by the active event
 * and configures the ChaseTypeLong of a named element.
 */
#include "state/PassiveEventManager.h"
#include "state/games/Jackpots.h"
#include "state/rules/NumberUtils.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "views/effects/ChaseTypeLong.h"
#include "wire/messages/Common.h"

// The jackpots of the lobby and of its wheels.
namespace Korvane::MetaTasks {

ACTION(GetMetaJackpotInfo, "{0} = Get Meta Jackpot Info {1}", Out<Board> saveAs, MetaJackpotType metaJackpotType) {
    saveAs = GetMetaJackpotInfo(metaJackpotType);
};

ACTION(CreateDummyMetaJackpotInfo, "Crate Dummy {0} Meta jackpot info", MetaJackpotType metaJackpotType) {
    CreateDummyJackpotInfo(metaJackpotType);
};

ACTION(ResetJackpotInfo, "Reset Jackpot Info {0}", Board jackpotBB) { ResetJackpotInfo(jackpotBB); };

ACTION(GetJackpotInfoForLobby, "{0} Get Jackpot Info For Lobby {1}", At<BlackboardList> pathValue, At<int> idValue,
       Out<Board> saveAs, Out<BlackboardList> saveJackpotList) {
    // Without a list at the path, both lookups get an empty one, so the single record and the list
    // are searched with the same input.
    saveAs = GetJackpotBlackboardForLobby(pathValue.Or({}), *idValue);
    saveJackpotList = GetJackpotListForLobby(pathValue.Or({}), *idValue);
};

ACTION(SetMetaJackpotChase, "", Board jackpotInfo, Text elementName, ContextSearchingType searchingType, Text key,
       StringTableType tableType, bool isNonStop, EventInfoType eventType, Out<int64_t> saveAsJackpotMax) {
    // This has to come first, because the lines below read their numbers from the same record.
    InitJackpotInfo(&*jackpotInfo);
    const int64_t numerator =
        PassiveEventManager::GetEventInfoMultiplierNumerator(PassiveEventManager::GetActiveEventInfo(eventType));
    // The same numerator scales the maximum saved here and goes to the chase below, which keeps
    // the two on one event multiplier.
    saveAsJackpotMax = NumberUtils::GetMultiplierNumeratorValue(jackpotInfo->GetValue<int64_t>("max"), numerator);
    const Element shown = ContextUtils::FindElement(RootOf(self), elementName, searchingType);
    shown.Get<ChaseTypeLong>()->SetNonstopChase(
        shown, jackpotInfo->GetValue<int64_t>("prev"), jackpotInfo->GetValue<int64_t>("current"),
        jackpotInfo->GetValue<int>("deltaMs"), key, tableType, isNonStop, numerator,
        BlackboardUtils::FindVariable<int64_t>(jackpotInfo, "progress"));
};

ACTION(GetLeaderBoardRankText, "{0} = Get Rank Text", ElementRef rankElement, Board infoBB, int rank,
       Out<Text> saveAsUserRank) {
    // A plain rank goes only to the element, and saveAsUserRank keeps its value. Just the
    // percentile branch writes both.
    if (!ReadValue<bool>(infoBB, "useRankPercentile")) return Element(rankElement).SetGlobalText("SIMPLE_RANK", rank);
    const auto whole = static_cast<double>(infoBB->GetValue<int64_t>("userRankPercentDenominator"));
    // A denominator of 0 gives a share of 0 instead of a division by it. The share stays a
    // fraction: 5 of 200 is passed to the text as 0.025.
    const double share =
        whole == 0 ? 0 : static_cast<double>(infoBB->GetValue<int64_t>("userRankPercentNumerator")) / whole;
    Element(rankElement).SetText(saveAsUserRank = GetGlobalText("SIMPLE_PERCENTILE", {share}));
};

}
