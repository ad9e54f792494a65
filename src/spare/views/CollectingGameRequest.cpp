#include "spare/views/CollectingGameRequest.h"

#include "app/popup/Ask.h"
#include "net/KorvaneClientAPI.h"
#include "state/PassiveEventManager.h"
#include "state/metagames/CollectingGameAnswers.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

void MetaGameUtils::RequestCollectingGameInfo(Callback<void()> successAction) {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::COLLECTING_GAME);
    if (!event) return;
    const auto take = [successAction](const ClientModels::CollectingGameInfoResponseV1& response) {
        collectingGameInfoResponse = response;
        BlackboardQueryUtils::TakeCollectingGameInfo(response);
        successAction();
        OnCollectingGameInfoUpdated();
    };
    Ask(KorvaneClientAPI::CollectingGameInfoRequest, {.eventId = event->id}, {.showsLoading = false, .apply = take})
        .Start();
}

}
