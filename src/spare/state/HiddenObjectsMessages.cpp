/*
 * Rebuilds typed messages from blackboards, reading every field under a key equal to its member's
 * name. Flat messages get their functions from one macro. The leaderboard is put together by hand,
 * since its ranks are blackboards inside the blackboard and go through
 * DeserializeHiddenUniverseRank.
 */
#include "spare/state/HiddenObjectsMessages.h"

#include "engine/describe/Describe.h"
#include "state/Lists.h"
#include "wire/messages/Game.h"

namespace Korvane::BlackboardQueryUtils {

using namespace ClientModels;

namespace {

// A null inner blackboard comes out as an empty Nested, so a rank can stay unset.
Nested<HiddenUniverseRank> ReadRank(Blackboard* leaderboard, std::string_view key) {
    return DeserializeHiddenUniverseRank(ReadValue<Ref<Blackboard>>(leaderboard, key));
}

}

// Each of the members takes the value of its own name.
#define DESERIALIZE(function_, message_, ...)    \
    Nested<message_> function_(Blackboard* bb) { \
        if (!bb) return {};                      \
        message_ message;                        \
        ENGINE_EACH(READ, __VA_ARGS__)           \
        return message;                          \
    }
// The member gives both type and key: score is read as decltype(message.score) under "score".
// Renaming a member therefore changes the key.
#define READ(member_) message.member_ = ReadValue<decltype(message.member_)>(bb, #member_);

DESERIALIZE(DeserializeObjectInfo, ObjectInfo, chapter, stage, index, score, name)
DESERIALIZE(DeserializeHiddenUniverseRank, HiddenUniverseRank, rank, userId, userName, profileUrl, score, tier)
DESERIALIZE(DeserializeHiddenUniverseStageInfo, HiddenUniverseStageInfo, chapter, stage, completedStarCount,
            ongoingStarPercentile, needFinderCount)
DESERIALIZE(DeserializeHiddenUniverseChapterRewardInfo, HiddenUniverseChapterInfo, isRewarded, completeRewardCoin,
            completeRewardGem, unlockLevel)

Nested<HiddenUniverseLeaderboard> DeserializeHiddenUniverseLeaderboard(Blackboard* bb) {
    if (!bb) return {};
    HiddenUniverseLeaderboard message;
    message.prevMyRank = ReadRank(bb, "prevMyRank");
    message.nowMyRank = ReadRank(bb, "nowMyRank");
    message.firstRank = ReadRank(bb, "firstRank");
    // Null entries are dropped, as their empty result must not be dereferenced.
    for (Blackboard* const rank : ReadValue<BlackboardList>(bb, "shownRankList"))
        if (rank) message.shownRankList.push_back(*DeserializeHiddenUniverseRank(rank));
    return message;
}

}
