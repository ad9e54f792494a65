/*
 * Runs the wheel popup that boosts bought coins or gems, and fills the information pages that
 * explain it with a worked example. An action prepares the popup's scene: it hands out references
 * to its elements and turns button clicks into events. The controller listens for those events and
 * starts the base's Boost with the payment that fits. The event it finds in SetUp decides which
 * buttons show, how the numerators change and which ids go into the purchase's terms.
 */
#include "core/graph/FieldAs.h"
#include "core/text/TextsFrom.h"
#include "shop/boosters/BoosterOffers.h"
#include "shop/boosters/PopupWheelBoosterBaseController.h"
#include "views/popups/InformationPage.h"

// The boosters of the shop's coins and gems. An event may raise their segments, or give them for nothing.
namespace Korvane::Shopping {

class PopupShopBoosterController : public PopupWheelBoosterBaseController {
    OBJECT(PopupShopBoosterController)

    ItemType boosted = ItemType::CREDIT;

protected:
    // The kind and the event are set before the base's SetUp, because the overrides below read
    // both and kind is null until then.
    void SetUp() override {
        kind = BoosterKind::Of(boosted);
        event = kind->GetEvent(Read<int>("promisedEventID", 0));
        PopupWheelBoosterBaseController::SetUp();
        // A free event leaves just the free button: the paid one and the close button are hidden
        // together, so the player cannot decline what costs nothing.
        for (const char* const name : {"Button Boost", "Button Close"}) SetActive(name, !Is(kind->free));
        SetActive("Button Free", Is(kind->free));

        using enum ShopUtils::Payment;
        OnEvent("OnSpin", [this] { Boost(Money); });
        OnEvent("OnFreeSpin", [this] { Boost(IsGems() ? FreeGemBooster : FreeCoinBooster); });
        OnEvent("OnClose", &PopupShopBoosterController::Close);
        OnEvent("OnOpenProbPopup", &PopupShopBoosterController::OpenProbPopupCoroutine);
    }

    std::string DescribeOffer(const Segment& segment) const override {
        return GetGlobalText(
            IsGems() ? "POPUP_RESULT_COIN_MULTIPLIER_GEM_TEXT" : "POPUP_RESULT_COIN_MULTIPLIER_COIN_TEXT",
            {segment.coins});
    }

    // An event of the "all" type multiplies the segment's numerator by its own. One of the "least"
    // type is a floor: with 300 promised, 200 becomes 300 while 500 stays 500. Without either, the
    // numerator passes through unchanged.
    int64_t AdjustNumerator(int64_t numerator) const override {
        const int64_t byEvent = PassiveEventManager::GetPromisedNumerator(event);
        if (Is(kind->all)) return GetMultiplierNumeratorValue(numerator, byEvent);
        return Is(kind->least) ? std::max(numerator, byEvent) : numerator;
    }
    int GetEventId() const override { return IdOf(event); }
    ClientModels::PurchaseCreateProgressRequest GetTerms() const override {
        using Request = ClientModels::PurchaseCreateProgressRequest;
        Request terms{.targetPurchaseId = Read<int>("targetPurchaseID")};
        // A free event's id is not part of the terms; GetFreeEvent gives it instead.
        if (Is(kind->free)) return terms;
        // Picks one of four request fields through a member pointer and writes the event's id
        // there. An "all" event goes to a multiply field and everything else to a bonus field,
        // with one of each for gems and for coins. A new event type that needs its own field has
        // to be added here.
        terms.*(Is(kind->all) ? IsGems() ? &Request::gemBoosterMultiplyEventId : &Request::cmwMultiplyEventId
                : IsGems()    ? &Request::gemBoosterBonusEventId
                              : &Request::cmwBonusEventId) = IdOf(event);
        return terms;
    }
    int GetFreeEvent() const override { return Is(kind->free) ? IdOf(event) : 0; }

private:
    bool IsGems() const { return boosted == ItemType::GEM; }
    // Also false when there is no event, so callers need no null check of their own.
    bool Is(EventInfoType type) const { return event && event->type == type; }

    const BoosterKind* kind = nullptr;
    EventRef event;
};
DESCRIBE(PopupShopBoosterController, PopupWheelBoosterBaseController, FIELDS(boosted))

// An example of what a booster does, from its page's data: an amount, a multiplier's numerator, and the total.
class PopupCoinBoosterInformationPageSetter : public Component, public IInformationPageSetter {
    OBJECT(PopupCoinBoosterInformationPageSetter)

    Ref<ContextElement> baseTextElement, totalTextElement;
    std::vector<Ref<ContextElement>> multiplierTextElements;
    std::string multiplierTextKey;

    // The page's data is read by position: 0 is the amount, 1 the numerator, 2 the total. A value
    // of zero or less leaves its text as it was, and a page without data is not touched at all.
    void SetInformationPage() override {
        const auto* const data = Get<InformationDataBase>();
        if (!data) return;
        const auto base = data->GetInformationData<int64_t>(0), numerator = data->GetInformationData<int64_t>(1),
                   total = data->GetInformationData<int64_t>(2);
        if (base > 0) Element(baseTextElement).SetGlobalText(GetAmountKey(), base);
        if (total > 0) Element(totalTextElement).SetGlobalText(GetAmountKey(), total);
        // Comes after both amounts, so a missing numerator skips the multiplier texts alone.
        if (numerator < 1) return;
        for (ContextElement* const text : multiplierTextElements)
            Element(text).SetGlobalText(multiplierTextKey, GetMultiplierFromNumerator(numerator));
    }

protected:
    // The gem page differs from the coin page in this key alone, so it overrides this and inherits
    // the rest.
    virtual const char* GetAmountKey() const { return "POPUP_RESULT_COIN_MULTIPLIER_COIN_TEXT"; }
};
DESCRIBE(PopupCoinBoosterInformationPageSetter, Component,
         FIELD_AS(baseTextElement, creditTextElement, totalTextElement, multiplierTextElements, multiplierTextKey))

class PopupGemBoosterInformationPageSetter : public PopupCoinBoosterInformationPageSetter {
    OBJECT(PopupGemBoosterInformationPageSetter)

protected:
    const char* GetAmountKey() const override { return "POPUP_RESULT_COIN_MULTIPLIER_GEM_TEXT"; }
};
DESCRIBE(PopupGemBoosterInformationPageSetter, PopupCoinBoosterInformationPageSetter, FIELDS(baseTextElement))

namespace {

using ElementOut = Out<Ref<ContextElement>>;

ACTION(UpdateCoinBoosterPurchaseStaticValues, "Update Booster Purchase Static VAlues", BlackboardList productBBList,
       int64_t prevEarnCoins, std::string purchaseFormat, ElementOut saveAsPurchaseButtonElement,
       ElementOut saveAsFreeButtonElement, ElementOut saveAsCloseButtonElement,
       ElementOut saveAsCurrentMultiplierElement, ElementOut saveAsCurrentElement, ElementOut saveAsWheelContextElement,
       ElementOut saveAshighlightContextElement, ElementOut saveAsResultMultiplierElement,
       ElementOut saveAsResultElement, StringTableType tableType) {
    // Has a name so that it lives until the action ends, over all the texts set below.
    const StringTableUtils::TextsFrom texts(tableType);
    const Element popup = Element::Of(self.sceneObject);
    // The pairs hold references, so the assignment in the loop reaches the action's own outputs.
    // The paths are relative to the popup and must match the names in its scene.
    const std::pair<const ElementOut&, const char*> outputs[] = {
        {saveAsPurchaseButtonElement, "Button Boost"},
        {saveAsFreeButtonElement, "Button Free"},
        {saveAsCloseButtonElement, "Button Close"},
        {saveAsCurrentMultiplierElement, "Text Normal/Text Multiplier"},
        {saveAsCurrentElement, "Text Normal/Text Coin"},
        {saveAsWheelContextElement, "Wheel"},
        {saveAshighlightContextElement, "Wheel/Highlight"},
        {saveAsResultMultiplierElement, "Text Result/Text Multiplier Result"},
        {saveAsResultElement, "Text Result/Text Coin Result"}};
    for (const auto& [output, path] : outputs) output = static_cast<ContextElement*>(popup.Find(path));

    self.Need<View>().InitProperty();  // so that these take the place of its clicks
    // The event names have to match those that PopupShopBoosterController::SetUp listens for;
    // "OnSpin" leads to a paid boost and "OnFreeSpin" to a free one.
    SendOnClick(popup, "Button Close", "OnClose");
    SendOnClick(popup, "Button Boost", "OnSpin");
    SendOnClick(popup, "Button Free", "OnFreeSpin");
    popup.Find("Button Odds").OnClick([] { EventSender::SendGlobalEvent({"OnOpenProbPopup"}); });

    popup.Find("Text Purchased").SetGlobalText(purchaseFormat, prevEarnCoins);
    popup.Find("Text Result/Text Multiplier").SetGlobalText("POPUP_COIN_MULTIPLIER_RESULT_TEXT");
    ShowSaleTag(popup.Find("Button Boost"), ItemAt(productBBList, 0));
};

}

}
