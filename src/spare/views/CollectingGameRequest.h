#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/time/Routine.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

namespace Korvane::MetaGameUtils {

// Brings "/collectingGameInfo" up to date, while a collecting game is on. Returns whether that has succeeded.
Task<bool> RequestCollectingGameInfo();
// The latest answer, and who hears of each.
inline ClientModels::Nested<ClientModels::CollectingGameInfoResponseV1> collectingGameInfoResponse;
inline Callbacks<> OnCollectingGameInfoUpdated;

}
