/*
 * Rebuilds message structs from blackboard nodes, the way back from records that were stored
 * there. Each reader answers a null node with an empty message, so callers must check the result
 * before they use it. The leaderboard is put together from the rank reader, for its three single
 * ranks as well as for its list.
 */
#include "state/metagames/HiddenObjectsMessages.h"

#include "engine/describe/Describe.h"
#include "state/Lists.h"
#include "wire/messages/Game.h"

namespace Korvane::BlackboardQueryUtils {

using namespace ClientModels;

namespace {

// Each of the members takes the value of its own name.
#define READ(...) ENGINE_EACH(READ_ONE, __VA_ARGS__)
// Works on locals called message and bb, so a reader must use just these names. The member's name
// is also the blackboard key: renaming a member changes which value is read.
#define READ_ONE(member_) message.member_ = ReadValue<decltype(message.member_)>(bb, #member_);

Nested<HiddenUniverseRank> ReadRank(Blackboard* leaderboard, std::string_view key) {
    return DeserializeHiddenUniverseRank(ReadValue<Ref<Blackboard>>(leaderboard, key));
}

}

Nested<ObjectInfo> DeserializeObjectInfo(Blackboard* bb) {
    if (!bb) return {};
    ObjectInfo message;
    READ(chapter, stage, index, score, name)
    return message;
}

Nested<HiddenUniverseRank> DeserializeHiddenUniverseRank(Blackboard* bb) {
    if (!bb) return {};
    HiddenUniverseRank message;
    READ(rank, userId, userName, profileUrl, score, tier)
    return message;
}

Nested<HiddenUniverseLeaderboard> DeserializeHiddenUniverseLeaderboard(Blackboard* bb) {
    if (!bb) return {};
    HiddenUniverseLeaderboard message;
    message.prevMyRank = ReadRank(bb, "prevMyRank");
    message.nowMyRank = ReadRank(bb, "nowMyRank");
    message.firstRank = ReadRank(bb, "firstRank");
    // Null entries have to be skipped before the dereference, since the rank reader gives an empty
    // message for them.
    for (Blackboard* const rank : ReadValue<BlackboardList>(bb, "shownRankList"))
        if (rank) message.shownRankList.push_back(*DeserializeHiddenUniverseRank(rank));
    return message;
}

Nested<HiddenUniverseStageInfo> DeserializeHiddenUniverseStageInfo(Blackboard* bb) {
    if (!bb) return {};
    HiddenUniverseStageInfo message;
    READ(chapter, stage, completedStarCount, ongoingStarPercentile, needFinderCount)
    return message;
}

Nested<HiddenUniverseChapterInfo> DeserializeHiddenUniverseChapterRewardInfo(Blackboard* bb) {
    if (!bb) return {};
    HiddenUniverseChapterInfo message;
    READ(isRewarded, completeRewardCoin, completeRewardGem, unlockLevel)
    return message;
}

}
