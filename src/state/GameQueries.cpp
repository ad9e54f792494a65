/*
 * Looks games up on the blackboard by id and draws a random one from the slot list. A missing list
 * counts as an empty one, so lookups find nothing and the draw gives -1.
 */
#include "state/GameQueries.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "engine/base/Random.h"
#include "wire/messages/Forward.h"

namespace Korvane {

using namespace BlackboardUtils;

Blackboard* BlackboardQueryUtils::GetGameInfo(int gameId) {
    for (Blackboard* const game : FindVariable<BlackboardList>("/gameInfoList").Or({}))
        if (game && game->GetValue<int>("gameId") == gameId) return game;
    return nullptr;
}

int BlackboardQueryUtils::GetGameMinLevelRestriction(int gameId) {
    const Blackboard* const game = GetGameInfo(gameId);
    return game ? game->GetValue<int>("minLevel") : 0;
}

int BlackboardQueryUtils::GetRandomGameID(int ignoreGameID, int level, int /*tier*/) {
    using ClientModels::SlotFlagStatusType;
    std::vector<int> games;
    for (const auto& slot : FindVariable<BlackboardList>("/slotList").Or({})) {
        const int game = slot->GetValue<int>("gameId");
        const auto status = FindVariable<SlotFlagStatusType>(slot, "flags/status");
        // A slot without a status is left out, as is one with any status but NONE. A game without
        // game info has a restriction of 0, so it passes for a player of level 0 or more.
        if (game != ignoreGameID && status && *status == SlotFlagStatusType::NONE &&
            GetGameMinLevelRestriction(game) <= level)
            games.push_back(game);
    }
    return games.empty() ? -1 : games[Random::Range(0, static_cast<int>(games.size()))];
}

}
