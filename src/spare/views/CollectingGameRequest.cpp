/*
 * Asks the server about the active collecting game and shares the answer. Without such an event
 * nothing is sent and the result is false.
 */
#include "spare/views/CollectingGameRequest.h"

#include "app/popup/Ask.h"
#include "net/KorvaneClientAPI.h"
#include "state/PassiveEventManager.h"
#include "state/metagames/CollectingGameAnswers.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

Task<bool> MetaGameUtils::RequestCollectingGameInfo() {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::COLLECTING_GAME);
    if (!event) co_return false;
    const auto take = [](const ClientModels::CollectingGameInfoResponseV1& response) {
        collectingGameInfoResponse = response;
        BlackboardQueryUtils::TakeCollectingGameInfo(response);
        // Comes last, so that listeners run after the response is stored and handed to
        // BlackboardQueryUtils.
        OnCollectingGameInfoUpdated();
    };
    co_return bool(co_await Ask(KorvaneClientAPI::CollectingGameInfoRequest, {.eventId = event->id},
                                {.showsLoading = false, .apply = take}));
}

}
