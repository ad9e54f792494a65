#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

// The columns that the reports of the client have in common, and reports of what the player does.
namespace Korvane::BiEventUtils {

using Columns = Dictionary<std::string, Value>;

std::string GetStringFromItemType(ClientModels::ItemType type);
// The reward by whose multiplier a product grows with the player's level; empty for a product without items.
std::string GetLevelMultiplierFromItemType(Blackboard* product);

void AppendCommonProductEventData(Columns& dict, Blackboard* product);
void AppendLevelMultiplierEventData(Columns& dict, std::string_view levelMultiplierType);

// What the last lobby has offered.
void SetLobbyStatusData(const ClientModels::LobbyResponseV8& response);
void AppendLobbyStatusData(Columns& dict);

// Without a type for the multiplier, that of the product counts.
void ItemAcquired(Blackboard* product, const std::string& contextId, bool shopEventFlag,
                  const std::string& levelMultiplierType);

}
