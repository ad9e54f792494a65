#pragma once

#include "graph/Blackboard.h"
#include "meta/hidden_objects/Search.h"
#include "wire/messages/Game.h"

// How the server describes a search, and hears of it: in other words for a stage than for a deal from the inbox.
namespace Korvane::SearchMessages {

Search::Terms ReadStage(Blackboard* bb);
Search::Terms ReadDeal(Blackboard* bb);

// Without the entry that ends it.
ClientModels::MessageList<ClientModels::HiddenUniversePlayLog> TellStage(const std::vector<Search::Event>& events);
ClientModels::MessageList<ClientModels::HogDealPlayLog> TellDeal(const std::vector<Search::Event>& events);

}
