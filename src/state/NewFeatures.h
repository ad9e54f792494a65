#pragma once

#include "wire/enums/Play.h"

// A feature that a level has opened gets its popup in the next lobby, also when the app was closed in between.
namespace Korvane::BlackboardQueryUtils {

void AnnounceNewFeature(ClientModels::LockedFeatureType feature);
// Whether it is to be told of; it isn't any more. Who has used it by himself needs no word either.
bool TakeNewFeature(ClientModels::LockedFeatureType feature);

}
