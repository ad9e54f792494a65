#pragma once

#include "core/Namespaces.h"
#include "wire/messages/Forward.h"

// What the server's answers change of the collecting game.
namespace Korvane::BlackboardQueryUtils {

void TakeCollectingGameInfo(const ClientModels::CollectingGameInfoResponseV1& response);
// One more chest, free or for a video.
void TakeFreePack(const ClientModels::CollectingGamePackFreeResponseV1& response);
void TakeVideoPack(const ClientModels::CollectingGamePackFreeVideoAdsResponse& response);
// Its pieces stand in "packOpenResultList", sorted by the scratchers that they are for. Those that the player has for
// the first time are "new" there.
void TakeOpenedPack(const ClientModels::CollectingGamePackOpenResponse& response);

}
