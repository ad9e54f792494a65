#include "lobby/bonus/TimeBonus.h"

#include "state/Lists.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

std::optional<int64_t> TimeBonusUtils::GetCoins(int level, int tier, int64_t eventNumerator) {
    Blackboard* const values = StateValue<Ref<Blackboard>>{"/values/timeBonus"}();
    if (!values) return {};
    int64_t coins = FreebieLevelUtils::GetLevelMultiplierNumeratorValue(
        TierUtils::GetTierFractionCoin(ReadValue<int64_t>(values, "BASE_CREDIT"), tier),
        FreebieLevelUtils::FreebieType::TIME_BONUS);
    if (const int factor = ReadValue<int>(values, "SPECIAL_BONUS_LEVEL_FACTOR"); factor != 0)
        coins += int64_t{level - 1} * ReadValue<int>(values, "BONUS_LEVEL_MULTIPLIER") +
                 int64_t{level / factor} * ReadValue<int>(values, "SPECIAL_BONUS_CREDIT");
    return NumberUtils::GetMultiplierNumeratorValue(NumberUtils::GetMultiplierNumeratorValue(coins, eventNumerator),
                                                    GetVIPLoungeVelmoraRewardActiveNumerator("LOBBY_BONUS"));
}

int64_t TimeBonusUtils::GetDueTimestamp() {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::TIME_BONUS_COOLTIME);
    const auto* const shorter = event ? event->constraints.As<ClientModels::EventDataTimeBonusCooltime>() : nullptr;
    return StateValue<int64_t>{"/lastCollectTimestamp"}() +
           (shorter ? shorter->cooltimeMin * TimeUtils::ONE_MIN_MS : StateValue<int64_t>{"/timeBonusCooltime"}());
}

}
