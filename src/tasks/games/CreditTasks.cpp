/*
 * Graph actions that animate credits, jackpots and counts. The two routines compare current with
 * target on every frame and don't end by themselves, so a graph can raise the target at any time
 * and the number follows. They send a global event when a run arrives. The rest pass their values
 * on once and are done, and the two jackpot actions also use up the isBetChanged flag.
 */
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "graph/GraphOwner.h"
#include "lobby/ingame/counters/RollUp.h"
#include "slot/engine/content/ContentCountAnimator.h"
#include "slot/engine/content/ContentJackpotCredit.h"
#include "tasks/MetaTask.h"
#include "views/effects/MetaIncreaseNumber.h"

// Numbers that run up to a new value. The first two move a variable until their graph leaves them, the others hand the
// work to a component of the agent.
namespace Korvane::MetaTasks {

ACTION(UpdateContentCredit, "", int64_t unitCredit, Out<int64_t> currentCredit, Out<int64_t> targetCredit,
       float minTime, float maxTime, Text updatedCreditEventName, Out<float> progress, Vector2 limitTime, bool useDebug)
    ->Routine {
    // Limits left at zero mean from 0.1 to 20.
    if (limitTime == Vector2()) limitTime = {0.1f, 20};
    const RollUp::Pace pace{unitCredit, minTime, maxTime, limitTime};
    int64_t timed = 0;
    // The wait is in the loop header so that continue goes through it too; an idle number then
    // gives up the frame instead of spinning.
    for (RollUp& rollUp = self.Kept<RollUp>();; co_await NextFrame()) {
        const int64_t target = targetCredit.Get(), before = currentCredit.Get();
        if (before == target) continue;
        // Logs once for each new target rather than on every frame.
        if (useDebug && std::exchange(timed, target) != target)
            Log::Info("Expected animation time: {}", pace.GetDuration(target - before));
        const int64_t now = currentCredit = rollUp.Step(pace, before, target, World::Current().clock.delta);
        // The share of the target, not of the way since the start: 950 of 1000 gives 0.95. Arrival
        // is set to 1 directly, which also avoids dividing by a target of 0.
        progress = now == target ? 1 : static_cast<float>(now) / static_cast<float>(target);
        // Sent once per run, since on the next frame both values are equal and the loop skips
        // ahead.
        if (now == target && !updatedCreditEventName.empty()) GraphOwner::SendGlobalEvent({updatedCreditEventName});
    }
};

// Fast while it is far, and never slower than minCreditPerSecond.
ACTION(UpdateCredit, "", Out<int64_t> currentCredit, Out<int64_t> targetCredit, float maxAnimationTime,
       int minCreditPerSecond, Text updatedCreditEventName)
    ->Routine {
    for (;; co_await NextFrame()) {
        const int64_t target = targetCredit.Get(), left = target - currentCredit.Get();
        if (left == 0) continue;
        // Without an animation time the value jumps and no event is sent.
        if (maxAnimationTime <= 0) {
            currentCredit = target;
            continue;
        }
        // Worked out anew from what is left, so it slows down on the way: 1000 left and a time of
        // 2 give 500 a second, and at a minimum of 100 the floor takes over below 200.
        const double perSecond = std::max<double>(minCreditPerSecond, static_cast<double>(left) / maxAnimationTime);
        // At least 1, as a slow rate on a short frame would otherwise round down to 0 and stall.
        const auto step = static_cast<int64_t>(std::max(1.0, perSecond * World::Current().clock.delta));
        // The last step is cut to land on the target. A target below the current value makes left
        // negative, so the number drops to it at once.
        currentCredit = step < left ? currentCredit.Get() + step : target;
        if (step >= left) GraphOwner::SendGlobalEvent({updatedCreditEventName});
    }
};

ACTION(UpdateJackpotCredit, "", Ref<ContextElement> creditText, double jackpotMultiplier, int64_t prev, int64_t current,
       float endTime, Out<bool> isBetChanged, Text key, StringTableType tableType) {
    self.Need<ContentJackpotCredit>().Reset(creditText, GetString(tableType, key), prev, current, endTime,
                                            jackpotMultiplier, isBetChanged.Get());
    // Cleared after it has been passed on, so one bet change affects one call.
    isBetChanged = false;
};

ACTION(UpdateMetaIncreaseNumber, "", Ref<ContextElement> creditText, double jackpotMultiplier, int64_t prev,
       int64_t current, float endTime, Out<bool> isBetChanged, Text key, StringTableType tableType) {
    if (auto* const number = self.sceneObject->Get<MetaIncreaseNumber>())
        number->Reset(creditText.Get(), {.formatText = key,
                                         .from = prev,
                                         .to = current,
                                         .seconds = endTime,
                                         .multiplier = jackpotMultiplier,
                                         .isForce = isBetChanged.Get(),
                                         .tableType = tableType});
    // Cleared even if the object has no MetaIncreaseNumber.
    isBetChanged = false;
};

ACTION(SetContentCount, "", Ref<ContextElement> creditText, int64_t targetCredit) {
    self.Need<ContentCountAnimator>().SetCount(creditText, targetCredit);
};

// Goes to the same ContentCountAnimator as SetContentCount, so the two work on one count.
ACTION(UpdateContentCount, "", Ref<ContextElement> creditText, int64_t unitCount, int64_t targetCount) {
    self.Need<ContentCountAnimator>().UpdateCount(creditText, unitCount, targetCount);
};

}
