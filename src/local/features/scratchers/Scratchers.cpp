/*
 * Turns the promise of a scratch card into a printed card and its pay, or into letters in the
 * inbox. A promise holds the rule, the top prize and the multiplier from the player's level.
 * GiveScratcher prints it through PrintScratcher, which finds the printing function in RULES, and
 * then pays the credit. SendScratchers puts promises into letters instead, and BoostScratchers
 * uses it to add cards to an earlier deal.
 */
#include "local/features/scratchers/Scratchers.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/scratchers/CardPrinter.h"
#include "local/features/shop/Purchases.h"

// Scratch cards as rewards. What one wins is paid when it is opened, so nothing is lost with a card that the player
// doesn't see to its end.
namespace Korvane::Local {

namespace {

using Rule = RewardScratcherRule;
using PrintRule = void (*)(CardPrinter&);

// Searched by PrintScratcher for the rule in the promise. A rule without a row here gives a blank
// card and a warning, so a new rule needs its row as well as its function.
constexpr std::pair<Rule, PrintRule> RULES[] = {
    {Rule::INSTANT_CASH_DEFAULT, PrintInstantCash},
    {Rule::INSTANT_CASH_WIN_IT_ALL, PrintInstantCashWinItAll},
    {Rule::WINNING_NUMBERS_DEFAULT, PrintWinningNumbers},
    {Rule::WINNING_NUMBERS_MULTIPLIER, PrintWinningNumbersWithMultipliers},
    {Rule::WINNING_NUMBERS_DYNAMIC_ROWS, PrintWinningNumbersInRows},
    {Rule::WINNING_NUMBERS_GLOBAL_MULTIPLIER, PrintMultipliedWinningNumbers},
    {Rule::DICE, PrintDice},
    {Rule::MATCH_THREE_ROW, PrintThreeInARow},
    {Rule::MATCH_THREE_PRIZE, PrintThreePrizes},
    {Rule::POKER_DEFAULT, PrintPoker},
    {Rule::POKER_MULTIPLIER, PrintMultipliedPoker},
    {Rule::BINGO_DEFAULT, PrintBingo},
    {Rule::BINGO_MULTIPLIER, PrintMultipliedBingo},
    {Rule::KENO_STEPPED, PrintKenoSteps},
    {Rule::KENO_STEPPED_MULTIPLIER, PrintMultipliedKenoSteps},
    {Rule::KENO_CUBE_SMALL, PrintSmallKenoCube},
    {Rule::KENO_CUBE_BIG, PrintBigKenoCube},
    {Rule::KENO_GENERAL, PrintKenoColumns},
    {Rule::LADDER, PrintLadder},
    {Rule::LADDER_BONUS, PrintLadderWithBonus},
    {Rule::LADDER_MULTIPLIER, PrintMultipliedLadder},
};

// The catalogue lists the kinds by the names of the enum. A number without a name gives an empty
// key.
std::string_view GetKey(ScratcherName name) {
    for (const auto& [key, number] : EnumNames(name))
        if (number == static_cast<int64_t>(name)) return key;
    return {};
}

// Null for one that the catalogue doesn't have.
const Json& FindKind(const Call& call, ScratcherName name) {
    return call.catalogue["scratchers"]["kinds"][GetKey(name)];
}

// The prizes are printed without the level's multiplier, and the sum is raised afterwards: 2,000
// at 150 becomes 3,000. A numerator below 100, such as one that was not set, counts as 100, so it
// can't shrink the win. The raised sum is both reported in the card and paid.
RewardResultScratcher GiveScratcher(Call& call, const RewardInfoValueScratcher& promise) {
    RewardResultScratcher card = PrintScratcher(call, promise);
    Earn(call, card.credit = Hundredths(card.credit, std::max<int64_t>(promise.scratcherMultiplierNumerator, 100)));
    return card;
}

// Prints and pays nothing yet. Each letter holds a promise of its own.
RewardResultScratcherForInbox GiveScratchers(Call& call, const RewardInfoValueScratcherForInbox& promise) {
    SendScratchers(call, promise.scratcherName, promise.count, RewardCauseType::PURCHASE_BONUS_REWARD);
    return {.count = promise.count, .scratcherName = promise.scratcherName};
}

// The booster of a deal of cards brings more of them.
void BoostScratchers(Call& call, const Purchase& booster) {
    // Stays 0 unless a booster's wheel was turned for this purchase.
    if (booster.boostNumerator == 0) return;
    const auto deal = FindPurchase(call, booster.order.targetPurchaseId);
    if (!deal) return;
    // Sends the difference, as the deal has already brought its own cards. Ten cards at 250 make
    // 25, so 15 more are sent.
    for (const RewardResult& reward : deal->rewards)
        if (const auto* const cards = reward.rewardResult.As<RewardResultScratcherForInbox>())
            SendScratchers(call, cards->scratcherName,
                           static_cast<int>(Hundredths(cards->count, booster.boostNumerator)) - cards->count,
                           RewardCauseType::PURCHASE_BONUS_REWARD);
}

const RewardKinds SCRATCHER_REWARDS{{RewardType::SCRATCHER, GiveScratcher},
                                    {RewardType::SCRATCHER_FOR_INBOX, GiveScratchers, RewardRow::BY_INBOX}};
// Has no check of its own before a purchase, just the step that follows it.
const PurchaseRule SCRATCHER_BOOSTERS{nullptr, BoostScratchers};

}

RewardInfo PromiseScratcher(const Call& call, ScratcherName name) {
    const Json& kind = FindKind(call, name);
    auto promise = FromJson<RewardInfoValueScratcher>(
        Json::Object{{"scratcherRule", kind["rule"]}, {"maxWinCredit", kind["top"]}, {"version", 1}});
    // The level is applied when the card is promised. One that is opened later keeps this
    // multiplier, even if the player has risen since.
    promise.scratcherMultiplierNumerator = WithLevel(call, 100, "scratcher");
    promise.scratcherName = name;
    return {.type = RewardType::SCRATCHER, .value = promise};
}

// Moves the multiplier into the top prize and sets it back to 100, so that GiveScratcher doesn't
// apply it a second time. A top prize of 10,000 at 150 becomes 15,000 at 100.
RewardInfo PromiseGrownScratcher(const Call& call, ScratcherName name) {
    RewardInfo promise = PromiseScratcher(call, name);
    auto& card = *promise.value.As<RewardInfoValueScratcher>();
    card.maxWinCredit = Hundredths(card.maxWinCredit, std::exchange(card.scratcherMultiplierNumerator, 100));
    return promise;
}

// Rule and top prize come from the promise, the remaining numbers from the catalogue as it is now.
RewardResultScratcher PrintScratcher(const Call& call, const RewardInfoValueScratcher& promise) {
    const ScratcherName name = promise.scratcherName;
    const Json& kind = FindKind(call, name);
    const auto* const found = std::ranges::find(RULES, promise.scratcherRule, &std::pair<Rule, PrintRule>::first);
    if (kind.IsNull() || found == std::end(RULES)) {
        Engine::Log::Warning("There is no scratch card {}.", static_cast<int>(name));
        // Just the name is set, so no prize is printed for it.
        return {.scratcherName = name};
    }
    // The printing function fills this printer's card with symbols, prizes and info, and Finish
    // returns the result. Name and rule are set here because the printing functions in RULES are
    // handed the printer alone.
    CardPrinter printer(call.chance, kind, promise.maxWinCredit);
    printer.card.scratcherName = name;
    printer.card.scratcherRule = promise.scratcherRule;
    found->second(printer);
    return printer.Finish();
}

// One letter for each card. A count of zero or less sends nothing, which BoostScratchers can bring
// about with a numerator of 100 or less.
void SendScratchers(Call& call, ScratcherName name, int count, RewardCauseType cause) {
    const Json& letter = call.catalogue["scratchers"]["letter"];
    // The same for equal names, whatever the cause they were sent for.
    const std::string group = fmt::format("scratchers/of/{}", static_cast<int>(name));  // which share a row there
    for (int i = 0; i < count; ++i)
        SendToInbox(call, {.title = letter["title"].Text(),
                           .message = letter["message"].Text(),
                           .type = InboxTypes::REWARD,
                           .extraData = InboxExtraDataReward{.reward = PromiseScratcher(call, name), .groupId = group},
                           .rewardCauseType = cause});
}

}
