/*
 * Draws the buttons for a bonus on sale, and opens its message or buys it on a click. The base
 * class runs the refresh: it reads the offer, lets the subclass show its values, then checks
 * whether the sale is still running. That happens at set-up and again whenever the game, the
 * followed values or the server's messages change. A new bet triggers only the lighter
 * RefreshButton, which the gem button uses to pick the matching entry from the list it read
 * before.
 */
#include "app/messages/IAMRouter.h"
#include "engine/base/Random.h"
#include "lobby/ingame/BarView.h"
#include "lobby/ingame/bonus/BonusEventTags.h"
#include "shop/iam/Sales.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/games/Bets.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/BonusOffers.h"
#include "ui/popup/PopupManager.h"
#include "views/timers/Countdown.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Notice.h"
#include "wire/messages/Common.h"

// The buttons for the bonus that the room has on sale, "./bonusIamInfo". A click opens its message.
namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::InAppMessageComponentType;

namespace {

constexpr StateValue<int> OFFER_GAME_ID{"./bonusIamInfo/gameId"};
constexpr StateValue<BlackboardList> OFFER_COMPONENTS{"./bonusIamInfo/componentList"};

class BuyABonusButtonBase : public BarView {
    OBJECT(BuyABonusButtonBase)

    void OnInitGame() {
        // The order matters: UpdateValues of the gem button searches the list that ReadOffer
        // fills.
        ReadOffer();
        UpdateValues();
        ShowWhetherOnSale();
    }

protected:
    void SetUp() override {
        OnClick("", &BuyABonusButtonBase::OnClickBAB);
        OnGameEvent("InitGame", &BuyABonusButtonBase::OnInitGame);
        OnCreditEvent("UpdatedTotalBetCredit", &BuyABonusButtonBase::RefreshButton);
        FollowChanges(&BuyABonusButtonBase::OnInitGame);
        OnEvent("RefreshDeal", &BuyABonusButtonBase::OnInitGame);  // the server has sent its messages anew
        // Run once by hand, since the events tell only of what comes later. The steps are virtual,
        // so a subclass is drawn by its own versions.
        OnInitGame();
    }

    virtual void OnClickBAB() {
        IAMRouter::Instance()->TriggerIAMByID(IAMRouter::Trigger::UNKNOWN, Read<int>("./bonusIamInfo/id", 0));
    }
    virtual void ReadOffer() {}
    virtual void UpdateValues() = 0;
    virtual void RefreshButton() {}

private:
    void ShowWhetherOnSale() {
        const int64_t end = Read<int64_t>("./bonusIamInfo/endTimestamp", 0), now = TimeUtils::GetTimeStamp();
        // An end of 0 means that the sale has none, so the button stays on and no countdown
        // starts. Otherwise the countdown calls this method again at the end, where the comparison
        // fails and turns the button off.
        Root().SetBool(end == 0 || now < end);
        if (now < end) untilEnd.Start(*this, end, {}, Act<>(&BuyABonusButtonBase::ShowWhetherOnSale));
    }

    Countdown untilEnd;
};
DESCRIBE(BuyABonusButtonBase, BarView, OPERATIONS(OnInitGame))

// Shows the price at the bet, and where the server allows that, sells at once to who has the gems.
class BuyABonusButtonGem : public BuyABonusButtonBase {
    OBJECT(BuyABonusButtonGem)

    static constexpr float EFFECT_INTERVAL_MIN = 6, EFFECT_INTERVAL_MAX = 12;

protected:
    void SetUp() override {
        // Draws the button as well, so the price is in place before the effect starts.
        BuyABonusButtonBase::SetUp();
        Attract();
    }

    void OnClickBAB() override {
        // The action is tested first, since the price is read from it. If there is none at this
        // bet, the switch is off or the gems don't suffice, the click opens the message instead.
        const bool buysAtOnce = action && Read<bool>("/values/misc/ENABLE_BAB_ONE_CLICK_PURCHASE", false) &&
                                IsMyGemEnough(IAMUtils::GetShownTerms(action).price);
        if (!buysAtOnce) return BuyABonusButtonBase::OnClickBAB();
        // It begins a turn, which none does under a popup.
        if (!buying.IsRunning() && !PopupManager::IsAnyOpen()) buying = Buy();
    }

    void ReadOffer() override {
        using enum InAppMessageComponentType;
        // The component for a single bonus goes before the one for a range. With neither, the list
        // is empty, so no bet finds an offer.
        range = FindElement(OFFER_COMPONENTS(), "type", SINGLE_RANGE_BONUS_BUY_BUTTON);
        if (!range) range = FindElement(OFFER_COMPONENTS(), "type", RANGE_BONUS_BUY_BUTTON);
        bonusInfoList = range ? IAMUtils::GetBonusInfoList(range) : std::vector<IAMUtils::BonusInfo>();
    }

    void UpdateValues() override {
        ShowBonusEvent(Root(), PassiveEventManager::GetBonusEventInfo(OFFER_GAME_ID()), {"Base", "Gem Base"});
        RefreshButton();
    }

    void RefreshButton() override {
        // Goes by the credit without the extra bet, and needs an exact match. A bet that the list
        // lacks leaves the action null, which shows "Base" without a price and sends clicks to the
        // message.
        const auto offer = std::ranges::find(bonusInfoList, BetCredit(), &IAMUtils::BonusInfo::bet);
        action = offer == bonusInfoList.end() || !range
                     ? nullptr
                     : IAMUtils::MakeBonusAction(&Board(), range, *offer, ClientModels::ActionType::BUY_BONUS);
        SetActive("Base", !action);
        SetActive("Gem Base", action);
        if (action)
            SetGlobalText("Gem Base/Price Text", "INGAME_BONUS_BUTTON_GEM_PRICE",
                          IAMUtils::ShowBonusTerms(action).price);
    }

private:
    Routine Buy() {
        // Hands over the terms as they were shown, so the purchase refers to the price the player
        // saw. If no ticket comes back, nothing is played.
        if (const auto ticket = co_await IAMUtils::BuyBonus(this, action, IAMUtils::GetShownTerms(action)))
            IAMUtils::PlayTicket(*ticket);
    }

    Routine Attract() {
        while (true) {
            GetAnimator()->SetTrigger("Effect");
            // Drawn anew in each round, so the effect comes at uneven intervals of 6 to 12
            // seconds.
            co_await Seconds(Random::Range(EFFECT_INTERVAL_MIN, EFFECT_INTERVAL_MAX));
        }
    }

    Ref<Blackboard> range, action;  // the message's component, and what it offers at the bet
    std::vector<IAMUtils::BonusInfo> bonusInfoList;
    // While it runs, further clicks that would buy at once do nothing, so one purchase can't start
    // twice.
    SoleRoutine buying;
};
DESCRIBE(BuyABonusButtonGem, BuyABonusButtonBase)

// Its prices are only told in the offer that it opens.
class BuyABonusButtonCoin : public BuyABonusButtonBase {
    OBJECT(BuyABonusButtonCoin)

protected:
    void UpdateValues() override {
        // Asks for the event on coin bonuses, which is separate from the one that the gem button
        // shows. RefreshButton stays empty, as nothing here depends on the bet.
        ShowBonusEvent(Root(), PassiveEventManager::GetCoinBonusEventInfo(OFFER_GAME_ID()), {"Base"});
    }
};
DESCRIBE(BuyABonusButtonCoin, BuyABonusButtonBase)

class SuperBonusButton : public BuyABonusButtonBase {
    OBJECT(SuperBonusButton)

protected:
    void UpdateValues() override {
        ShowBonusEvent(Root(), PassiveEventManager::GetBonusEventInfo(OFFER_GAME_ID()), {"Base"});
    }
};
DESCRIBE(SuperBonusButton, BuyABonusButtonBase)

// Its tag tells of the offer's own sale, or else of its product's multiplier.
class InstantBonusButton : public BuyABonusButtonBase {
    OBJECT(InstantBonusButton)

protected:
    void UpdateValues() override {
        const Element tag = Find("Event Tag");
        int64_t numerator = 0;
        // The first component with a numerator other than 0 decides; the later ones are passed
        // over.
        for (Blackboard* const component : OFFER_COMPONENTS())
            if (numerator == 0) numerator = ReadValue<int64_t>(component, "action/product/eventMultiplierNumerator");
        const bool isSale = Read<bool>("./bonusIamInfo/isSale", false);
        // A numerator of 100 is no gain and shows no tag, while 150 does. A sale shows it in any
        // case.
        tag.SetActive(isSale || numerator > 100);
        if (tag.IsActive()) Optional("Anchor/Event Tag Area").SetActive(true);
        // The sale goes first: with a sale and a numerator of 200 both present, the tag tells the
        // percentage off and not the multiplier.
        if (isSale)
            tag.Find("Text").SetGlobalText("TEXT_COMMON_PASSIVE_EVENT_PERCENT_SALE",
                                           Read<int>("./bonusIamInfo/salePercentage", 0));
        else
            tag.Find("Text").SetGlobalText("SLOT_EVENT_TAG_MULTIPLY",
                                           NumberUtils::GetMultiplierFromNumerator(numerator));
    }
};
DESCRIBE(InstantBonusButton, BuyABonusButtonBase)

}

}
