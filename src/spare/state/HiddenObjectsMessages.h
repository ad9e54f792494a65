#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The hidden-objects game works on messages that graphs keep in blackboards. These make them again, none without a
// blackboard.
namespace Korvane::BlackboardQueryUtils {

ClientModels::Nested<ClientModels::ObjectInfo> DeserializeObjectInfo(Blackboard* bb);
ClientModels::Nested<ClientModels::HiddenUniverseRank> DeserializeHiddenUniverseRank(Blackboard* bb);
ClientModels::Nested<ClientModels::HiddenUniverseLeaderboard> DeserializeHiddenUniverseLeaderboard(Blackboard* bb);
ClientModels::Nested<ClientModels::HiddenUniverseStageInfo> DeserializeHiddenUniverseStageInfo(Blackboard* bb);
ClientModels::Nested<ClientModels::HiddenUniverseChapterInfo> DeserializeHiddenUniverseChapterRewardInfo(
    Blackboard* bb);

}
