#include "app/messages/DealOffers.h"
#include "app/messages/MessageRules.h"
#include "app/objects/MetaObjectUtils.h"
#include "lobby/bar/AdvertisedEvent.h"
#include "state/inbox/InAppMessages.h"
#include "state/shop/Shops.h"
#include "views/View.h"
#include "views/timers/EventTags.h"
#include "views/timers/SimpleReserveTimer.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Common.h"

namespace Korvane {

using ClientModels::ShopType;

namespace {

// Counts down in the area, and hides what was there for the offer's sake at its end. None ends at 0.
void ShowOfferUntil(int64_t end, Element area, Ref<SceneObject> ending) {
    for (const auto& former : area.GetObject()->GetChildren()) Destroy(*former);
    area.SetActive(end > 0);
    ending->GetOrAdd<SimpleReserveTimer>()->Stop();
    if (end == 0) return;
    ShowEventTag(Element::Of(MetaObjectUtils::MakePrefab("Event Tag Without Text", area.GetObject())), end);
    ending->GetOrAdd<SimpleReserveTimer>()->SetReserveCallback(end, [ending] { ending->SetActive(false); });
}

}

// The way into the coin shop or the gem shop, with the time that its best event still lasts.
class LobbyBottomShopIconController : public View {
    OBJECT(LobbyBottomShopIconController)

    ShopType shopType = ShopType::COIN;

protected:
    void SetUp() override {
        Write("shopBB", BlackboardQueryUtils::GetShopBB(shopType));
        FollowChanges(&LobbyBottomShopIconController::ShowEvent);
        ShowEvent();
        OnClick("", &LobbyBottomShopIconController::Open);
        FollowChanges(&LobbyBottomShopIconController::UpdateVipBonusIcon);
        OnEvent("OnCollectVipBonus", &LobbyBottomShopIconController::UpdateVipBonusIcon);
        UpdateVipBonusIcon();
    }

private:
    void ShowEvent() const {
        const EventRef event = GetBuyButtonPriorityPassiveEvent(shopType);
        ShowOfferUntil(EndOf(event), Find("Event Timer Area"), Find("Event Timer Area").GetObject());
    }
    void Open() {
        if (shopType == ShopType::GEM) EventSender::SendGlobalEvent({"OpenGemShop"});
        if (shopType == ShopType::COIN) EventSender::SendGlobalEvent({"OpenShop"});
        UpdateVipBonusIcon();
    }
    void UpdateVipBonusIcon() {
        if (shopType == ShopType::COIN)
            SetActive("Effect Coin Collect Icon", BlackboardQueryUtils::MayCollectShopVipBonus());
    }
};
DESCRIBE(LobbyBottomShopIconController, View, FIELDS(shopType))

// The way to a deal, with the time that is left of the one that the player has seen last.
class LobbyBottomShopDealIconController : public View {
    OBJECT(LobbyBottomShopDealIconController)

protected:
    void SetUp() override {
        for (const std::string_view channel : {ON_CUSTOM_EVENT, std::string_view("OnMetaUIEvent")})
            OnEvent(channel, "RefreshDeal", &LobbyBottomShopDealIconController::ShowDeal);
        OnClick("", [] { EventSender::SendGlobalEvent({"TriggerDeal"}); });
        ShowDeal();
    }

private:
    void ShowDeal() {
        Blackboard* const deal = IAMUtils::FindDeal();
        ShowOfferUntil(deal ? MetaPopupUtils::GetDealIamEndTimestamp(deal) : 0, Find("Event Tag Area"), sceneObject);
    }
};
DESCRIBE(LobbyBottomShopDealIconController, View)

}
