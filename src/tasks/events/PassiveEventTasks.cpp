/*
 * Graph actions that look up a timed event by its type and spread its id, times and multiplier
 * over graph variables. Most build a RunningEvent, which reads the values once, so the actions
 * needn't test for a missing event themselves. Some also publish the id, or the id and the
 * multiplier, on the main blackboard. The last three actions work differently: two save one event
 * as a board under saveEventInfo and hand it back, and one looks up the bonus event of a game.
 */
#include "copiers/ClientAPI2Blackboard.h"
#include "state/PassiveEventManager.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/Shops.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

// Whether one of the server's timed events runs, and what it brings. Ids and multipliers also go to the main
// blackboard, where the requests that name an event find them.
namespace Korvane::MetaTasks {

namespace {

// The active event of a type. Where there is none it multiplies by one, and all else is 0.
struct RunningEvent {
    explicit RunningEvent(EventInfoType type) : info(PassiveEventManager::GetActiveEventInfo(type)) {}
    // Stands for no event. The booster actions use it to fill their outputs without a lookup.
    RunningEvent() = default;

    // As "nameEventID" and "nameEventMultiplier".
    const RunningEvent& Publish(const Text& name) const {
        // The name is a prefix: "expBoost" gives expBoostEventID and expBoostEventMultiplier. Both
        // are also set without an event, so an id of 0 and a multiplier of one replace those of an
        // event that has ended.
        SetMain(name + "EventID", id);
        SetMain(name + "EventMultiplier", multiplier);
        return *this;
    }

    // Has to stay the first member: the ones below are initialized from it, in the order they are
    // declared.
    EventRef info;
    int id = IdOf(info);
    int64_t start = info ? info->startTimestamp : 0, end = info ? info->endTimestamp : 0;
    int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(info);
    double multiplier = PassiveEventManager::GetEventInfoViewMultiplier(info);
};

}

ACTION(GetChallengeClaimPassiveEventBB, "Challenge Claim Multply Event", Out<int> id, Out<double> mutliplier,
       Out<int64_t> multiplierNumerator, Out<int64_t> startTimestamp, Out<int64_t> endTimestamp) {
    // Publish returns a reference to the temporary, which is gone after this statement, so event
    // has to be a copy and not a reference. The same goes for the other actions that publish this
    // way.
    const auto event = RunningEvent(EventInfoType::CHALLENGE_CLAIM_MULTIPLY).Publish("challengeClaim");
    id = event.id;
    mutliplier = event.multiplier;
    multiplierNumerator = event.numerator;
    startTimestamp = event.start;
    endTimestamp = event.end;
};

// The wheels share one body and differ in the event type. Both publish under "dailyWheel", so the
// main blackboard holds the result of whichever ran last. Without an event the badge isn't marked
// as hidden.
#define WHEEL_EVENT_ACTION(name_, caption_, type_)                                                     \
    ACTION(name_, caption_, Out<int> id, Out<bool> isHideBadge, Out<double> mutliplier,                \
           Out<int64_t> mutliplierNumerator, Out<int64_t> startTimestamp, Out<int64_t> endTimestamp) { \
        const auto event = RunningEvent(EventInfoType::type_).Publish("dailyWheel");                   \
        id = event.id;                                                                                 \
        isHideBadge = event.info && event.info->hideBadge;                                             \
        mutliplier = event.multiplier;                                                                 \
        mutliplierNumerator = event.numerator;                                                         \
        startTimestamp = event.start;                                                                  \
        endTimestamp = event.end;                                                                      \
    }
WHEEL_EVENT_ACTION(GetDailyWheelPassiveEventBB, "Daily Wheel Multply Event", DAILY_WHEEL_MULTIPLY);
WHEEL_EVENT_ACTION(GetDailyBonusWheelPassiveEventBB, "Daily Bonus Wheel Multply Event", DAILY_WHEEL_MULTIPLY_FREEBIE);

ACTION(GetExpBoostPassiveEventBB, "Exp Boost Event", Out<int> id, Out<double> mutliplier, Out<int64_t> endTimestamp) {
    const auto event = RunningEvent(EventInfoType::EXP_MULTIPLY).Publish("expBoost");
    id = event.id;
    mutliplier = event.multiplier;
    endTimestamp = event.end;
};

ACTION(GetTimeBonusPassiveEventBB, "TimeBonus Event", Out<int> id, Out<double> mutliplier, Out<int64_t> endTimestamp,
       Out<int64_t> multiplierNumerator) {
    const RunningEvent event(EventInfoType::TIME_BONUS);
    // Sets the output and the main blackboard in one go. Unlike Publish, this leaves the
    // multiplier out of the main blackboard.
    SetMain("timeBonusEventID", id = event.id);
    mutliplier = event.multiplier;
    endTimestamp = event.end;
    multiplierNumerator = event.numerator;
};

ACTION(GetScratcherPassiveEvent, "Scratcher Passive Event", Out<int> id, Out<int64_t> endTimestamp,
       Out<int64_t> multiplierNumerator, Out<int64_t> multiplierPercent) {
    const RunningEvent event(EventInfoType::COLLECTING_GAME_CHEST_DROP_RATE_MULTIPLY);
    SetMain("collectingGameChestDropRateMultiplyEventId", id = event.id);
    endTimestamp = event.end;
    multiplierNumerator = event.numerator;
    // The part above the plain rate: if the denominator were 100, a numerator of 150 would give
    // 50.
    multiplierPercent = event.numerator - NumberUtils::GetGlobalDenominator();
};

ACTION(GetLPBoostPassiveEventBB, "LP Boost Passive Event", Out<int> id, Out<int64_t> endTimestamp) {
    // Nothing goes to the main blackboard here, so the graph's own outputs are the only result.
    const RunningEvent event(EventInfoType::LP_BOOST);
    id = event.id;
    endTimestamp = event.end;
};

ACTION(GetLuckyFivePassiveEventBB, "Lucky Five Passive Event", Out<int> id, Out<int64_t> endTimestamp) {
    const RunningEvent event(EventInfoType::LUCKY_FIVE);
    id = event.id;
    endTimestamp = event.end;
};

ACTION(GetPotOfGoldSalePassiveEventBB, "Pot of gold Sale Event", Out<int> id, Out<int> productIndex,
       Out<int64_t> endTimestamp, Out<int> salePercent) {
    const RunningEvent event(EventInfoType::PIGGY_BANK_SALE);
    id = event.id;
    // Stored before salePercent, which is looked up by this index.
    productIndex = PassiveEventManager::GetEventInfoIndex(event.info);
    endTimestamp = event.end;
    // Without an event there is no valid index to look up, so the sale is 0 percent.
    salePercent = event.info ? GetPotOfGoldSalePercent(productIndex.Get()) : 0;
};

ACTION(GetFreeCoinBoosterPassiveEventBB, "Free Coin Booster Event", EventInfoType eventType, Text keyValue, Out<int> id,
       Out<int64_t> startTimestamp, Out<int64_t> endTimestamp) {
    const RunningEvent event(eventType);
    // keyValue is the whole key, with nothing appended, unlike the prefix that Publish takes.
    SetMain(keyValue, id = event.id);
    startTimestamp = event.start;
    endTimestamp = event.end;
};

ACTION(GetPassiveEventBB, "Get {0} Passive Event", EventInfoType eventType, Text savePath, Out<int> saveAsID,
       Out<int64_t> saveAsEndTimestamp) {
    const RunningEvent event(eventType);
    saveAsID = event.id;
    saveAsEndTimestamp = event.end;
    // The path is optional; when it is empty the id goes to the output alone.
    if (!savePath.empty()) SetMain(savePath, event.id);
};

// An event that multiplies all of a booster's segments wins over one that raises the least.
#define BOOSTER_EVENT_ACTION(name_, caption_, key_, all_, least_)                                           \
    ACTION(name_, caption_, Out<int> id, Out<int> minMultiplierEventID, Out<int> allMultiplierEventID,      \
           Out<double> mutliplier, Out<int64_t> startTimestamp, Out<int64_t> endTimestamp,                  \
           Out<EventInfoType> eventInfoType) {                                                              \
        const auto all = RunningEvent(EventInfoType::all_).Publish(key_ "AllMultiplier");                   \
        const auto least = (all.info ? RunningEvent() : RunningEvent(EventInfoType::least_)).Publish(key_); \
        const RunningEvent& event = all.info ? all : least;                                                 \
        id = event.id;                                                                                      \
        minMultiplierEventID = least.id;                                                                    \
        allMultiplierEventID = all.id;                                                                      \
        mutliplier = event.multiplier;                                                                      \
        startTimestamp = event.start;                                                                       \
        endTimestamp = event.end;                                                                           \
        eventInfoType = event.info ? event.info->type : EventInfoType::UNKNOWN;                             \
    }
// The key has to be a string literal, as the macro joins "AllMultiplier" to it. An event for all
// segments shows up as coinBoosterAllMultiplierEventID; the other type isn't looked up then, and
// coinBoosterEventID is set to 0. At most one of the two id outputs therefore belongs to an event,
// and eventInfoType tells which type it was.
BOOSTER_EVENT_ACTION(GetCoinBoosterPassiveEventBB, "Coin Booster (All or Minimum) Multply Event", "coinBooster",
                     CREDIT_MULTIPLIER_WHEEL_MULTIPLY, CREDIT_MULTIPLIER_WHEEL);
BOOSTER_EVENT_ACTION(GetGemBoosterPassiveEventBB, "Gem Booster (All or Minimum) Multply Event", "gemBooster",
                     GEM_BOOSTER_MULTIPLY, GEM_BOOSTER);

ACTION(SavePassiveInfoFromID, "Save Passive Event = {0}", int id) {
    // An id of 0 or less names no event and keeps what was saved before.
    if (id <= 0) return;
    // Destroyed before the lookup, so no field of the earlier event mixes with the new one. If the
    // id isn't known, nothing is saved afterwards.
    BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), "saveEventInfo");
    if (const EventRef event = PassiveEventManager::GetEventInfoFromID(id))
        ClientAPI2Blackboard::Serialize(BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "saveEventInfo"),
                                        event);
};

ACTION(GetSavedPassiveInfo, "{0} = Get Saved Passive Info", Out<Board> saveAs) {
    // With nothing saved, saveAs keeps the value it had.
    if (const auto saved = BlackboardUtils::FindVariable<Board>("/saveEventInfo")) saveAs = *saved;
};

ACTION(GetBIInfoBuyBonus, "Buy Bonus BI Info({0})", At<int> gameIDValue, Out<bool> saveAsIsEvent, Out<int> eventID) {
    // A game id that isn't set is treated like a game without a bonus event.
    const EventRef event = gameIDValue ? PassiveEventManager::GetBonusEventInfo(*gameIDValue) : EventRef();
    saveAsIsEvent = static_cast<bool>(event);
    // Written only for an event, so eventID can still hold an older value; saveAsIsEvent tells
    // whether it counts.
    if (event) eventID = event->id;
};

}
