#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

// What is pinned to a tile: "NEW", or the sale of a machine's bonus with the time that is left.
namespace Korvane {

enum class LobbySlotTagType {
    NONE,
    EARLY_ACCESS,
    NEW,
    FEATURED,
    POPULAR,
    ON_SALE,
    INSTANT_BONUS,
    BUY_A_BONUS,
    SUPER_BONUS,
    COIN_BONUS
};

LobbySlotTagType GetLobbyTagType(ClientModels::SlotFlagStatusType status, ClientModels::SlotFlagTagType tag);

// With the event of the message that sells this kind of bonus, if there is one. Null for a kind that has no tag.
SceneObject* MakeSlotTag(LobbySlotTagType type, Blackboard* bonusMessage, SceneObject* parent);

}
