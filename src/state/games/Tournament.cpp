/*
 * Keeps the room's tournament on the content blackboard and answers questions about it. A server
 * message is copied over the stored one unless it is outdated, and the copy is flagged as changed;
 * the other methods read what lies there or in the tournament they are given.
 */
#include "state/games/Tournament.h"

#include <cmath>

#include "blackboard/ContentBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Play.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void UpdateTournament(const ClientModels::Nested<ClientModels::TournamentInfoForMetaInfo>& tourInfo) {
    if (!tourInfo) return;
    Blackboard* const info = GetOrCreateBlackboard(ContentBlackboard::Get(), "tournamentInfo");
    // Revisions count within one tournament: after revision 5, a 4 is dropped but another 5 is
    // copied again, and a different id is taken whatever its revision.
    if (ReadValue<std::string>(info, "tournamentId") == tourInfo->tournamentId &&
        ReadValue<double>(info, "revision") > tourInfo->revision)
        return;
    ClientAPI2Blackboard::Serialize(info, tourInfo);
    SetOrCreateValue(info, "isChanged", true);
}

int64_t GetTournamentPrizePool(Blackboard* tournament) {
    // Rounded, as cutting could lose one: 1.15 times 100 is a little under 115 in floating point.
    return std::llrint(ReadValue<double>(tournament, "serialWinBonus") *
                       static_cast<double>(ReadValue<int64_t>(tournament, "baseTotalPrize")));
}

Blackboard* GetMyTournamentRank(Blackboard* tournament) {
    using ClientModels::TournamentStatus;
    if (ReadValue<TournamentStatus>(tournament, "status") != TournamentStatus::PLAYING) return nullptr;
    for (Blackboard* const entry : ReadValue<BlackboardList>(tournament, "myRankList"))
        if (ReadValue<std::string>(entry, "profile/userId") == GetMyUserId()) return entry;
    return nullptr;
}

int GetTournamentPeriodMin() {
    const int64_t start = StateValue<int64_t>{"./tournamentInfo/startTimestamp"}();
    const int64_t end = StateValue<int64_t>{"./tournamentInfo/endByTimestamp"}();
    // Whole minutes, cut off: 5 minutes 59 seconds give 5.
    return static_cast<int>((end - start) / TimeUtils::ONE_MIN_MS);
}

}
