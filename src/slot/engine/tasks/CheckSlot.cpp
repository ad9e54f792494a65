/*
 * Conditions by which a graph asks about a spin: the state of a reel, the attributes and custom
 * data of a symbol, the group of the symbol assets and the figures of a win. Those on reels share
 * ReelCondition, which finds the reel and leaves the judgement of its state to Holds; the others
 * read their own parameters or agent. Each answers from what it finds at the moment of the check
 * and keeps nothing for the next one. A missing reel, asset collection or win gives false.
 */
#include <fmt/format.h>

#include "core/graph/OperationUtils.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/ConditionTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/engine/symbols/SymbolAssets.h"

// How far the reels of a machine are in their spin, and what its symbols and wins are.
namespace RedoDoror::Tasks::Conditions {

namespace {

// On the slot machine of its scene object. False where there is no such reel.
class ReelCondition : public ConditionOn<BaseSlotMachine> {
public:
    // ReelCondition has no DESCRIBE of its own, so a condition built on it has to list this field
    // in its own.
    Parameter<int> reelIndex;

protected:
    virtual bool Holds(SpinState reelState) const = 0;
    bool OnCheck() override {
        const int index = reelIndex;
        // HasReel has to come first, so that GetReel is asked only for an index that exists.
        return agent->HasReel(index) && Holds(agent->GetReel(index).movement->GetSpinState());
    }
};

// State_ has to be the name of a SpinState value: it is compared with the state and also becomes
// part of the text, so CheckStoppedReel reads as IsStopped with the reel in brackets.
#define CHECK_REEL(Name_, State_)                                                                         \
    class Name_ : public ReelCondition {                                                                  \
        OBJECT(Name_)                                                                                     \
        std::string info() const override { return fmt::format("Is" #State_ "({0})", reelIndex.Text()); } \
                                                                                                          \
    protected:                                                                                            \
        bool Holds(SpinState reelState) const override { return reelState == SpinState::State_; }         \
    };                                                                                                    \
    DESCRIBE(Name_, ConditionTask, FIELDS(reelIndex))

CHECK_REEL(CheckSpinningReel, Spinning)
CHECK_REEL(CheckStoppingReel, Stopping)
CHECK_REEL(CheckPrepareStoppedReel, PrepareStopped)
CHECK_REEL(CheckStoppedReel, Stopped)

// Whether the reel has come that far.
class CheckReelSequence : public ReelCondition {
    OBJECT(CheckReelSequence)

    Parameter<SpinState> condition;

    std::string info() const override { return fmt::format("Reel Sequence({0})", reelIndex.Text()); }

protected:
    // Unlike the checks for a single state, this one also accepts those that come after the
    // condition. It relies on the order of the SpinState values.
    bool Holds(SpinState reelState) const override { return reelState >= condition.Get(); }
};
DESCRIBE(CheckReelSequence, ConditionTask, FIELDS(reelIndex, condition))

// Whether it has come as far as the timing of the game wants before the reel may stop.
class CheckReelState : public ReelCondition {
    OBJECT(CheckReelState)

    Parameter<int> spinType;

    std::string info() const override { return fmt::format("Reel Sequence({0})", reelIndex.Text()); }

protected:
    bool Holds(SpinState reelState) const override {
        // The wanted state depends on both the spin type and the reel, and is looked up at each
        // check.
        return reelState >= ContentCustomData::GetSpinSequence()->GetReelStopCondition(spinType, reelIndex);
    }
};
DESCRIBE(CheckReelState, ConditionTask, FIELDS(spinType, reelIndex))

class CheckSymbolMask : public ConditionTask {
    OBJECT(CheckSymbolMask)

    Parameter<int> valueA;
    SymbolAttribute valueB{};

    std::string info() const override {
        return fmt::format("CheckSymbolMask({0}, {1})", valueA.Text(), TypeOf<SymbolAttribute>().Text(&valueB));
    }

protected:
    // valueA carries the attributes as a plain int, so it is cast back before the test.
    bool OnCheck() override { return SymbolMask::HasAttribute(SymbolAttribute(valueA.Get()), valueB); }
};
DESCRIBE(CheckSymbolMask, ConditionTask, FIELDS(valueA, valueB))

class SymbolCheckAssetGroup : public ConditionTask {
    OBJECT(SymbolCheckAssetGroup)

    CompareMethod checkType = CompareMethod::EqualTo;
    int compareValue = 0;

    std::string info() const override {
        return fmt::format("AssetGroup{}{}", OperationUtils::GetCompareString(checkType), compareValue);
    }

protected:
    bool OnCheck() override {
        const auto& assets = GlobalSymbolAssets::Instance();
        // Without assets the answer is false, whichever comparison is chosen.
        return assets && OperationUtils::Compare(assets->assetGroupId, compareValue, checkType);
    }
};
DESCRIBE(SymbolCheckAssetGroup, ConditionTask, FIELDS(checkType, compareValue))

class SymbolCheckCustomDataKey : public ConditionOn<BaseSymbol> {
    OBJECT(SymbolCheckCustomDataKey)

    Parameter<std::string> key;

    std::string info() const override { return fmt::format("symbolInfo.customData[{0}] exists", key.Text()); }

protected:
    // Only the presence of the key counts, not what is stored under it.
    bool OnCheck() override { return agent->symbolInfo->customData.Contains(key.Get()); }
};
DESCRIBE(SymbolCheckCustomDataKey, ConditionTask, FIELDS(key))

enum class SymbolWinProperty { EarnCredit, SymbolIndex, HitCount, WayCount };
ENUM_NAMES(SymbolWinProperty, EarnCredit, SymbolIndex, HitCount, WayCount)

class CheckSymbolWin : public ConditionTask {
    OBJECT(CheckSymbolWin)

    FreeParameter symbolWin;
    SymbolWinProperty symbolWinProperty = SymbolWinProperty::EarnCredit;
    CompareMethod checkType = CompareMethod::GreaterThan;
    FreeParameter checkValue;

    std::string info() const override {
        // Indexed by SymbolWinProperty, so the order must be that of the enum. A new property
        // needs an entry here and a case in Read.
        static constexpr const char* PROPERTIES[] = {"earnCredit", "symbolIndex", "hitCount", "wayCount"};
        const auto property = static_cast<size_t>(symbolWinProperty);
        // There is nothing to show until a value to compare with is bound or set. The range check
        // protects the index into PROPERTIES.
        if (property >= std::size(PROPERTIES) || (!checkValue.IsBound() && checkValue.Get().IsNone())) return "";
        return fmt::format("SymbolWin.{} {} {}", PROPERTIES[property], OperationUtils::GetCompareString(checkType),
                           checkValue.Text());
    }

protected:
    bool OnCheck() override {
        // Kept in a local, as win points to what it holds.
        const Value value = symbolWin.Get();
        const auto* const win = value.As<SymbolWin>();
        const std::optional<int64_t> number = win ? Read(*win) : std::nullopt;
        // With the default property and comparison and a checkValue of 100, a win of 250 credits
        // passes and one of 100 doesn't. Anything that isn't a SymbolWin fails, whatever the
        // comparison.
        return number && OperationUtils::Compare(*number, checkValue.Get().To<int64_t>(), checkType);
    }

private:
    // Gives each property as the same type, so that a single comparison serves them all.
    std::optional<int64_t> Read(const SymbolWin& win) const {
        switch (symbolWinProperty) {
        case SymbolWinProperty::EarnCredit: return win.earnCredit;
        case SymbolWinProperty::SymbolIndex: return win.symbolIndex;
        case SymbolWinProperty::HitCount: return win.hitCount;
        case SymbolWinProperty::WayCount: return win.wayCount;
        }
        // Reached only for a value outside the enum; OnCheck then answers false.
        return {};
    }
};
DESCRIBE(CheckSymbolWin, ConditionTask, FIELDS(symbolWin, symbolWinProperty, checkType, checkValue))

}

}
