/*
 * Sells a multiplier for a bonus ticket's bet, paid in gems, and plays the result on a wheel. The
 * caller hands in the terms, the ticket and the numerators. Boost checks the gems, buys from the
 * server, passes the answered ticket to the caller, turns the wheel and shows the total before it
 * closes. The server's answer holds the result before the wheel moves, so the turn merely displays
 * it.
 */
#include "analytics/BiEventUtils.h"
#include "app/popup/ShopScene.h"
#include "net/KorvaneClientAPI.h"
#include "shop/ShopWords.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/shop/BonusOffers.h"
#include "state/shop/ProductUtils.h"
#include "views/effects/LabelledWheel.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/enums/Event.h"
#include "wire/messages/Play.h"

namespace Korvane::Shopping {

// A wheel that multiplies the bet of the bonus "ticketId", for as many gems as that has cost by its "terms". Its caller
// gets the "ticketId" that is to be played.
class PopupBabBoosterController : public PopupView {
    OBJECT(PopupBabBoosterController)

protected:
    void SetUp() override {
        // The terms and the numerators are read first, since the product and the three Init
        // methods below are built from them.
        terms = Read<IAMUtils::BonusTerms>("terms");
        numerators = Read<List<int64_t>>("multiplierNumeratorList");
        // The id joins game, bet and ticket: game 12, bet 5000 and ticket 7 give "12|5000|7".
        boosterProduct = ProductUtils::MakeGemProduct(
            &Board(), fmt::format("{}|{}|{}", terms.gameId, terms.bet, Read<int>("ticketId")), "buy_bonus");
        BlackboardUtils::SetOrCreateValue(boosterProduct, "gemPrice", terms.price);
        InitButton();
        InitWheel();
        InitText();
        GSManager::Play("UI_Coin_Booster_Intro");
    }

private:
    double GetMultiplier(int index) const { return GetMultiplierFromNumerator(ItemAt(numerators, index)); }
    // With a denominator of 100, a bet of 2000 and a numerator of 250 give 5000, and GetMultiplier
    // gives 2.5 for the same index.
    int64_t GetBet(int index) const { return GetMultiplierNumeratorValue(terms.bet, ItemAt(numerators, index)); }

    void InitButton() {
        OnClick("Button Boost", &PopupBabBoosterController::Boost);
        SetGlobalText("Button Boost/Text", "POPUP_GEM_BAB_BOOSTER_BOOST_BUTTON", terms.price);
        SetActive("Button Boost/Sale Tag", terms.salePercent > 0);
        SetGlobalText("Button Boost/Sale Tag/Text", "TEXT_COMMON_PASSIVE_EVENT_PERCENT_SALE", terms.salePercent);
        for (const char* const name : {"Button Odds", "Slot Thumbnail/Check", "Text Normal/Text Vip Point"})
            SetActive(name, false);
    }

    void InitWheel() const {
        std::vector<std::string> labels;
        // The labels follow the order of the numerators, because Spin turns to the server's index
        // into the same segments.
        for (int index = 0; index < std::ssize(numerators); ++index)
            labels.push_back(GetGlobalText("POPUP_GEM_BAB_BOOSTER_PANEL_TEXT", {GetMultiplier(index)}));
        Find("Wheel").Get<LabelledWheel>()->SetLabels(labels);
        SetActive("Slot Thumbnail", true);
        MetaIconUtils::MakeSlotThumbnailIconObject(terms.gameId, Find("Slot Thumbnail/Image Area").GetObject());
    }

    void InitText() const {
        SetGlobalText("Text Purchased", "POPUP_GEM_BAB_BOOSTER_PURCHASED_SPIN_TEXT", terms.bet);
        // The offer is described by index 0, so the caller's list has to begin with the multiplier
        // that is to be advertised.
        SetGlobalText("Text Normal/Text Multiplier", "POPUP_GEM_BAB_BOOSTER_BOOSTER_RESULT_MULTIPLIER",
                      GetMultiplier(0));
        SetGlobalText("Text Normal/Text Coin", "POPUP_GEM_BAB_BOOSTER_SPIN_TEXT", GetBet(0));
    }

    void UpdateResultTexts(int index) {
        SetGlobalText("Text Result/Text Multiplier Result", "POPUP_GEM_BAB_BOOSTER_BOOSTER_RESULT_MULTIPLIER",
                      GetMultiplier(index));
        SetGlobalText("Text Result/Text Coin Result", "POPUP_GEM_BAB_BOOSTER_BOOSTER_RESULT_SPIN", GetBet(index));
    }

    Routine Boost() {
        // Too few gems lead to the gem shop and end this attempt. The popup stays open, so the
        // player can press the button again afterwards.
        if (!IsMyGemEnough(terms.price))
            co_return co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine(
                {.caller = sceneObject, .isCoinShop = false});
        const auto answer = co_await Purchase();
        // Without an answer nothing is reported or handed on, and the buttons are still there for
        // another try.
        if (!answer) co_return;
        BiEventUtils::ItemAcquired(boosterProduct, Read<std::string>("contextId", ""), terms.eventId != 0);
        // The caller gets its ticket before the wheel turns, so it does not depend on the
        // animation or the total popup running to their end.
        if (SceneObject* const caller = GetCaller())
            BlackboardUtils::SetOrCreateValue(Blackboard::Of(*caller), "ticketId", answer->ticketId);
        co_await Spin(answer->multiplierIndex);
        const PopupValues values{
            {"baseBet", terms.bet}, {"gameId", terms.gameId}, {"multiplierNumerator", answer->multiplierNumerator}};
        // Awaited, so that this popup stays beneath the total until the player is done with it.
        co_await ShowPopup("Popup Gem BAB Booster Total Result Scene", values);
        Close();
    }

    // The sale's event id goes along only when there is a discount, and is 0 otherwise. The lack
    // of gems is listed as a refusal because the server may still find too few after Boost's own
    // check has passed.
    Task<ServerAnswer<ClientModels::GemUseBonusBoosterResponse>> Purchase() const {
        return Ask(KorvaneClientAPI::TicketedBonusBoosterUseWithGem,
                   {.ticketId = Read<int>("ticketId"),
                    .bonusSaleEventId = terms.salePercent > 0 ? terms.eventId : 0,
                    .gemBabBoosterEventId = boosterEventId},
                   {.refusals = {{ClientModels::Error::NOT_ENOUGH_GEM_ERROR}},
                    .unlisted = Unlisted::Tell,
                    .apply = TakeUserSync});
    }

    Routine Spin(int index) {
        // With both buttons gone the player can neither boost twice nor close during the turn.
        // They are not brought back, since Boost closes the popup afterwards.
        for (const char* const name : {"Button Boost", "Button Close", "Text Normal"}) SetActive(name, false);
        SetActive("Text Result", true);
        // UpdateResultTexts goes along as a callback that takes a segment's index, so the result
        // texts can follow the wheel as it turns.
        co_await Find("Wheel").Get<LabelledWheel>()->Turn(index,
                                                          Act<int>(&PopupBabBoosterController::UpdateResultTexts));
        GSManager::Play("UI_Coin_Booster_Stop");
        // Leaves time to read the result before the total popup covers it.
        co_await Seconds(3);
    }

    IAMUtils::BonusTerms terms;  // of the bonus, at whose price it is boosted
    List<int64_t> numerators;
    Data boosterProduct;  // for the reports
    // Fixed when the popup is created, so the purchase names the event under which the wheel was
    // offered, even if another has become active since.
    const int boosterEventId = PassiveEventManager::GetActiveEventID(EventInfoType::GEM_BAB_BOOSTER);
};
DESCRIBE(PopupBabBoosterController, PopupView)

}
