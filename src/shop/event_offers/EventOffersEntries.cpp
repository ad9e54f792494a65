/*
 * Connects the hub of event offers with the rest of the program by global events. The button asks
 * for the hub with an event; the system controller answers by showing the popup and keeps a timer
 * that announces the next refresh. The button redraws its badge when the hub closes or that timer
 * fires. Neither holds the other, and both read the state in EventOffers::Utils.
 */
#include "analytics/AEUtils.h"
#include "shop/ShopWords.h"
#include "state/shop/EventOffers.h"
#include "views/timers/SimpleReserveTimer.h"

namespace Korvane::Shopping {

// Opens the hub for whoever asks, and tells everyone when the next reward is due.
class MetaSystemEventOffersController : public View {
    OBJECT(MetaSystemEventOffersController)

    Routine OpenEventOfferPopup() {
        // Requests that arrive while the hub is open are dropped. The flag falls only once the
        // awaited popup is gone.
        if (std::exchange(isOpen, true)) co_return;
        EventOffers::Utils::IsFirstOpened.Set(true);
        co_await ShowPopup("Popup Event Offers Main Scene");
        isOpen = false;
        // The hub's list request may have stored another timestamp without sending an event, so
        // the timer is set again from the current one.
        WaitForRefresh();
        EventSender::SendGlobalMetaEvent({EventOffers::Events::ON_CLOSE_EVENT_OFFERS});
    }

protected:
    void SetUp() override {
        OnMetaEvent(EventOffers::Events::OPEN_EVENT_OFFERS, &MetaSystemEventOffersController::OpenEventOfferPopup);
        OnMetaEvent(EventOffers::Events::ON_COLLECT_EVENT_OFFERS, &MetaSystemEventOffersController::WaitForRefresh);
        WaitForRefresh();
    }

private:
    void WaitForRefresh() {
        // GetOrAdd keeps a single timer on the object, however often this is called.
        sceneObject->GetOrAdd<SimpleReserveTimer>()->SetReserveCallback(EventOffers::Utils::RefreshTimestamp(), [] {
            EventSender::SendGlobalMetaEvent({EventOffers::Events::ON_REFRESH_VIEWED_STATE});
        });
    }

    bool isOpen = false;
};
DESCRIBE(MetaSystemEventOffersController, View, OPERATIONS(OpenEventOfferPopup))

// The way to the hub, beside the machines or in the bottom bar, with a badge while there is something to view.
class EventOffersMetaButtonController : public View {
    OBJECT(EventOffersMetaButtonController)

    void UpdateBadge() { SetActive("Badge", EventOffers::Utils::IsExistRemainingContents()); }

protected:
    void SetUp() override {
        OnClick("", [] {
            AEUtils::SendAE("client_click_button", {{"button_name", "event_ui"}, {"context_id", Value()}});
            EventSender::SendGlobalMetaEvent({EventOffers::Events::OPEN_EVENT_OFFERS});
        });
        for (const char* const event :
             {EventOffers::Events::ON_CLOSE_EVENT_OFFERS, EventOffers::Events::ON_REFRESH_VIEWED_STATE})
            OnMetaEvent(event, &EventOffersMetaButtonController::UpdateBadge);
        // The events only report later changes, so the first state is drawn here.
        UpdateBadge();
    }
};
DESCRIBE(EventOffersMetaButtonController, View, OPERATIONS(UpdateBadge))

}
