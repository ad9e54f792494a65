#include "core/text/StringTableUtils.h"
#include "engine/base/Random.h"
#include "lobby/ingame/BarView.h"
#include "lobby/ingame/bonus/BonusEventTags.h"
#include "state/PlayerRecord.h"
#include "state/games/Bets.h"
#include "state/inbox/InAppMessages.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/BonusOffers.h"
#include "state/shop/BonusPrices.h"
#include "state/shop/ProductUtils.h"
#include "wire/messages/Event.h"

// The buttons for the bonus that the room has on sale, "./bonusIamInfo". What a click does is up to their graphs.
namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::EventInfoType;
using ClientModels::InAppMessageComponentType;

namespace {

constexpr StateValue<int> OFFER_GAME_ID{"./bonusIamInfo/gameId"};
constexpr StateValue<BlackboardList> OFFER_COMPONENTS{"./bonusIamInfo/componentList"};

class BuyABonusButtonBase : public BarView {
    OBJECT(BuyABonusButtonBase)

    void OnInitGame() {
        ReadOffer();
        UpdateValues();
    }

protected:
    void SetUp() override {
        OnClick("", [this] { Root().Send({"OnClickBAB"}); });
        OnGameEvent("InitGame", &BuyABonusButtonBase::OnInitGame);
        OnCreditEvent("UpdatedTotalBetCredit", &BuyABonusButtonBase::RefreshButton);
        for (const char* const change : {"StartPassive", "RefreshPassive"})
            OnPassiveEvent(change, &BuyABonusButtonBase::OnInitGame);
        OnMetaEvent("OnLevelUp", &BuyABonusButtonBase::OnInitGame);  // a gem may be worth more now
        OnInitGame();
    }

    virtual void ReadOffer() {}
    virtual void UpdateValues() = 0;
    virtual void RefreshButton() {}
};
DESCRIBE(BuyABonusButtonBase, BarView, OPERATIONS(OnInitGame))

// Shows the price at the bet. Its blackboard tells by "triggerStatus" whether a click buys at once, and then by
// "_action" what.
class BuyABonusButtonGem : public BuyABonusButtonBase {
    OBJECT(BuyABonusButtonGem)

    static constexpr float EFFECT_INTERVAL_MIN = 6, EFFECT_INTERVAL_MAX = 12;

    Routine TellOfGems() { co_await ShowMessage(StringTableUtils::GetGlobalText("INGAME_BONUS_NOT_ENOUGH_GEMS")); }

protected:
    void SetUp() override {
        BuyABonusButtonBase::SetUp();
        Watch(GetMyGem, &BuyABonusButtonGem::RefreshButton);
        Attract();
    }

    void ReadOffer() override {
        using enum InAppMessageComponentType;
        for (Blackboard* const component : OFFER_COMPONENTS()) {
            const auto type = ReadValue<InAppMessageComponentType>(component, "type");
            if (type != SINGLE_RANGE_BONUS_BUY_BUTTON && type != RANGE_BONUS_BUY_BUTTON) continue;
            oneClickIAMType = type;
            ticketedBonusId = ReadValue<int>(component, "ticketedBonusId");
            bonusInfoList = IAMUtils::GetBonusInfoList(
                ReadValue<int64_t>(component, "minGem"), ReadValue<int64_t>(component, "maxGem"),
                GetWinXNumeratorFromTicketedBonusID(ticketedBonusId), OFFER_GAME_ID());
            return;
        }
    }

    void UpdateValues() override {
        ShowBonusEvent(Root(), PassiveEventManager::GetBonusEventInfo(OFFER_GAME_ID()), {"Base", "Gem Base"});
        RefreshButton();
    }

    void RefreshButton() override {
        const auto offer = std::ranges::find(bonusInfoList, GetBetCredit(), &IAMUtils::BonusInfo::bet);
        const bool hasOffer = offer != bonusInfoList.end();
        SetActive("Base", !hasOffer);
        SetActive("Gem Base", hasOffer);
        Write("triggerStatus", "OnTriggerIAM");
        if (!hasOffer) return;

        int64_t price = offer->gem;
        if (const EventRef sale = PassiveEventManager::GetBonusEventInfo(OFFER_GAME_ID());
            sale && sale->type == EventInfoType::BONUS_SALE)
            price = IAMUtils::RemoveUnitOfDigit(
                NumberUtils::GetSaleNumeratorValue(price, PassiveEventManager::GetEventInfoMultiplierNumerator(sale)));
        SetGlobalText("Gem Base/Price Text", "INGAME_BONUS_BUTTON_GEM_PRICE", price);
        if (!Read<bool>("/values/misc/ENABLE_BAB_ONE_CLICK_PURCHASE", false) || !IsMyGemEnough(price)) return;
        MakeBlackboardGemProduct(*offer, price);
        Write("triggerStatus", "OnPlayBonus");
    }

private:
    void MakeBlackboardGemProduct(const IAMUtils::BonusInfo& offer, int64_t price) const {
        using BlackboardUtils::SetOrCreateValue;
        Blackboard* const action = BlackboardUtils::GetOrCreateBlackboard(&Board(), "action");
        SetOrCreateValue(action, "gameId", OFFER_GAME_ID());
        SetOrCreateValue(action, "ticketedBonusId", ticketedBonusId);
        SetOrCreateValue(action, "bet", offer.bet);
        SetOrCreateValue(action, "extraBet", offer.extraBet);
        SetOrCreateValue(action, "type", ClientModels::ActionType::BUY_BONUS);
        SetOrCreateValue(ProductUtils::MakeBonusProduct(action, "buy_bonus"), "gemPrice", price);
        Write("_action", action);
        Write("type", oneClickIAMType);
    }

    Routine Attract() {
        while (true) {
            GetAnimator()->SetTrigger("Effect");
            co_await Seconds(Random::Range(EFFECT_INTERVAL_MIN, EFFECT_INTERVAL_MAX));
        }
    }

    InAppMessageComponentType oneClickIAMType = InAppMessageComponentType::UNKNOWN;
    int ticketedBonusId = 0;
    std::vector<IAMUtils::BonusInfo> bonusInfoList;
};
DESCRIBE(BuyABonusButtonGem, BuyABonusButtonBase, OPERATIONS(TellOfGems))

// Its prices are only told in the offer that it opens.
class BuyABonusButtonCoin : public BuyABonusButtonBase {
    OBJECT(BuyABonusButtonCoin)

protected:
    void UpdateValues() override {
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
        for (Blackboard* const component : OFFER_COMPONENTS())
            if (numerator == 0) numerator = ReadValue<int64_t>(component, "action/product/eventMultiplierNumerator");
        const bool isSale = Read<bool>("./bonusIamInfo/isSale", false);
        tag.SetActive(isSale || numerator > 100);
        if (tag.IsActive()) Optional("Anchor/Event Tag Area").SetActive(true);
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
