/*
 * Runs a popup in which a wheel multiplies something just bought. SetUp reads the offer from the
 * blackboard and turns each wheel setting into a segment with its multiplier, coins and value.
 * Boost then buys the product, turns the wheel to the index that the purchase returned, opens the
 * result popup and settles. The segments are the shared state: labels, offer text and result text
 * all go by their order. Subclasses change the wording, the item type and the refusal.
 */
#include "shop/boosters/PopupWheelBoosterBaseController.h"

#include "analytics/AEUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/shop/BonusPrices.h"
#include "views/effects/LabelledWheel.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/enums/Reward.h"

namespace Korvane::Shopping {

namespace {

// A segment without a multiplier gives nothing.
int64_t BySegment(int64_t amount, int64_t numerator) {
    return numerator < 1 ? 0 : GetMultiplierNumeratorValue(amount, numerator);
}

}

void PopupWheelBoosterBaseController::SetUp() {
    // These four are read first because InitWheel and InitText calculate with them.
    boostProduct = Read<Data>("product");
    boostItem = GetItemFromProduct(boostProduct, 0);
    purchased = Read<int64_t>("purchasedCredit", 0);
    baseBet = Read<int64_t>("baseBet", 0);
    // Copied from the caller because Boost names this popup as the order's caller, and the order
    // takes its context from there.
    Write("_biContextID", ReadValue<std::string>(GetCaller() ? Blackboard::Of(*GetCaller()) : nullptr, "_biContextID"));

    OnClick("Button Boost", [this] { Boost(ShopUtils::Payment::Money); });
    OnClick("Button Close", &PopupWheelBoosterBaseController::Refuse);
    OnClick("Button Odds", &PopupWheelBoosterBaseController::OpenProbPopupCoroutine);
    SetActive("Button Odds", Read<bool>("/values/misc/PROBS_ENABLE", false));
    ShowSaleTag(Find("Button Boost"), boostProduct);
    // Must come before InitText, which describes the first segment.
    InitWheel();
    InitText();
    if (GetItemType() == BoosterItemType::SCRATCHER) MakeScratcherRewardWebImage();
    else MakeSlotThumbnailIcon();
    GSManager::Play("UI_Coin_Booster_Intro");
}

void PopupWheelBoosterBaseController::InitWheel() {
    std::vector<std::string> labels;
    // Labels and segments grow together, one of each per setting, so an index of the wheel is also
    // an index into segments.
    for (Blackboard* const setting : ReadValue<BlackboardList>(boostItem, "setting")) {
        const int64_t numerator = AdjustNumerator(ReadValue<int64_t>(setting, "multiplierNumerator"));
        const double multiplier = GetMultiplierFromNumerator(numerator);
        // With 1000 purchased, a ×2 setting gives 2000 coins. The adjusted numerator is used for
        // all three fields, so they agree with the label.
        segments.push_back({multiplier, BySegment(purchased, numerator), GetSegmentValue(numerator)});
        labels.push_back(GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_PANEL_TEXT", {multiplier}));
    }
    Find("Wheel").Get<LabelledWheel>()->SetLabels(labels);
}

// What the segment makes of the deal's other part: scratchers, or the bet of its spins. A base bet
// of 500 at ×3 gives 1500, unless "calculateBaseBet" is set; then that is multiplied and converted
// for the game.
int64_t PopupWheelBoosterBaseController::GetSegmentValue(int64_t numerator) const {
    if (GetItemType() == BoosterItemType::SCRATCHER) return BySegment(Read<int>("scratcherCount", 0), numerator);
    const int64_t plainBet = Read<int64_t>("calculateBaseBet", 0);
    if (plainBet < 1) return BySegment(baseBet, numerator);
    return IAMUtils::CalculateBet(BySegment(plainBet, numerator), Read<int>("gameId", 0), {"", false, false});
}

void PopupWheelBoosterBaseController::InitText() {
    if (const auto title = Read<std::string>("titleTextKey", ""); !title.empty())
        SetGlobalText("Title Area/Text", title);
    SetGlobalText("Button Boost/Text", "POPUP_CONTROL_SPIN_BOOSTER_BOOST_BUTTON",
                  ReadValue<double>(boostProduct, "price"));
    SetText("Text Purchased", DescribePurchased());
    const auto points = ReadValue<int64_t>(boostItem, "rp");
    SetActive("Text Normal/Text Vip Point", points > 0);
    SetGlobalText("Text Normal/Text Vip Point", "POPUP_CONTROL_SPIN_BOOSTER_RP_TEXT", points);
    // Without settings there is no first segment to describe, so this leaves before segments[0] is
    // touched.
    if (segments.empty()) return Find("Button Boost").SetBool(false);
    SetGlobalText("Text Normal/Text Multiplier", "POPUP_CONTROL_SPIN_BOOSTER_MULTIPLIER_TEXT", segments[0].multiplier);
    SetText("Text Normal/Text Coin", DescribeOffer(segments[0]));
}

// Scratcher deals name the coins even where IsCoin doesn't hold; what remains is described by its
// bet.
std::string PopupWheelBoosterBaseController::DescribePurchased() const {
    return IsCoin() || GetItemType() == BoosterItemType::SCRATCHER
               ? GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_PURCHASED_TEXT", {purchased})
               : GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_PURCHASED_SPIN_TEXT", {baseBet});
}

void PopupWheelBoosterBaseController::MakeSlotThumbnailIcon() {
    const int gameId = Read<int>("gameId", 0);
    // A deal without a game has id 0 and shows no thumbnail.
    SetActive("Slot Thumbnail", gameId > 0);
    if (gameId > 0) MetaIconUtils::MakeSlotThumbnailIconObject(gameId, Find("Slot Thumbnail/Image Area").GetObject());
    SetActive("Slot Thumbnail/Check", Read<bool>("isInbox", false));
}

void PopupWheelBoosterBaseController::MakeScratcherRewardWebImage() {
    SetActive("Scratcher", true);
    Find("Scratcher/Image").SetWebImage(Read<std::string>("rewardImageUrl", ""));
    // Without a top prize the label keeps the text it has.
    if (const auto prize = Read<int64_t>("scratcherMaxWinCredit", 0); prize >= 1)
        SetGlobalText("Scratcher/Text", "COLLECTING_GAME_SIMPLE_IMAGE_PRIZE_TEXT", prize);
}

// Tells the server which purchase or deal the booster belongs to. What the blackboard lacks goes
// as 0, an empty list or UNKNOWN.
ClientModels::PurchaseCreateProgressRequest PopupWheelBoosterBaseController::GetTerms() const {
    return {.targetPurchaseId = Read<int>("targetPurchaseID", 0),
            .spinDealId = Read<int>("_spinDealID", 0),
            .ticketIdList = Read<List<int>>("_ticketIDList", List<int>::Empty()),
            .targetRewardType = Read<RewardType>("_targetRewardType", RewardType::UNKNOWN)};
}

// A routine, though it waits for nothing, so that a subclass can finish a request before it
// closes.
Routine PopupWheelBoosterBaseController::Refuse() {
    Close();
    co_return;
}

Routine PopupWheelBoosterBaseController::Boost(ShopUtils::Payment payment) {
    {
        // Lasts to the end of this block, so it covers the purchase, the spin and the result
        // popup, and is over before Settle. The early return ends it too.
        const Suspense suspense;
        const ShopUtils::Order order{.product = boostProduct,
                                     .caller = sceneObject,
                                     .terms = GetTerms(),
                                     .payment = payment,
                                     .showsResult = false,
                                     .freeEventId = GetFreeEvent()};
        // After a failed purchase the popup stays open, so the player can try again or close it.
        if (!co_await ShopUtils::Buy(order)) co_return SetActive("Button Close", true);  // a free one has none before
        co_await Spin();
        co_await OpenBoostResultPopupCoroutine();
    }
    // Needed because the order was made with showsResult off, which leaves settling to this popup.
    // It waits until the result has been shown.
    co_await ShopUtils::Settle(sceneObject);
    CloseWith(true);
}

Routine PopupWheelBoosterBaseController::Spin() {
    // With the buttons gone, no second purchase or refusal can be started from them during the
    // turn.
    for (const char* const name : {"Button Boost", "Button Free", "Button Close", "Button Odds", "Text Normal"})
        SetActive(name, false);
    SetActive("Text Result", true);
    // The purchase has already decided the outcome; the wheel only moves to it, and reports
    // indexes to UpdateResultTexts.
    co_await Find("Wheel").Get<LabelledWheel>()->Turn(ReadValue<int>(ShopUtils::GetItemUseResult(), "multiplierIndex"),
                                                      Act<int>(&PopupWheelBoosterBaseController::UpdateResultTexts));
    GSManager::Play("UI_Coin_Booster_Stop");
    // Leaves the result in view before the next popup opens.
    co_await Seconds(3);
}

// The index must lie within segments, as there is no check here.
void PopupWheelBoosterBaseController::UpdateResultTexts(int index) {
    SetGlobalText("Text Result/Text Multiplier Result", "POPUP_CONTROL_SPIN_BOOSTER_RESULT_MULTIPLIER",
                  segments[index].multiplier);
    SetText("Text Result/Text Coin Result", DescribeResult(segments[index]));
}

Routine PopupWheelBoosterBaseController::OpenBoostResultPopupCoroutine() {
    // Uses the keys that the result popups read in ShowTotal and ShowBets. A plain coin purchase
    // has a base bet of 0 and no scratchers, so it gets the coin wording.
    const PopupValues values{{"isFromSpinDeal", baseBet > 0 || GetItemType() == BoosterItemType::SCRATCHER},
                             {"baseBet", baseBet},
                             {"calculateBaseBet", Read<int64_t>("calculateBaseBet", 0)},
                             {"scratcherCount", Read<int>("scratcherCount", 0)},
                             {"gameId", Read<int>("gameId", 0)}};
    co_await ShowPopup(resultScene, values);
}

Routine PopupWheelBoosterBaseController::OpenProbPopupCoroutine() {
    // Only the bet type reports as a spin boost; other types go under the scratcher name.
    AEUtils::SendAE(GetItemType() == BoosterItemType::BET ? "client_click_spin_boost_odds"
                                                          : "client_click_scratcher_deal_booster_odds",
                    {{"context_id", GetContextId()}});
    const PopupValues values{
        {"probType", probType}, {"productID", ReadValue<int>(boostProduct, "id")}, {"passiveEventID", GetEventId()}};
    co_await ShowPopup("Popup Loot Box Info Scene", values);
}

DESCRIBE(PopupWheelBoosterBaseController, PopupView, FIELDS(resultScene, probType), OPERATIONS(OpenProbPopupCoroutine))

}
