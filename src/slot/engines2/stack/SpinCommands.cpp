/*
 * Starts and stops the reels of a layer in turn, sets spin states, waits for reels to stand, and
 * announces expected symbols. The start and stop commands take their order from a ReelWalk: a step
 * tells one reel what to do and advances, and then the time passed, or the state of the previous
 * reel, decides when the next step is due. The reels are only told by events and watched by their
 * states. Settings lie in the asset and progress in the command that Create makes, so runs don't
 * share progress.
 */
#include "engine/object/World.h"
#include "slot/engines2/commands/Command.h"
#include "slot/engines2/stack/SlotMediator.h"

namespace RedoDoror::Zerad {

namespace {

// Goes through the reels of a layer that aren't locked.
class ReelWalk {
public:
    // Starts one step outside the list, so that Advance lands on the first reel or passes it if it
    // is locked. With 5 reels the index goes from -1 to 0, or inverse from 5 to 4.
    void Begin(const SlotInstance& slot, int layer, bool inverse) {
        reels = slot.layers.at(layer).reels;
        direction = inverse ? -1 : 1;
        index = inverse ? static_cast<int>(reels.size()) : -1;
        Advance();
    }
    // Steps before it tests. Past the last reel the index lies outside the list, on either side,
    // and HasNext ends the loop before Next is asked.
    void Advance() {
        do index += direction;
        while (HasNext() && Next().IsLocked());
    }

    bool HasNext() const { return index >= 0 && index < std::ssize(reels); }
    // Only valid while HasNext is true; the index isn't checked here.
    ReelInstance& Next() const { return *reels[index]; }
    int NextIndex() const { return index; }

private:
    List<Ref<ReelInstance>> reels;
    int index = 0, direction = 1;
};

}

// Serves slots and reels alike, as both are Spinnable. Setting the state that is already there
// changes nothing, not even its time.
class ChangeSpinState : public InstantCommandAsset<Spinnable> {
    OBJECT(ChangeSpinState)

    SpinState spinState = SpinState::Spinning;

protected:
    void Apply(Spinnable& agent) const override { agent.SetSpinState(spinState); }
};
DESCRIBE(ChangeSpinState, CommandAsset, FIELDS(spinState))

// Starts the reels of a layer one after the other.
class SpinSlotInstance : public CommandAsset {
    OBJECT(SpinSlotInstance)

    int layer = 0;
    float time = 0;        // between two of them
    bool inverse = false;  // from the right

    std::unique_ptr<Command> Create() override { return std::make_unique<SpinCommand>(*this); }

private:
    class SpinCommand : public CommandOf<SlotInstance, SpinSlotInstance> {
    public:
        using CommandOf::CommandOf;

    private:
        void OnExecute(float deltaTime) override {
            walk.Begin(agent(), settings().layer, settings().inverse);
            // A time shorter than this frame starts all reels at once. With 0.2 and a frame of
            // 0.016, the first starts now and the others follow by OnUpdate.
            if (settings().time < deltaTime) StartAll();
            else StartNext();
        }
        void OnUpdate(float deltaTime) override {
            // At most one reel starts per update, and what is left over of the time is dropped:
            // with a time of 0.1 and frames of 0.06, a reel starts every 0.12.
            elapsed += deltaTime;
            if (elapsed >= settings().time) StartNext();
        }
        void OnSkip() override {
            if (settings().skippable) StartAll();
        }

        // Relies on EndCommand, called by StartNext after the last reel, to take the status off
        // Running. A command that isn't running starts nothing.
        void StartAll() {
            while (status == Status::Running) StartNext();
        }
        // The first test covers a layer whose reels are all locked: nothing spins and the command
        // ends. It ends once the last reel has been told to spin, without waiting for it.
        void StartNext() {
            elapsed = 0;
            if (walk.HasNext()) walk.Next().Spin();
            walk.Advance();
            if (!walk.HasNext()) EndCommand();
        }

        ReelWalk walk;
        float elapsed = 0;
    };
};
DESCRIBE(SpinSlotInstance, CommandAsset, FIELDS(layer, time, inverse))

// Stops the reels of a layer one after the other, each a time after the one before has come far enough, and with
// suspense where that is due. A skip stops them at once, up to the next suspense.
class StopSlotInstance : public CommandAsset {
    OBJECT(StopSlotInstance)

    int layer = 0;
    SpinState constraintState = SpinState::PrepareStopped;  // of the reel before
    SpinState lastState = SpinState::PrepareStopped;        // of the last reel, which ends the command
    std::vector<float> times;                               // the last one counts for all that follow
    Ref<SpinOutputExpectationSubset> expectationSubset;
    // If set, a skip stops an expected reel like the others instead of halting at it.
    bool expectationSkippable = false;
    bool inverse = false;

    std::unique_ptr<Command> Create() override { return std::make_unique<StopCommand>(*this); }

private:
    class StopCommand : public CommandOf<SlotInstance, StopSlotInstance> {
    public:
        using CommandOf::CommandOf;

    private:
        // Sets everything back, since OnSkip calls this as well. The expected reels are asked for
        // once, so they have to be worked out before the command begins.
        void OnExecute(float) override {
            prev = nullptr;
            stopCount = 0;
            expectation =
                settings().expectationSubset ? settings().expectationSubset->GetExpectedReels() : List<bool>();
            walk.Begin(agent(), settings().layer, settings().inverse);
            // The first reel stops without delay. From here on a running command has a previous
            // reel, which OnUpdate and IsNextDue need.
            if (walk.HasNext()) StopNext(false);
            else EndCommand();
        }

        void OnUpdate(float) override {
            while (walk.HasNext() && IsNextDue()) StopNext(false);
            // After the last reel was told to stop, the command goes on until that reel reaches
            // lastState. No further StopNext comes to end its suspense, so that is done here.
            if (walk.HasNext() || !prev->HasReached(settings().lastState)) return;
            EndSuspense();
            EndCommand();
        }

        void OnSkip() override {
            if (!settings().skippable) return;
            // Begins a command that hasn't run yet, so that the walk and the expected reels are
            // there for the loop below.
            if (status == Status::Resting) {
                status = Status::Running;
                OnExecute(0);
            }
            // With all reels told to stop, only the last can still be hurried. It is null if the
            // layer had no unlocked reel.
            if (!walk.HasNext() && prev) prev->Skip();
            // If reel 0 has stopped and reel 2 is expected, one skip stops 1 and 2 and halts
            // there; the next one stops the rest.
            for (bool isSuspense = false; walk.HasNext() && !isSuspense;) isSuspense = StopNext(true);
        }

        bool IsNextDue() const {
            const std::vector<float>& delays = settings().times;
            // At least one reel has stopped by now, so the index can't fall below 0. With times of
            // 0.5 and 0.2, the second reel waits 0.5 and all later ones 0.2.
            const float delay = delays.empty() ? 0 : delays[std::min(stopCount, delays.size()) - 1];
            const SpinState state = settings().constraintState;
            // HasReached comes first, because the stored time could otherwise be that of an
            // earlier spin.
            return prev->HasReached(state) && World::Current().clock.time >= prev->GetSpinStateTime(state) + delay;
        }

        // Whether it stops with suspense.
        bool StopNext(bool skip) {
            // Has to come before prev and prevIndex change, as it ends the suspense of the reel
            // they still name.
            EndSuspense();
            if (prev && skip) prev->Skip();
            prev = &walk.Next();
            prevIndex = walk.NextIndex();
            const bool isSuspense = IsExpected(prevIndex) && !(skip && settings().expectationSkippable);
            if (isSuspense) {
                settings().expectationSubset->BeginExpectation(prevIndex);
                prev->Expectation();
            }
            prev->Stop();
            ++stopCount;
            walk.Advance();
            return isSuspense;
        }

        void EndSuspense() const {
            if (prev && IsExpected(prevIndex)) settings().expectationSubset->EndExpectation(prevIndex);
        }
        // A list shorter than the reels, or the empty one used without a subset, means no suspense
        // for the rest.
        bool IsExpected(int reel) const { return reel < std::ssize(expectation) && expectation[reel]; }

        ReelWalk walk;
        Ref<ReelInstance> prev;  // the one that was told to stop last
        int prevIndex = 0;
        size_t stopCount = 0;
        List<bool> expectation;
    };
};
DESCRIBE(StopSlotInstance, CommandAsset,
         FIELDS(layer, constraintState, lastState, times, expectationSubset, expectationSkippable, inverse))

class WaitUntilStoppedAll : public CommandAsset {
    OBJECT(WaitUntilStoppedAll)

    int layer = 0;

    std::unique_ptr<Command> Create() override { return std::make_unique<WaitCommand>(*this); }

private:
    struct WaitCommand : CommandOf<SlotInstance, WaitUntilStoppedAll> {
        using CommandOf::CommandOf;

        // Locked reels count too, since this doesn't go through ReelWalk. A layer without reels
        // ends the command at the first update.
        void OnUpdate(float) override {
            const auto isStopped = [](const auto& reel) { return reel->HasReached(SpinState::Stopped); };
            if (std::ranges::all_of(agent().layers.at(settings().layer).reels, isStopped)) EndCommand();
        }
    };
};
DESCRIBE(WaitUntilStoppedAll, CommandAsset, FIELDS(layer))

// Bound to an event of reels, it tells the symbols that the player waits for as they come in.
class ExpectedSpots : public Component {
    OBJECT(ExpectedSpots)

    Ref<SlotMediator> slot;
    List<Ref<SpinOutputExpectationSubset>> outputs;

    // Looks only at the cells listed under this reel's index. A reel that the slot doesn't know, a
    // list too short for it, and a cell without a symbol are passed over.
    void Expectation(Ref<ReelInstance> reel) const {
        const int index = slot->GetReelIndex(*reel);
        for (const auto& output : outputs) {
            const SpotsByReel spots = output->GetExpectedSpots();
            if (index < 0 || index >= std::ssize(spots)) continue;
            for (const Cell3& cell : spots[index])
                if (const SymbolInstance* const symbol = reel->GetPatchingSymbol(cell.x, cell.y)) symbol->Expectation();
        }
    }
};
DESCRIBE(ExpectedSpots, Component, FIELDS(slot, outputs), OPERATIONS(Expectation))

}
