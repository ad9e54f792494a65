/*
 * Offers a booster for a pot that was just bought, then reveals the jackpot drawn for it and the
 * total won. Three functions fill the popups from the blackboard, the purchase response and its
 * first item result, and both the graph actions and the two popup classes call them. JackpotRule
 * turns an event into numbers, so the offer and the draw show the same jackpots. The popup keeps
 * the offer from SetUp, and a button then runs Boost, which buys, reveals and opens the result in
 * that order.
 */
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/TextsFrom.h"
#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "shop/boosters/BoosterOffers.h"
#include "shop/pot/PotBoosterEvents.h"
#include "slot/engine/sound/GSManager.h"
#include "views/effects/CoinShower.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"

// The booster of a pot: one of four jackpots multiplies what the pot has paid.
namespace Korvane::Shopping {

namespace {

// The order matters: the same index picks a name here, a setting of the product and the server's
// drawn "multiplierIndex".
constexpr const char* POT_JACKPOTS[] = {"Mini", "Minor", "Major", "Grand"};
constexpr int POT_JACKPOT_COUNT = std::size(POT_JACKPOTS);

// What an event does to the jackpots.
struct JackpotRule {
    // The one numerator of the event goes to "all" or to "least" by its type, so at most one of
    // them is set. The index is read whatever the type is.
    static JackpotRule Of(Blackboard* event) {
        const EventInfoType type = ReadValue(event, "type", EventInfoType::UNKNOWN);
        const auto numerator = ReadValue<int64_t>(event, "multiplierNumerator");
        return {type == EventInfoType::POG_BOOSTER_MULTIPLY ? numerator : 0,
                type == EventInfoType::POG_BOOSTER_MIN_MULTIPLIER ? numerator : 0,
                ReadValue<int>(event, "minMultiplierIndex")};
    }
    // The lower bound comes after the multiplying: with a least of 300, a product of 200 is raised
    // to 300 while 500 stays 500.
    int64_t Apply(int64_t numerator) const { return std::max(GetMultiplierNumeratorValue(numerator, all), least); }

    int64_t all, least;
    int first;  // those before it are out of play
};

// The multipliers are kept as whole numerators, and become a readable multiplier only when a text
// is filled.
int64_t GetJackpotNumerator(Blackboard* product, int index) {
    const auto settings = ReadValue<BlackboardList>(GetItemFromProduct(product, ItemType::POG_BOOSTER), "setting");
    return ReadValue<int64_t>(ItemAt(settings, index), "multiplierNumerator");
}

void ShowJackpots(Element popup, Blackboard* product, const JackpotRule& rule) {
    for (int index = 0; index < POT_JACKPOT_COUNT; ++index) {
        const Element jackpot = popup.Find(POT_JACKPOTS[index]);
        // Both values are kept, since the raised one is the headline and the plain one is shown as
        // what it was before the event.
        const int64_t plain = GetJackpotNumerator(product, index), raised = rule.Apply(plain);
        jackpot.Find("Text Jackpot")
            .SetGlobalText("TEXT_POG_BOOSTER_JACKPOT_MULTIPLIER", GetMultiplierFromNumerator(raised));
        // Appears just where the event changes this jackpot. A minimum may lift the small ones and
        // leave the larger ones as they were.
        jackpot.Find("Text Jackpot Event").SetActive(raised != plain);
        jackpot.Find("Text Jackpot Event")
            .SetGlobalText("POPUP_POGB_PURCHASE_JACKPOT_ORIG_MULTIPLIER", GetMultiplierFromNumerator(plain));
        // With a first of 2, Mini and Minor are marked as out of play, and Major and Grand are
        // not.
        jackpot.Find("Without").SetActive(index < rule.first);
    }
}

std::string DescribeJackpotEvent(const EventRef& event) {
    const double multiplier = GetMultiplierFromNumerator(PassiveEventManager::GetPromisedNumerator(event));
    // No event counts as UNKNOWN and gets the plain description, as does a type without a case
    // here, such as the free booster.
    switch (event ? event->type : EventInfoType::UNKNOWN) {
    case EventInfoType::POG_BOOSTER_MULTIPLY:
        return GetGlobalText("POPUP_POGB_PURCHASE_TOP_DESC_ALL_EVENT", {multiplier});
    case EventInfoType::POG_BOOSTER_MIN_MULTIPLIER:
        return GetGlobalText("POPUP_POGB_PURCHASE_TOP_DESC_MIN_EVENT", {multiplier});
    case EventInfoType::POG_BOOSTER_WITHOUT:
        return GetGlobalText("POPUP_POGB_PURCHASE_CENTER_DESC_WITH_OUT_EVENT", {GetLastJackpotWithout(event)});
    default: return GetGlobalText("POPUP_POGB_PURCHASE_TOP_DESC");
    }
}

void ShowPotBoosterButtons(Element popup, Blackboard* product, bool isFree) {
    const auto price = ReadValue<double>(product, "price"), originalPrice = ReadValue<double>(product, "originalPrice");
    // A free booster starts with the free button alone. Boost brings the close button back if
    // redeeming fails, so that the player can leave.
    for (const char* const name : {"Button Boost", "Button Close"}) popup.Find(name).SetActive(!isFree);
    popup.Find("Button Free").SetActive(isFree);
    SendOnClick(popup, "Button Boost", "OnPurchase");
    SendOnClick(popup, "Button Free", "OnRedeem");
    SendOnClick(popup, "Button Close", "OnClose");
    ShowSaleTag(popup.Find("Button Boost"), product);
    // Both prices are passed to either text, but the sale text is chosen only when the price is
    // really below the original one.
    popup.Find("Button Boost/Text")
        .SetGlobalText(price < originalPrice ? "POPUP_POGB_PURCHASE_BUY_WITH_SALE_BUTTON_TEXT"
                                             : "POPUP_POGB_PURCHASE_BUY_BUTTON_TEXT",
                       price, originalPrice);
    const Element note = popup.Find("Offer/Text Vip Point");
    // The line under the offer has two uses: what a free booster would have cost, or the points
    // that a paid one brings.
    if (isFree) note.SetGlobalText("POPUP_POGB_PURCHASE_WAS_PRICE_TEXT", originalPrice);
    else note.SetGlobalText("POPUP_POGB_PURCHASE_RP_TEXT", ReadValue<int64_t>(GetItemFromProduct(product, 0), "rp"));
}

// What is offered for the pot that was bought.
struct PotBoosterOffer {
    Data product;
    // Of the pot's purchase, not the booster's. It goes out with the order as the target, so that
    // the server knows which pot to multiply.
    int purchaseId = 0;
    // May be empty, when nothing was promised with the pot.
    EventRef event;
};

// Also leaves the event as "eventInfoBB" in the blackboard.
PotBoosterOffer ShowPotBoosterOffer(const Element& popup, Blackboard* board) {
    const BoosterKind& kind = *BoosterKind::Of(ItemType::PIGGY_BANK);
    // The response still belongs to the pot here, and the booster is matched to it by the price
    // that was paid.
    const Data product = kind.FindProduct(ReadValue<double>(PurchaseResponse(), "price"));
    const EventRef event = kind.GetEvent(ReadValue<int>(board, "promisedEventID"));
    // An event that is no longer active gives 0, which hides its tag. It still counts for the
    // jackpots and for a free booster, because it was promised with the pot.
    const int64_t end = PassiveEventManager::IsActive(event) ? EndOf(event) : 0;
    // Has to come before the rule is read, which takes the event from this key. Reveal reads the
    // same key again after the purchase.
    if (event) ClientAPI2Blackboard::SerializeChild(board, "eventInfoBB", event);

    const JackpotRule rule = JackpotRule::Of(ReadValue<Data>(board, "eventInfoBB"));
    ShowJackpots(popup, product, rule);
    popup.Find("Text Event").SetText(DescribeJackpotEvent(event));
    popup.Find("Event Tag").SetActive(end > 0);
    if (end > 0) ShowEventTag(popup.Find("Event Tag"), end, {PotBoosterNews{.event = event}.Describe()});

    // Before the booster is bought, "earnCredit" is what the pot has paid.
    const auto coins = ReadValue<int64_t>(ShopUtils::GetItemUseResult(), "earnCredit");
    // The offer advertises the best case, the last jackpot with the event's rule applied: 1,000
    // coins under a Grand of 10 times are shown as 10,000.
    const int64_t grand = rule.Apply(GetJackpotNumerator(product, POT_JACKPOT_COUNT - 1));
    popup.Find("Offer/Text Purchased").SetGlobalText("POPUP_POGB_PURHCASE_COIN_TEXT", coins);
    popup.Find("Offer/Text Multiplier")
        .SetGlobalText("POPUP_POGB_PURHCASE_MULTIPLIER_TEXT", GetMultiplierFromNumerator(grand));
    popup.Find("Offer/Text Coin")
        .SetGlobalText("POPUP_POGB_PURCHASE_TOTAL_COIN_TEXT", GetMultiplierNumeratorValue(coins, grand));
    ShowPotBoosterButtons(popup, product, event && event->type == kind.free);
    return {product, ReadValue<int>(PurchaseResponse(), "purchaseId"), event};
}

// The one that the server has drawn, and the first that was in play.
struct DrawnJackpot {
    // Once filled, 0 <= first <= index <= 3 holds, on which the arithmetic in Reveal relies.
    int index = 0, first = 0;
};
DrawnJackpot ShowDrawnJackpot(const Element& popup, Blackboard* event) {
    const JackpotRule rule = JackpotRule::Of(event);
    // The response is the booster's by now, so its product is found by id. For a free booster,
    // RedeemPotBooster adds that id to the response.
    ShowJackpots(popup, GetProductFromID(ReadValue<int>(PurchaseResponse(), "productID"), ShopType::UNKNOWN), rule);
    // Clamped because it indexes POT_JACKPOTS, here and in the callers.
    const int index =
        std::clamp(ReadValue<int>(ShopUtils::GetItemUseResult(), "multiplierIndex"), 0, POT_JACKPOT_COUNT - 1);
    // The drawn jackpot is never left out of play: a draw of 1 with a rule that starts at 3 gives
    // a first of 1.
    return {index, std::clamp(rule.first, 0, index)};
}

void ShowPotBoosterResult(const Element& popup, const std::string& titleKey) {
    Blackboard* const result = ShopUtils::GetItemUseResult();
    // In the booster's result the pot's coins are under "origEarnCredit", and "earnCredit" is what
    // the booster added.
    const auto pot = ReadValue<int64_t>(result, "origEarnCredit"), points = ReadValue<int64_t>(result, "earnRp");
    popup.Find("Title Area/Text").SetGlobalText(titleKey);
    popup.Find("Purchased Coins/Text Coin").SetGlobalText("POPUP_POGB_RESULT_PREV_COIN_TEXT", pot);
    popup.Find("Jackpot/Text Title")
        .SetGlobalText(fmt::format("POGB_JACKPOT_NAME_{}", ReadValue<int>(result, "multiplierIndex")));
    popup.Find("Jackpot/Text Multiplier")
        .SetGlobalText("POPUP_POGB_RESULT_MULTIPLIER_TEXT", ReadValue<double>(result, "multiplier"));
    // The two are summed, so a pot of 1,000 with 4,000 from the booster shows 5,000.
    popup.Find("Total Result/Text Coin")
        .SetGlobalText("POPUP_POGB_RESULT_TOTAL_COIN_TEXT", pot + ReadValue<int64_t>(result, "earnCredit"));
    popup.Find("Vip Point").SetActive(points > 0);
    popup.Find("Vip Point/Text Vip Point").SetGlobalText("POPUP_COMMON_RP_TEXT", points);
    SendOnClick(popup, "Button OK", "OnClose");
}

ACTION(UpdatePOGBoosterPurchaseValues, "", Out<int> saveAsTargetPurhcaseID, Out<Data> saveAsProductBB,
       Out<int> saveAsBoosterPassiveEventID, Out<int64_t> saveAsEventEndtimestamp, StringTableType tableType) {
    // Lives until the action ends, so it has to stand before the call that fills in the texts.
    const StringTableUtils::TextsFrom texts(tableType);
    const PotBoosterOffer offer = ShowPotBoosterOffer(Element::Of(self.sceneObject), self.board);
    saveAsProductBB = offer.product;
    saveAsTargetPurhcaseID = offer.purchaseId;
    saveAsBoosterPassiveEventID = IdOf(offer.event);
    // Given even for an event that is no longer active, unlike the tag in the popup. It is 0
    // without an event.
    saveAsEventEndtimestamp = offer.event ? offer.event->endTimestamp : 0;
};

ACTION(UpdatePOGBGameStaticValues, "", Data eventInfoBB, Out<Ref<Animator>> saveAsWinJackpotAnimator,
       Out<int> saveAsResultIndex, Out<int> saveAsMinMultiplierIndex, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    const Element popup = Element::Of(self.sceneObject);
    const DrawnJackpot drawn = ShowDrawnJackpot(popup, eventInfoBB);
    saveAsResultIndex = drawn.index;
    saveAsMinMultiplierIndex = drawn.first;
    saveAsWinJackpotAnimator = popup.Find(POT_JACKPOTS[drawn.index]).Get<Animator>();
};

ACTION(UpdatePOGBResultStaticValues, "", std::string titleKey, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    ShowPotBoosterResult(Element::Of(self.sceneObject), titleKey);
};

}

class PotBoosterPopup : public PopupView {
    OBJECT(PotBoosterPopup)

protected:
    void SetUp() override {
        // Kept for Boost, because the purchase response it was read from is the booster's after
        // buying.
        offer = ShowPotBoosterOffer(Root(), &Board());
        OnEvent("OnPurchase", [this] { Boost(ShopUtils::Payment::Money); });
        OnEvent("OnRedeem", [this] { Boost(ShopUtils::Payment::FreePotBooster); });
        OnEvent("OnClose", &PotBoosterPopup::Close);
        GSManager::Play("UI_Coin_Booster_Intro");
    }

private:
    Routine Boost(ShopUtils::Payment payment) {
        // A local of the coroutine, so it lasts through the purchase, the reveal and the result
        // popup, and ends on each way out.
        const Suspense suspense;
        // The event's id goes in twice: among the terms for a paid booster, and as freeEventId,
        // which RedeemBooster sends for a free one. Checkout shows no result, since this popup
        // reveals it itself.
        const ShopUtils::Order order{
            .product = offer.product,
            .caller = sceneObject,
            .terms = {.targetPurchaseId = offer.purchaseId, .pogBoosterEventId = IdOf(offer.event)},
            .payment = payment,
            .showsResult = false,
            .freeEventId = IdOf(offer.event)};
        if (!co_await ShopUtils::Buy(order)) co_return SetActive("Button Close", true);  // a free one has none before
        // Can run only after the purchase is granted, as the drawn index comes with its response.
        co_await Reveal();
        co_await ShowPopup("Popup Pot Of Gold Booster Result Scene");
        Close();
    }

    // A light runs over the jackpots that are in play, ever more slowly, and rests on the one that was drawn.
    Routine Reveal() {
        constexpr int ROUNDS = 4;
        for (const char* const name : {"Button Boost", "Button Free", "Button Close"}) SetActive(name, false);
        const auto [drawn, first] = ShowDrawnJackpot(Root(), Read<Data>("eventInfoBB", nullptr));
        // Four full rounds, then on to the drawn one. With a first of 1 and a draw of 2, count is
        // 3 and steps is 13, and 1 + 13 % 3 ends on 2. As first is at most 3, count is at least 1.
        const int count = POT_JACKPOT_COUNT - first, steps = ROUNDS * count + drawn - first;
        // The last step is included, because that is the one that lands on the drawn jackpot.
        for (int step = 0; step <= steps; ++step) {
            for (int index = 0; index < POT_JACKPOT_COUNT; ++index)
                Find(POT_JACKPOTS[index]).Find("Highlight").SetActive(index == first + step % count);
            GSManager::Play("UI_Coin_Booster_Wheel_Loop");
            // The pause grows with the cube of the progress, from 0.08 seconds at the start
            // through 0.13 halfway to 0.48 at the end. Steps is at least 4, so the division is
            // never by zero.
            co_await Seconds(0.08f + 0.4f * std::pow(static_cast<float>(step) / static_cast<float>(steps), 3.0f));
        }
        Find(POT_JACKPOTS[drawn]).Get<Animator>()->SetTrigger("Win");
        GSManager::Play("UI_Coin_Booster_Stop");
        // Leaves time for the win animation before the result popup covers it.
        co_await Seconds(2);
    }

    PotBoosterOffer offer;
};
DESCRIBE(PotBoosterPopup, PopupView)

class PotBoosterResultPopup : public PopupView {
    OBJECT(PotBoosterResultPopup)

protected:
    void SetUp() override {
        ShowPotBoosterResult(Root(), "POPUP_BOOSTER_RESULT_TITLE");
        OnEvent("OnClose", &PotBoosterResultPopup::Close);
    }
    void OnBack() override { Close(); }
    // The coins fly from the total, so its object has to exist still when the closing begins.
    void OnClose() override { CoinShower::Start(*Find("Total Result/Text Coin").GetObject()); }
};
DESCRIBE(PotBoosterResultPopup, PopupView)

}
