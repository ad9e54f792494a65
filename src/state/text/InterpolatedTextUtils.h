#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

// The texts of offers come with tokens for what differs from player to player: "{coin|event|simple}", "{LM:coin}". The
// first token of a name decides how all of that name read; one that can't be filled stays as it is.
namespace Korvane::InterpolatedTextUtils {

// A product's price and multipliers, its rewards, and its first item.
std::string ParseTextOfProduct(std::string text, Blackboard* product);
std::string ParseProductRewardText(std::string text, Blackboard* product);
std::string ParseIAMProductItemText(std::string text, Blackboard* product, Blackboard* item);
// "{number|12345|tier|simple}"
std::string ParseCustomText(std::string text);
// What the player's level and the running events multiply by.
std::string ParseEconomyMultiplier(std::string text);
// The name and the sign of his tier.
std::string ParseCommonText(std::string text);

// Two numerators together, as "3X". Empty when both are 0.
std::string GetMultiplierNxFormat(int64_t origValue, int64_t multiplierNumerator);

}
