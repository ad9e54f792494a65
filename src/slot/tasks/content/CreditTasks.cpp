#include <fmt/format.h>

#include "graph/tasks/ActionTask.h"
#include "slot/tasks/content/ContentNode.h"

// Tasks for the jackpots of a game, and for credits that are to be shown.
namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

// A jackpot that grows from one credit to another, as an entry of "./jackpotList" holds it.
struct Jackpot {
    int64_t current, prev;
    int deltaMs;
    int64_t min, max;
    bool alarm;

    explicit Jackpot(const Blackboard& entry)
        : current(entry.GetValue<int64_t>("current")),
          prev(entry.GetValue<int64_t>("prev")),
          deltaMs(entry.GetValue<int>("deltaMs")),
          min(entry.GetValue<int64_t>("min")),
          max(entry.GetValue<int64_t>("max")),
          alarm(entry.GetValue<bool>("alarm")) {}

    void Write(Blackboard* entry) const {
        SetOrCreateValue(entry, "current", current);
        SetOrCreateValue(entry, "prev", prev);
        SetOrCreateValue(entry, "deltaMs", deltaMs);
        SetOrCreateValue(entry, "min", min);
        SetOrCreateValue(entry, "max", max);
        SetOrCreateValue(entry, "alarm", alarm);
    }
};

// Takes over a list of jackpots. Those whose credits are the same stay as they are, unless it is forced.
class UpdateJackpotInfo : public ActionTask {
    OBJECT(UpdateJackpotInfo)

    Parameter<std::string> jackpotList;
    Parameter<bool> forceUpdate;

    std::string info() const override { return fmt::format("Update 'game/jackpotList' by {0}", jackpotList.Text()); }

protected:
    void OnExecute() override {
        const BlackboardList entries = GetOrCreateBlackboardList(Content(), "jackpotList");
        const auto source = FindValue<BlackboardList>(jackpotList.Get());
        for (size_t i = 0; i < source.size(); ++i) {
            const Jackpot jackpot(*source[i]);
            if (i < entries.size()) {
                const Jackpot shown(*entries[i]);
                if (forceUpdate || shown.prev != jackpot.prev || shown.current != jackpot.current)
                    jackpot.Write(entries[i]);
            } else {
                Blackboard* const entry = CreateBlackboard("jackpotInfo");
                jackpot.Write(entry);
                AddToBlackboardList(Content(), "jackpotList", entry);
            }
        }
        EndAction();
    }
};
DESCRIBE(UpdateJackpotInfo, ActionTask, FIELDS(jackpotList, forceUpdate))

class UpdateJackpotCreditInfo : public ActionTask {
    OBJECT(UpdateJackpotCreditInfo)

    Parameter<int> jackpotIndex;
    Parameter<std::string> jackpotList;
    Parameter<int64_t> prev, current;
    Parameter<int> deltaMs;
    Parameter<int64_t> min, max;
    Parameter<bool> alarm;
    Parameter<float> endTime;  // seconds

protected:
    void OnExecute() override {
        const Jackpot jackpot(*FindValue<BlackboardList>(jackpotList.Get()).at(jackpotIndex));
        const int duration = jackpot.deltaMs == 0 ? 60'000 : jackpot.deltaMs;
        prev = jackpot.prev;
        current = jackpot.current;
        deltaMs = duration;
        min = jackpot.min;
        max = jackpot.max;
        alarm = jackpot.alarm;
        endTime = static_cast<float>(duration * 0.001);
        EndAction();
    }
};
DESCRIBE(UpdateJackpotCreditInfo, ActionTask,
         FIELDS(jackpotIndex, jackpotList, prev, current, deltaMs, min, max, alarm, endTime))

class GetIngameJackpotMultiplier : public ActionTask {
    OBJECT(GetIngameJackpotMultiplier)

    Parameter<int64_t> baseBet, bet;
    Parameter<double> multiplier;

protected:
    void OnExecute() override {
        multiplier = static_cast<double>(bet.Get()) / static_cast<double>(baseBet.Get());
        EndAction();
    }
};
DESCRIBE(GetIngameJackpotMultiplier, ActionTask, FIELDS(baseBet, bet, multiplier))

// Cuts a credit to thousands, millions and so on until it is short enough: 1234567 is 1234, of 1000 each.
class PreferredCreditLength : public ActionTask {
    OBJECT(PreferredCreditLength)

    Parameter<int64_t> credit, preferredCredit;
    Parameter<int64_t> saveAs, saveUnit;

protected:
    void OnExecute() override {
        int64_t shown = credit, unit = 1;
        for (const int64_t most = preferredCredit; shown > most && shown != 0; unit *= 1000) shown /= 1000;
        saveAs = shown;
        saveUnit = unit;
        EndAction();
    }
};
DESCRIBE(PreferredCreditLength, ActionTask, FIELDS(credit, preferredCredit, saveAs, saveUnit))

// The digits of a credit, from the last one on.
class SplitCredit : public ActionTask {
    OBJECT(SplitCredit)

    Parameter<int64_t> credit;
    Parameter<List<int64_t>> saveAs;

protected:
    void OnExecute() override {
        List<int64_t> digits = List<int64_t>::Empty();
        for (int64_t rest = credit; rest > 0; rest /= 10) digits.push_back(rest % 10);
        saveAs = digits;
        EndAction();
    }
};
DESCRIBE(SplitCredit, ActionTask, FIELDS(credit, saveAs))

}

}
