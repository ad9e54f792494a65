/*
 * Writes a campaign answer into the state and, when the answer was asked for here, sends the
 * events that tell listeners of it.
 */
#include "app/messages/Campaigns.h"

#include "app/errors/GlobalErrorHandler.h"
#include "app/messages/IAMRouter.h"
#include "events/EventSender.h"
#include "net/KorvaneClientAPI.h"
#include "state/games/SlotBanners.h"
#include "state/inbox/InAppMessages.h"
#include "wire/messages/Common.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Notice.h"

namespace Korvane {

void Campaigns::Update(const ClientModels::CampaignListResponse& campaigns) {
    BlackboardQueryUtils::UpdateInAppMessageList(campaigns.inAppMessageList);
    BlackboardQueryUtils::LoadInAppMessageWebImages(CacheType::FileCache, true);
    BlackboardQueryUtils::UpdateSlotBannerList(campaigns.slotBannerGroupList);
    // Comes after the list is stored: the router builds its index from that list.
    IAMRouter::Instance()->UpdateIAMInfo();
}

void Campaigns::Reload() {
    const auto show = [](const ClientModels::CampaignListResponse& campaigns) {
        // The state is written before the events go out, so whoever reads it on hearing them finds
        // the new lists.
        Update(campaigns);
        EventSender::SendGlobalEvent({"RefreshDeal"});
        EventSender::SendGlobalMetaEvent({"OnRefreshSlotList"});
    };
    KorvaneClientAPI::RequestCampaignList({}, show, GlobalErrorHandler::GlobalError);
}

}
