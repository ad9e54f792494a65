/*
 * Works out how much the time bonus pays and when it's due next, from the shared state and the
 * running event.
 */
#include "lobby/bonus/TimeBonus.h"

#include "state/Lists.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

std::optional<int64_t> TimeBonusUtils::GetCoins(int level, int tier, int64_t eventNumerator) {
    if (!StateValue<Ref<Blackboard>>{"/values/timeBonus"}()) return {};
    // The event multiplies the tier's and level's coins first, and the lounge multiplies what
    // comes out of that.
    return NumberUtils::GetMultiplierNumeratorValue(
        NumberUtils::GetMultiplierNumeratorValue(TierUtils::GetTimeBonusCoins(tier, level), eventNumerator),
        GetVIPLoungeVelmoraRewardActiveNumerator("LOBBY_BONUS"));
}

int64_t TimeBonusUtils::GetDueTimestamp() {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::TIME_BONUS_COOLTIME);
    const auto* const shorter = event ? event->constraints.As<ClientModels::EventDataTimeBonusCooltime>() : nullptr;
    // The event's minutes replace the usual wait instead of being taken off it: with 30, the bonus
    // is due 30 minutes after the last collection.
    return StateValue<int64_t>{"/lastCollectTimestamp"}() +
           (shorter ? shorter->cooltimeMin * TimeUtils::ONE_MIN_MS : StateValue<int64_t>{"/timeBonusCooltime"}());
}

}
