#include "slot/machine/symbols/CoinSymbolBehaviour.h"

#include "blackboard/BlackboardUtils.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

int64_t CoinSymbolBehaviour::GetBet() {
    const auto baseBet = BlackboardUtils::FindVariable<int64_t>("./game/symbolCoinBaseBet");
    return baseBet ? *baseBet : BlackboardUtils::FindValue<int64_t>("./betCredit");
}

std::string CoinSymbolBehaviour::TextOf(double coinValue) {
    if (coinValue < 0) return MachineText(fmt::format("JACKPOT_{}", static_cast<int>(-coinValue) - 1));
    return FormatUtility::SimpleNumberFormat(std::llrint(coinValue * static_cast<double>(GetBet())));
}

void CoinSymbolBehaviour::OnEntry() {
    const Value* const named = FindCustomData("index");
    const auto index = static_cast<size_t>(named ? named->To<int>() : Random::Range(0, int(coinValues.size())));
    look().text->SetText(index < coinValues.size() ? TextOf(coinValues[index]) : "");
    TableSymbolBehaviour::OnEntry();
}

DESCRIBE(CoinSymbolBehaviour, TableSymbolBehaviour, FIELDS(coinValues))

}
