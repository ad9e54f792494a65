/*
 * Reads jackpots from lists that are found by their path, and brings credits into forms that can
 * be shown. One task hands a list on to update the jackpots of the game, another lays a single
 * jackpot out over separate parameters, and the others do plain arithmetic on credits. Each works
 * from its own parameters and leaves its results where later tasks can read them.
 */
#include <fmt/format.h>

#include "graph/tasks/InstantTask.h"
#include "slot/engine/content/Jackpots.h"

// Tasks for the jackpots of a game, and for credits that are to be shown.
namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

class UpdateJackpotInfo : public InstantTask {
    OBJECT(UpdateJackpotInfo)

    Parameter<std::string> jackpotList;
    Parameter<bool> forceUpdate;

    std::string info() const override { return fmt::format("Update 'game/jackpotList' by {0}", jackpotList.Text()); }

protected:
    void Perform() override { UpdateJackpots(FindValue<BlackboardList>(jackpotList.Get()), forceUpdate); }
};
DESCRIBE(UpdateJackpotInfo, InstantTask, FIELDS(jackpotList, forceUpdate))

class UpdateJackpotCreditInfo : public InstantTask {
    OBJECT(UpdateJackpotCreditInfo)

    Parameter<int> jackpotIndex;
    Parameter<std::string> jackpotList;
    Parameter<int64_t> prev, current;
    Parameter<int> deltaMs;
    Parameter<int64_t> min, max;
    Parameter<bool> alarm;
    Parameter<float> endTime;  // seconds

protected:
    void Perform() override {
        const Jackpot jackpot(*FindValue<BlackboardList>(jackpotList.Get()).at(jackpotIndex));
        // A jackpot that gives no duration gets 60000 ms, which endTime below turns into 60
        // seconds.
        const int duration = jackpot.deltaMs == 0 ? 60'000 : jackpot.deltaMs;
        prev = jackpot.prev;
        current = jackpot.current;
        deltaMs = duration;
        min = jackpot.min;
        max = jackpot.max;
        alarm = jackpot.alarm;
        endTime = static_cast<float>(duration * 0.001);
    }
};
DESCRIBE(UpdateJackpotCreditInfo, InstantTask,
         FIELDS(jackpotIndex, jackpotList, prev, current, deltaMs, min, max, alarm, endTime))

class GetIngameJackpotMultiplier : public InstantTask {
    OBJECT(GetIngameJackpotMultiplier)

    Parameter<int64_t> baseBet, bet;
    Parameter<double> multiplier;

protected:
    // Both become double before the division, so the fraction stays: a bet of 150 on a base of 100
    // gives 1.5 and not 1. The base bet must not be 0.
    void Perform() override { multiplier = static_cast<double>(bet.Get()) / static_cast<double>(baseBet.Get()); }
};
DESCRIBE(GetIngameJackpotMultiplier, InstantTask, FIELDS(baseBet, bet, multiplier))

// Cuts a credit to thousands, millions and so on until it is short enough: 1234567 is 1234, of 1000 each.
class PreferredCreditLength : public InstantTask {
    OBJECT(PreferredCreditLength)

    Parameter<int64_t> credit, preferredCredit;
    Parameter<int64_t> saveAs, saveUnit;

protected:
    void Perform() override {
        int64_t shown = credit, unit = 1;
        // With a limit of 999, 1234567 takes two rounds and ends as 1 with a unit of 1000000. Each
        // division drops the remainder, so shown times unit can be less than the credit. The test
        // for 0 ends the loop under a negative limit, since 0 stays above it however often it is
        // divided.
        for (const int64_t most = preferredCredit; shown > most && shown != 0; unit *= 1000) shown /= 1000;
        saveAs = shown;
        saveUnit = unit;
    }
};
DESCRIBE(PreferredCreditLength, InstantTask, FIELDS(credit, preferredCredit, saveAs, saveUnit))

// The digits of a credit, from the last one on.
class SplitCredit : public InstantTask {
    OBJECT(SplitCredit)

    Parameter<int64_t> credit;
    Parameter<List<int64_t>> saveAs;

protected:
    void Perform() override {
        List<int64_t> digits = List<int64_t>::Empty();
        // The remainder by 10 is the lowest digit, so 305 becomes 5, 0, 3. A credit of 0 or less
        // gives an empty list, not a single 0.
        for (int64_t rest = credit; rest > 0; rest /= 10) digits.push_back(rest % 10);
        saveAs = digits;
    }
};
DESCRIBE(SplitCredit, InstantTask, FIELDS(credit, saveAs))

}

}
