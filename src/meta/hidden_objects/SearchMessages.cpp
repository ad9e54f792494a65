/*
 * Translates between the server's data and a Search. ReadStage and ReadDeal bring two different
 * layouts into the same Terms, and TellStage and TellDeal turn the log of events into typed
 * messages through one template, in the order in which things happened.
 */
#include "meta/hidden_objects/SearchMessages.h"

#include "state/Lists.h"

namespace Korvane::SearchMessages {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// The kinds of an entry are taken from the log's own type, so one body serves both. The booster
// branch is compiled only where that type has USE_BOOSTER; for a log without it, such an event is
// left out.
template <class Log, class Content, class Finding>
MessageList<Log> Tell(const std::vector<Search::Event>& events) {
    using Types = decltype(Log::type);
    MessageList<Log> log;
    for (const Search::Event& event : events) {
        if (event.kind == Search::Event::FIND)
            log.push_back({.type = Types::FIND,
                           .time = event.time,
                           .content = Finding{.objectIndex = event.value, .score = event.score}});
        else if (event.kind != Search::Event::BOOSTER)
            log.push_back(
                {.type = event.kind == Search::Event::WRONG ? Types::WRONG : Types::HINT, .time = event.time});
        else if constexpr (requires { Types::USE_BOOSTER; })
            log.push_back(
                {.type = Types::USE_BOOSTER, .time = event.time, .content = Content{.boosterType = event.value}});
    }
    return log;
}

}

Search::Terms ReadStage(Blackboard* bb) {
    Search::Terms terms{.comboDuration = ReadValue<int64_t>(bb, "comboDuration"),
                        .hintCooltime = ReadValue<int64_t>(bb, "hintCooltime"),
                        .timeLimit = ReadValue<int64_t>(bb, "timeLimit"),
                        .penaltyTriggerCount = ReadValue<int>(bb, "penaltyTriggerCount"),
                        .penaltyTriggerDuration = ReadValue<int64_t>(bb, "penaltyTriggerDuration")};
    for (Blackboard* const object : ReadValue<BlackboardList>(bb, "objectToFindList"))
        terms.targets.push_back({ReadValue<int>(object, "index"), ReadValue<std::string>(object, "name"),
                                 ReadValue<int64_t>(object, "score")});
    for (const int multiplier : ReadValue<List<int>>(bb, "comboMultiplierList"))
        terms.multipliers.push_back(multiplier);
    // A maximum of 3 cuts five multipliers to three, and later finds then stay at the third. Zero,
    // or a maximum that isn't below the length, changes nothing.
    if (const auto most = ReadValue<int>(bb, "maxCombo"); most > 0 && most < std::ssize(terms.multipliers))
        terms.multipliers.resize(most);
    return terms;
}

Search::Terms ReadDeal(Blackboard* bb) {
    // The time limit and the penalty values stay 0, so time is never up in a deal and Miss never
    // reports a penalty.
    Search::Terms terms{.comboDuration = ReadValue<int64_t>(bb, "comboDuration"),
                        .hintCooltime = ReadValue<int64_t>(bb, "hintCooltime")};
    for (Blackboard* const object : ReadValue<BlackboardList>(bb, "objectList"))
        terms.targets.push_back({ReadValue<int>(object, "index"), ReadValue<std::string>(object, "name")});
    // Each step fills the list up to its count: 10 up to 2 and then 20 up to 4 give 10, 10, 20,
    // 20. A step that isn't above the length reached so far adds nothing, so the steps have to
    // come in rising order.
    for (Blackboard* const step : ReadValue<BlackboardList>(bb, "comboMultiplier"))
        while (std::ssize(terms.multipliers) < ReadValue<int>(step, "comboCount"))
            terms.multipliers.push_back(ReadValue<int64_t>(step, "multiplierNumerator"));
    // It has to be put in here, since the constructor of Search would fill an empty list with 1.
    if (terms.multipliers.empty()) terms.multipliers.push_back(0);  // which leaves a prize as it is
    return terms;
}

MessageList<HiddenUniversePlayLog> TellStage(const std::vector<Search::Event>& events) {
    return Tell<HiddenUniversePlayLog, HiddenUniverseUseBoosterContent, HiddenUniverseFindContent>(events);
}

MessageList<HogDealPlayLog> TellDeal(const std::vector<Search::Event>& events) {
    return Tell<HogDealPlayLog, HogDealClearContent, HogDealFindContent>(events);
}

}
