/*
 * Files each leaderboard answer under its order and period, so that it replaces only the former
 * answer for the same pair.
 */
#include "state/social/Leaderboard.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

void KeepLeaderboard(const ClientModels::LeaderboardResponse& answer, int sortType, int periodType) {
    Blackboard* const boards = BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "leaderboardResponse");
    BlackboardUtils::SetOrCreateValue(boards, "sortType", sortType);
    BlackboardUtils::SetOrCreateValue(boards, "priodType", periodType);
    // Sort type 1 with period type 2 becomes the child "1_2".
    ClientAPI2Blackboard::ReplaceChild(boards, fmt::format("{}_{}", sortType, periodType), answer);
}

}
