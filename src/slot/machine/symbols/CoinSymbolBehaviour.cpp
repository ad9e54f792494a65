/*
 * Settles what a coin is worth and writes it as text. OnEntry takes the wait and the coin index
 * from the symbol's custom data, or draws an index, and GetShownWorth picks the first that applies
 * of wait, spins, jackpot, coin and credit. CountDown and Recount renew the text later without a
 * new entry, so they rely on what OnEntry stored.
 */
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

#include "blackboard/BlackboardUtils.h"
#include "core/random/RandomUtils.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

int64_t CoinSymbolBehaviour::GetBet() {
    const auto baseBet = BlackboardUtils::FindVariable<int64_t>("./game/symbolCoinBaseBet");
    return baseBet ? *baseBet : BlackboardUtils::FindValue<int64_t>("./betCredit");
}

std::string CoinSymbolBehaviour::TextOf(double coinValue) {
    // The jackpots count from zero in their keys: -1 gives JACKPOT_0 and -3 gives JACKPOT_2.
    if (coinValue < 0) return MachineText(fmt::format("JACKPOT_{}", static_cast<int>(-coinValue) - 1));
    return FormatUtility::SimpleNumberFormat(std::llrint(coinValue * static_cast<double>(GetBet())));
}

int CoinSymbolBehaviour::DrawCoinIndex() const {
    // With -1 GetShownWorth passes over the coins and falls through to the credit, which is empty
    // if there is none.
    if (paysOnBoard && !*Noted<bool>("isRespin")) return -1;
    if (!weights.empty()) return RandomUtils::WeightRandom(RandomUtils::GetAccumulatedWeightList(weights));
    return Random::Range(0, static_cast<int>(coinValues.size()));
}

void CoinSymbolBehaviour::CountDown() {
    // From 1 this shows "0", and only the next Recount or ShowWorth puts the worth in its place.
    if (waits > 0) look().text->SetText(std::to_string(--waits));
}

void CoinSymbolBehaviour::Recount() {
    look().text->SetText(GetShownWorth());
    Enter("Hit");
}

void CoinSymbolBehaviour::OnEntry() {
    waits = CustomNumber("waits");
    // A credit without an index must leave -1 here, because any index from 0 up would be shown
    // instead of it.
    coinIndex = FindCustomData("credit") ? CustomNumber("index", -1) : CustomNumber("index", DrawCoinIndex());
    ShowWorth();
    TableSymbolBehaviour::OnEntry();
}

void CoinSymbolBehaviour::OnStopEffect() {
    TableSymbolBehaviour::OnStopEffect();
    if (CustomNumber("jackpot", -1) >= 0) Enter("Jackpot");
}

std::string CoinSymbolBehaviour::GetShownWorth() const {
    if (waits > 0) return std::to_string(waits);
    if (const int spins = CustomNumber("spins"); spins > 0 && !spinsText.empty())
        return MachineText(spinsText, {spins});
    if (const int jackpot = CustomNumber("jackpot", -1); jackpot >= 0) {
        const int times = CustomNumber("times", 1);
        return TextOf(-1 - jackpot) + (times > 1 ? fmt::format(" X{}", times) : "");
    }
    // An index past the end of the list shows nothing, even where there is a credit.
    if (coinIndex >= 0) return coinIndex < std::ssize(coinValues) ? TextOf(coinValues[coinIndex]) : "";
    const Value* const credit = FindCustomData("credit");
    if (!credit || credit->To<int64_t>() == 0) return "";
    return creditText.empty() ? FormatUtility::SimpleNumberFormat(credit->To<int64_t>())
                              : MachineText(creditText, {credit->To<int64_t>()});
}

DESCRIBE(CoinSymbolBehaviour, TableSymbolBehaviour, FIELDS(creditText, spinsText, coinValues, weights, paysOnBoard),
         OPERATIONS(CountDown, Recount))

}
