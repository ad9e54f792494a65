/*
 * Fills the bonus offers of a message with their bets, prices and tags. A single offer takes its
 * terms from the action on its blackboard. A range clones up to three such offers, writes an
 * action for each onto the clone's own board and runs the clone's Init again whenever the arrows
 * move, so that Init has to bear being repeated. The derived classes only choose between gems and
 * coins: the text keys for a single offer, the list of bets and the type of action for a range.
 */
#include <algorithm>

#include "app/objects/MetaObjectUtils.h"
#include "shop/iam/components/ComponentView.h"
#include "state/games/Bets.h"
#include "state/games/Games.h"
#include "state/inbox/InAppMessages.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/BonusOffers.h"
#include "state/shop/ProductUtils.h"
#include "wire/enums/Notice.h"
#include "wire/messages/Common.h"

// The offers of the open game's bonus, for gems or for coins: at one bet, or at each of a range.
namespace Korvane {

// The bonus at the bet of its component's action.
class IAMBonusControllerBase : public ComponentView {
    OBJECT(IAMBonusControllerBase)

    void Init(const IAMUtils::ComponentViewer& viewer, Blackboard* component) override {
        using BlackboardQueryUtils::ReadValue;
        IAMUtils::Listen(viewer, Find("IAM Purchase Button"), Root(), component);
        const Currency currency = GetCurrency();
        // The terms hang on the action, by which the message finds them again when the button is
        // pressed. So the price asked for is the one shown here.
        const IAMUtils::BonusTerms terms = IAMUtils::ShowBonusTerms(ReadValue<Ref<Blackboard>>(component, "action"));

        SetGlobalText("Bet Text", "IAM_BONUS_BET_TEXT", terms.bet);
        SetGlobalText("IAM Purchase Button/Text", currency.priceKey, terms.price);
        // Without a sale the tag and the former price are hidden; their texts are still written
        // below, but not seen.
        for (const char* const name : {"Sale", "Previous Price Text"}) SetActive(name, terms.salePercent > 0);
        SetGlobalText("Previous Price Text", currency.previousKey, terms.plainPrice);
        SetGlobalText("Sale/Text", currency.saleKey, terms.salePercent);
        ShowMultiplier(terms);
    }

protected:
    struct Currency {
        // Keys of the string table, not texts. The derived classes fill them by position, so their
        // order counts.
        const char *priceKey, *previousKey, *saleKey;
    };
    virtual Currency GetCurrency() const = 0;

private:
    void ShowMultiplier(const IAMUtils::BonusTerms& terms) const {
        for (const char* const name : {"Multiply", "Previous Bet Text"}) SetActive(name, terms.numerator > 0);
        SetGlobalText("Previous Bet Text", "IAM_BONUS_PREVIOUS_BET_TEXT", terms.plainBet);
        // The same numerator is told in one of two ways, as a percentage on top or as a
        // multiplier.
        if (BlackboardQueryUtils::IsBuyABonusEventPercentText())
            SetGlobalText("Multiply/Text", "IAM_BONUS_PERCENT_TEXT",
                          NumberUtils::GetAdditionalPercent(terms.numerator));
        else
            SetGlobalText("Multiply/Text", "IAM_BONUS_MULTIPLY_TEXT",
                          NumberUtils::GetMultiplierFromNumerator(terms.numerator));
    }
};
DESCRIBE(IAMBonusControllerBase, ComponentView)

class IAMBonusControllerGem : public IAMBonusControllerBase {
    OBJECT(IAMBonusControllerGem)

protected:
    Currency GetCurrency() const override {
        return {"IAM_BONUS_GEM_TEXT", "IAM_BONUS_PREVIOUS_GEM_TEXT", "IAM_BONUS_SALE_TEXT"};
    }
};
DESCRIBE(IAMBonusControllerGem, IAMBonusControllerBase)

class IAMBonusControllerCoin : public IAMBonusControllerBase {
    OBJECT(IAMBonusControllerCoin)

protected:
    Currency GetCurrency() const override {
        return {"IAM_BONUS_COIN_TEXT", "IAM_BONUS_PREVIOUS_COIN_TEXT", "IAM_BONUS_COIN_SALE_TEXT"};
    }
};
DESCRIBE(IAMBonusControllerCoin, IAMBonusControllerBase)

// Three bets at a time, beginning with the one that the player plays.
class IAMBonusRangeControllerBase : public ComponentView {
    OBJECT(IAMBonusRangeControllerBase)

    static constexpr int DISPLAY_BONUS_COUNT = 3;

    Ref<SceneObject> item;  // the template of one offer

    // Runs once for each component, unlike the Init of a single offer: it appends clones and takes
    // bonusIndex from where it stands.
    void Init(const IAMUtils::ComponentViewer& shownBy, Blackboard* component) override {
        viewer = shownBy;
        range = component;
        bonusInfoList = GetOffers(component);
        const int count = static_cast<int>(bonusInfoList.size());
        // The last place where the row may begin and still be full: 7 offers give 4, while 3 or
        // fewer give 0 and no arrows.
        maxIndex = std::max(count - DISPLAY_BONUS_COUNT, 0);
        // Counts on bets in rising order. With bets of 100 to 500 in steps of 100, maxIndex is 2:
        // a player at 250 moves on to 200 and stops before 300, so 200, 300 and 400 are shown. At
        // 500 the limit stops it at 300, which keeps the row full.
        while (bonusIndex < maxIndex && bonusInfoList[bonusIndex + 1].bet <= BlackboardQueryUtils::BetCredit())
            ++bonusIndex;
        // With two offers only two clones are made, so Refresh never reads past the end of the
        // list.
        for (int i = 0; i < std::min(count, DISPLAY_BONUS_COUNT); ++i)
            iamBonusList.push_back(Clone(*item, Find("IAM Bonus Area").GetObject()).Get<IAMBonusControllerBase>());
        for (const char* const arrow : {"Arrow Button Left", "Arrow Button Right"}) SetActive(arrow, maxIndex > 0);
        if (!viewer.isPreview) {
            OnClick("Arrow Button Left", &IAMBonusRangeControllerBase::OnClickLeft);
            OnClick("Arrow Button Right", &IAMBonusRangeControllerBase::OnClickRight);
        }
        Refresh();
    }

    void OnClickLeft() { Move(-DISPLAY_BONUS_COUNT); }
    void OnClickRight() { Move(DISPLAY_BONUS_COUNT); }

protected:
    virtual std::vector<IAMUtils::BonusInfo> GetOffers(Blackboard* component) const = 0;
    virtual ClientModels::ActionType GetActionType() const = 0;

private:
    void Move(int steps) {
        // With 7 offers, a step right from 3 would give 6 and is held at 4, so the last row may
        // repeat some offers. Left from 4 leads to 1, and then to 0.
        bonusIndex = std::clamp(bonusIndex + steps, 0, maxIndex);
        Refresh();
    }

    void Refresh() {
        Find("Arrow Button Left").SetBool(bonusIndex > 0);
        Find("Arrow Button Right").SetBool(bonusIndex < maxIndex);
        for (int index = bonusIndex; IAMBonusControllerBase* const offer : iamBonusList) {
            Blackboard* const data = BlackboardUtils::GetOrCreateBlackboard(&offer->Board(), "offer");
            // Has to come before Init, which reads the action from this board. The board is
            // reused, so each move overwrites the offer that the clone showed before.
            IAMUtils::MakeBonusAction(data, range, bonusInfoList[index++], GetActionType());
            offer->Init(viewer, data);
        }
    }

    IAMUtils::ComponentViewer viewer{};
    // Kept with the viewer beyond Init, since each move of the arrows makes the actions anew from
    // them.
    Ref<Blackboard> range;
    std::vector<IAMUtils::BonusInfo> bonusInfoList;
    std::vector<Ref<IAMBonusControllerBase>> iamBonusList;
    int bonusIndex = 0, maxIndex = 0;
};
DESCRIBE(IAMBonusRangeControllerBase, ComponentView, FIELDS(item), OPERATIONS(OnClickLeft, OnClickRight))

class IAMBonusRangeControllerGem : public IAMBonusRangeControllerBase {
    OBJECT(IAMBonusRangeControllerGem)

protected:
    std::vector<IAMUtils::BonusInfo> GetOffers(Blackboard* component) const override {
        return IAMUtils::GetBonusInfoList(component);
    }
    ClientModels::ActionType GetActionType() const override { return ClientModels::ActionType::BUY_BONUS; }
};
DESCRIBE(IAMBonusRangeControllerGem, IAMBonusRangeControllerBase)

class IAMBonusRangeControllerCoin : public IAMBonusRangeControllerBase {
    OBJECT(IAMBonusRangeControllerCoin)

protected:
    std::vector<IAMUtils::BonusInfo> GetOffers(Blackboard* component) const override {
        using BlackboardQueryUtils::ReadValue;
        // The coin offers are found by the limits and the game that the component names, while the
        // gem list is given the whole component.
        return IAMUtils::GetCoinBonusInfoList(ReadValue<int64_t>(component, "minCoin"),
                                              ReadValue<int64_t>(component, "maxCoin"),
                                              ReadValue<int>(component, "gameId"));
    }
    ClientModels::ActionType GetActionType() const override { return ClientModels::ActionType::BUY_COIN_BONUS; }
};
DESCRIBE(IAMBonusRangeControllerCoin, IAMBonusRangeControllerBase)

}
