/*
 * Ties each kind of mission deal to its timed event and report name through one table, finds the
 * blackboards of the deals and of the season, and copies a popup's changes back into them. The
 * season's badge rests on two counts: one is stored when UpdateMissionDealSeasonBadge is called,
 * the other is taken from the current state when GetRewardForcedBadgeState asks.
 */
#include "state/metagames/MissionDeal.h"

#include <algorithm>

#include "copiers/ClientAPI2Blackboard.h"
#include "state/StateValue.h"
#include "wire/messages/Event.h"
#include "wire/messages/Season.h"

namespace Korvane::BlackboardQueryUtils {

using namespace ClientModels;

namespace {

struct DealKind {
    MissionDealChallengeType challenge = MissionDealChallengeType::UNKNOWN;
    EventInfoType event = EventInfoType::UNKNOWN;
    std::string_view metaType = "unknown";
};
constexpr DealKind DEALS[] = {
    {MissionDealChallengeType::GAME, EventInfoType::MISSION_DEAL_GAME, "game_challenge"},
    {MissionDealChallengeType::USD_SPEND, EventInfoType::MISSION_DEAL_USD_SPEND, "usd_spend_challenge"},
    {MissionDealChallengeType::GEM_SPEND, EventInfoType::MISSION_DEAL_GEM_SPEND, "gem_spend_challenge"},
};

// A type without a row gets the defaults of DealKind, so callers receive UNKNOWN or "unknown" and
// no error.
DealKind GetKind(MissionDealChallengeType challengeType) {
    for (const DealKind& kind : DEALS)
        if (kind.challenge == challengeType) return kind;
    return {};
}

// Kept in memory only and starting at 0, so before the first update one affordable exchange is
// enough for the badge.
int lastExchangeCount = 0;  // that could be afforded when the popup was open

// Weighs each exchange alone against the full amount: 100 symbols count exchanges for 60 and for
// 80 as two, though they can't pay for both.
int CountAffordable(const BlackboardList& exchanges, int64_t symbols) {
    return static_cast<int>(std::count_if(exchanges.begin(), exchanges.end(), [symbols](Blackboard* exchange) {
        const auto read = [exchange](const char* key) { return ReadValue<int64_t>(exchange, key); };
        const bool isUsedUp = ReadValue<bool>(exchange, "isLimited") && read("exchangeCount") >= read("exchangeLimit");
        return symbols >= read("requiredSymbol") && !isUsedUp;
    }));
}

}

EventInfoType MissionDealChallengeToEventInfoType(MissionDealChallengeType challengeType) {
    return GetKind(challengeType).event;
}

std::string_view GetMissionDealMetaType(MissionDealChallengeType challengeType) {
    return GetKind(challengeType).metaType;
}

EventRef GetMissionDealEventInfo(MissionDealChallengeType challengeType) {
    return PassiveEventManager::GetActiveEventInfo(MissionDealChallengeToEventInfoType(challengeType));
}

Blackboard* GetMissionDealChallenge(MissionDealChallengeType challengeType) {
    return FindElement(StateValue<BlackboardList>{"/missionDealChallengeList"}(), "challengeType", challengeType);
}

Blackboard* GetMissionDealSeasonChallenge() { return StateValue<Ref<Blackboard>>{"/seasonSymbolPersonal"}(); }

void UpdateMissionDealData(const Blackboard* src, Blackboard* dst) {
    ClientAPI2Blackboard::CopyFields(MissionDealChallenge::TABLE, src, dst);
}

void UpdateMissionDealSeasonData(const Blackboard* src, Blackboard* dst) {
    ClientAPI2Blackboard::CopyFields(SeasonSymbolPersonal::TABLE, src, dst);
}

void UpdateMissionDealSeasonBadge(const BlackboardList& exchangeListBB, int64_t currentSymbol) {
    lastExchangeCount = CountAffordable(exchangeListBB, currentSymbol);
}

// The comparison is strict. With 2 stored, 3 affordable ones give the badge and 2 don't.
bool GetRewardForcedBadgeState(int64_t currentSymbol) {
    const auto exchanges = ReadValue<BlackboardList>(GetMissionDealSeasonChallenge(), "exchangeList");
    return CountAffordable(exchanges, currentSymbol) > lastExchangeCount;
}

}
