/*
 * Shows the closing sum after a booster: what was bought, the multiplier and the total. SetUp
 * fixes the order: ReadResult fetches the figures, the common texts use them, and ShowTotal
 * chooses the wording. The variants replace one or both of these steps and still fill the same
 * labels through Show. The button and the back key both end in Collect.
 */
#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "state/shop/BonusPrices.h"
#include "views/effects/CoinShower.h"

// What a booster has made of a purchase: what that gave, times the multiplier, is the total.
namespace Korvane::Shopping {

class PopupWheelBoosterTotalResultController : public PopupView {
    OBJECT(PopupWheelBoosterTotalResultController)

protected:
    void SetUp() override {
        if (const auto title = Read<std::string>("titleKey", ""); !title.empty())
            SetGlobalText("Title Area/Text", title);
        ReadResult();
        SetGlobalText("Coin Booster/Text Multiplier", "POPUP_RESULT_COIN_MULTIPLIER_TEXT",
                      GetMultiplierFromNumerator(numerator));
        SetActive("Coin Booster Total Result Vip Point", points > 0);
        SetGlobalText("Coin Booster Total Result Vip Point/Text Vip Point", "POPUP_RESULT_COIN_MULTIPLIER_RP_TEXT",
                      points);
        ShowTotal();
        OnClick("Button Green", &PopupWheelBoosterTotalResultController::Collect);
    }
    void OnBack() override { Collect(); }

    virtual void ReadResult() {
        Blackboard* const result = ShopUtils::GetItemUseResult();
        isGems = ReadValue(result, "itemType", ItemType::UNKNOWN) == ItemType::GEM_BOOSTER;
        // The "orig" fields hold the purchase itself, the others what the booster added: 1000
        // bought and 500 earned make a total of 1500.
        bought = ReadValue<int64_t>(result, isGems ? "origEarnGem" : "origEarnCredit");
        total = bought + ReadValue<int64_t>(result, isGems ? "earnGem" : "earnCredit");
        points = ReadValue<int64_t>(result, "earnRp");
        const double multiplier = ReadValue(result, "multiplier", 1.0);
        // When the result has no numerator, it is worked out from the multiplier. Rounding matters
        // here: with a denominator of 100, 1.15 comes to 114.99... as a double, and cutting it off
        // would give 114 instead of 115. With neither field present the multiplier is 1, so the
        // numerator equals the denominator.
        numerator = ReadValue<int64_t>(result, "multiplierNumerator",
                                       std::llround(multiplier * static_cast<double>(GetGlobalDenominator())));
    }

    virtual void ShowTotal() {
        // PopupWheelBoosterBaseController sets this when the deal has a base bet or scratchers.
        if (Read<bool>("isFromSpinDeal", false)) return ShowBets();
        const char* const amount =
            isGems ? "POPUP_RESULT_COIN_MULTIPLIER_GEM_TEXT" : "POPUP_RESULT_COIN_MULTIPLIER_COIN_TEXT";
        // Gems use one text for both sums, while coins have a separate one for the total.
        Show("POPUP_COIN_MULTIPLIER_COINS_TITLE", GetGlobalText(amount, {bought}),
             "POPUP_COIN_MULTIPLIER_BOOSTER_TITLE",
             GetGlobalText(isGems ? amount : "POPUP_RESULT_COIN_MULTIPLIER_TOTAL_TEXT", {total}));
    }

    void ShowBets() {
        const auto baseBet = Read<int64_t>("baseBet", 0), plainBet = Read<int64_t>("calculateBaseBet", 0);
        // Uses the same rule as GetSegmentValue in the wheel popup, so that both name the same
        // bet. Without a "calculateBaseBet" the base bet is multiplied directly, 200 at ×1.5
        // becoming 300. Otherwise the plain bet is multiplied first and then converted for the
        // game.
        const int64_t bet = plainBet < 1 ? GetMultiplierNumeratorValue(baseBet, numerator)
                                         : IAMUtils::CalculateBet(GetMultiplierNumeratorValue(plainBet, numerator),
                                                                  Read<int>("gameId", 0), {"", false, false});
        constexpr const char* BOOSTER = "POPUP_CONTROL_SPIN_BOOSTER_RESULT_SPINS_TITLE";
        // A deal without coins compares the old bet with the new one. A deal with coins shows the
        // coins bought, then the total together with the new bet.
        if (total < 1)
            Show("POPUP_CONTROL_SPIN_BOOSTER_RESULT_BET_TITLE",
                 GetGlobalText("POPUP_RESULT_COIN_MULTIPLIER_BET_TEXT", {baseBet}), BOOSTER,
                 GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_RESULT_SPIN", {bet}));
        else
            Show("POPUP_CONTROL_SPIN_BOOSTER_RESULT_COINS_TITLE",
                 GetGlobalText("POPUP_RESULT_COIN_MULTIPLIER_COIN_TEXT", {bought}), BOOSTER,
                 GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_RESULT_COIN_SPIN", {total, bet}));
    }

    void Show(const char* boughtTitle, const std::string& boughtText, const char* boosterTitle,
              const std::string& totalText) {
        SetGlobalText("Purchased Coins/Text Title", boughtTitle);
        SetText("Purchased Coins/Text Coin", boughtText);
        SetGlobalText("Coin Booster/Text Title", boosterTitle);
        SetText("Total Result/Text Coin", totalText);
    }

    // The zeros count: a ReadResult that sets only some of these leaves the others as "nothing",
    // which hides the points and the coin shower.
    int64_t bought = 0, total = 0, points = 0, numerator = 0;

private:
    void Collect() {
        // Coins fly only when some were won; gems close without them.
        if (total > 0 && !isGems) CoinShower::Start(*Find("Total Result/Text Coin").GetObject());
        Close();
    }

    bool isGems = false;
};
DESCRIBE(PopupWheelBoosterTotalResultController, PopupView)

class PopupCoinBoosterTotalResultController : public PopupWheelBoosterTotalResultController {
    OBJECT(PopupCoinBoosterTotalResultController)
};
DESCRIBE(PopupCoinBoosterTotalResultController, PopupWheelBoosterTotalResultController)

class PopupScratcherDealBoosterTotalResultController : public PopupWheelBoosterTotalResultController {
    OBJECT(PopupScratcherDealBoosterTotalResultController)

protected:
    // Replaces the whole choice of wording, so "isFromSpinDeal" has no effect here, though the
    // wheel popup sets it for scratchers. Their count grows by the same multiplier as the coins:
    // 10 at ×2 are shown as 20.
    void ShowTotal() override {
        const int64_t scratchers = GetMultiplierNumeratorValue(Read<int>("scratcherCount", 0), numerator);
        Show("POPUP_SCRATCHER_DEAL_BOOSTER_RESULT_COINS_TITLE",
             GetGlobalText("POPUP_RESULT_COIN_MULTIPLIER_COIN_TEXT", {bought}),
             "POPUP_SCRATCHER_DEAL_BOOSTER_RESULT_SCRATCHER_TITLE",
             GetGlobalText("POPUP_SCRATCHER_DEAL_BOOSTER_RESULT_COIN_SCRATCHER", {total, scratchers}));
    }
};
DESCRIBE(PopupScratcherDealBoosterTotalResultController, PopupWheelBoosterTotalResultController)

// That booster is paid with gems, so no purchase tells of it: its blackboard has "baseBet" and "multiplierNumerator".
class PopupGemBabBoosterTotalResultController : public PopupWheelBoosterTotalResultController {
    OBJECT(PopupGemBabBoosterTotalResultController)

protected:
    // The total stays 0, so ShowBets takes its branch without coins and Collect starts no shower.
    void ReadResult() override { numerator = Read<int64_t>("multiplierNumerator", 0); }
    void ShowTotal() override { ShowBets(); }
};
DESCRIBE(PopupGemBabBoosterTotalResultController, PopupWheelBoosterTotalResultController)

}
