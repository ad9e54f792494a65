/*
 * Fills a message component that offers a bonus at about the player's current bet, and adds a gem
 * pack when the player's gems don't cover the price. Init runs the whole path: it chooses an
 * offer, has its terms written to the "offer" board, compares the price with the gems held, and
 * picks a pack if needed. The click handler hands over that same board, so the pack written to it
 * later travels with the click. The gem event held in gemEventInfo feeds the pack choice, the
 * amounts shown, the badge and the stored event ID.
 */
#include <algorithm>

#include "core/text/TextsFrom.h"
#include "shop/iam/components/ComponentView.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/games/Bets.h"
#include "state/games/Games.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/BonusOffers.h"
#include "state/shop/Shops.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Notice.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Common.h"

namespace Korvane {

// The bonus at the player's bet. To who lacks gems for it, it first sells the smallest pack that is enough: that is its
// offer's "gemPack".
class IAMBonusAutoBalanceController : public ComponentView {
    OBJECT(IAMBonusAutoBalanceController)

    StringTableType tableType = StringTableType::Global;

    void Init(const IAMUtils::ComponentViewer& viewer, Blackboard* component) override {
        const StringTableUtils::TextsFrom texts(tableType);
        // Hidden first because ShowBadge only ever turns it on.
        SetActive("Sale", false);
        const auto offers = IAMUtils::GetBonusInfoList(component);
        Root().SetActive(!offers.empty());
        if (offers.empty()) return;
        // The search needs the offers in ascending order of bet and finds the first that is not
        // below the current bet. With bets 100, 200 and 500, a bet of 150 takes 200. A bet of 600
        // reaches the end, so the last offer is used, which exists because an empty list has
        // returned above.
        const auto reaching =
            std::ranges::lower_bound(offers, BlackboardQueryUtils::BetCredit(), {}, &IAMUtils::BonusInfo::bet);
        Blackboard* const offer = BlackboardUtils::GetOrCreateBlackboard(&Board(), "offer");
        const IAMUtils::BonusTerms terms = IAMUtils::ShowBonusTerms(
            IAMUtils::MakeBonusAction(offer, component, reaching == offers.end() ? offers.back() : *reaching,
                                      ClientModels::ActionType::BUY_BONUS));
        IAMUtils::Listen(viewer, Find("IAM PlayNow Button"), Root(), offer);

        const int64_t lacking = terms.price - BlackboardQueryUtils::GetMyGem();
        Blackboard* const pack = lacking > 0 ? ChoosePack(lacking) : nullptr;
        // At a price of 500 with 300 gems, 200 are lacking: a pack giving 250 still counts as
        // playing now, while one giving 150 turns the button into a purchase only.
        const bool plays = lacking <= 0 || (pack && GetEventGem(pack) >= lacking);
        SetGlobalText("IAM PlayNow Button/Text",
                      plays ? "IAM_AUTO_BALANCE_BUTTON_PLAY_NOW" : "IAM_AUTO_BALANCE_BUTTON_BUY_NOW");
        ShowBet(terms);
        // Taken both when the gems suffice and when no pack was found; only the bonus price is
        // shown then, and no pack is stored.
        if (!pack) return SetGlobalText("Gem Type", "IAM_BONUS_GEM_TEXT", terms.price);
        BlackboardUtils::SetOrCreateValue(offer, "gemPack", Ref(pack));
        BlackboardUtils::SetOrCreateValue(offer, "gemEventID", IdOf(gemEventInfo));
        ShowPack(pack);
    }

private:
    // Gems with the tier multiplier but without the event; GetEventGem applies the event on top of
    // this.
    static int64_t GetPlainGem(Blackboard* pack) {
        using namespace BlackboardQueryUtils;
        return TierUtils::GetCurrentTierMultiplierValue(
            ReadValue<int64_t>(GetItemFromProduct(pack, ClientModels::ItemType::GEM), "gem"));
    }
    int64_t GetGemNumerator() const { return PassiveEventManager::GetEventInfoMultiplierNumerator(gemEventInfo); }
    int64_t GetEventGem(Blackboard* pack) const {
        return NumberUtils::GetMultiplierNumeratorValue(GetPlainGem(pack), GetGemNumerator());
    }

    // The last one where none is enough.
    Blackboard* ChoosePack(int64_t lacking) const {
        using namespace BlackboardQueryUtils;
        // If 200 gems are lacking and the packs give 100, 250 and 220 in that order, `enough` goes
        // from 250 to 220. If 300 are lacking, none qualifies and the last listed is returned,
        // whatever its size. Of equal packs the earlier one stays, and without gem packs the
        // result is null.
        Blackboard *enough = nullptr, *last = nullptr;
        for (Blackboard* const group : GetShopProductGroups(ClientModels::ShopType::GEM_BAB))
            for (Blackboard* const pack : GetProductList(group)) {
                if (!GetItemFromProduct(pack, ClientModels::ItemType::GEM)) continue;
                last = pack;
                if (GetEventGem(pack) >= lacking && (!enough || GetEventGem(pack) < GetEventGem(enough))) enough = pack;
            }
        return enough ? enough : last;
    }

    void ShowBet(const IAMUtils::BonusTerms& terms) const {
        // Equal bets mean that nothing raises the bet, so a single number is shown and the badge
        // stays off.
        if (terms.bet == terms.plainBet)
            return SetGlobalText("Bet Text", "IAM_AUTO_BALANCE_TOTAL_COIN_TEXT", terms.bet);
        SetGlobalText("Bet Text", "IAM_AUTO_BALANCE_EVENT_TOTAL_COIN_TEXT", terms.plainBet, terms.bet);
        ShowBadge(terms.numerator, BlackboardQueryUtils::IsBuyABonusEventPercentText(),
                  "IAM_AUTO_BALANCE_BADGE_MULTIPLY_BET_TEXT");
    }

    void ShowPack(Blackboard* pack) const {
        const auto price = BlackboardQueryUtils::ReadValue<double>(pack, "price");
        if (!gemEventInfo)
            return SetGlobalText("Gem Type", "IAM_AUTO_BALANCE_TOTAL_GEM_TEXT", GetPlainGem(pack), price);
        SetGlobalText("Gem Type", "IAM_AUTO_BALANCE_EVENT_TOTAL_GEM_TEXT", GetPlainGem(pack), GetEventGem(pack), price);
        // Shares the "Sale" badge with ShowBet. Init calls this one later, so when both apply the
        // gem badge text is the one that remains.
        ShowBadge(GetGemNumerator(), BlackboardQueryUtils::IsShopEventPercentText(ClientModels::ShopType::GEM),
                  "IAM_AUTO_BALANCE_BADGE_MULTIPLY_TEXT");
    }

    void ShowBadge(int64_t numerator, bool inPercent, const char* multiplierKey) const {
        SetActive("Sale", true);
        if (inPercent)
            SetGlobalText("Sale/Text", "IAM_AUTO_BALANCE_BADGE_PERCENT_MORE_TEXT",
                          NumberUtils::GetAdditionalPercent(numerator));
        else SetGlobalText("Sale/Text", multiplierKey, NumberUtils::GetMultiplierFromNumerator(numerator));
    }

    // Looked up once when the object is made, so that every amount in one Init uses the same
    // event.
    EventRef gemEventInfo =
        PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::GEM_BAB_SHOP_EVENT_MULTIPLY);
};
DESCRIBE(IAMBonusAutoBalanceController, ComponentView, FIELDS(tableType))

}
