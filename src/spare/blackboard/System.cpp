/*
 * Small graph tasks, most of them around a single call to the engine or core. Those built on
 * InstantTask do their work in Perform, with parameters for input and, where there is a result,
 * for output. Those built on ActionTask start in OnExecute and go on until EndAction.
 */
#include "core/graph/OperationUtils.h"
#include "core/images/WebImageDownloader.h"
#include "core/text/TimeText.h"
#include "engine/app/Screen.h"
#include "engine/base/Random.h"
#include "engine/motion/animator/Animator.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Calls it once, and runs until the graph ends it.
class RunSystemAction : public ActionTask {
    OBJECT(RunSystemAction)

    Parameter<Callback<void()>> action;

protected:
    // There is no EndAction here, which is why the task goes on after the callback has returned.
    void OnExecute() override { action.Get()(); }
};
DESCRIBE(RunSystemAction, ActionTask, FIELDS(action))

class SetMsToTimeText : public InstantTask {
    OBJECT(SetMsToTimeText)

    Parameter<int64_t> milliSecond;
    Parameter<std::string> saveAs;

protected:
    void Perform() override { saveAs = MsToTimeText(milliSecond); }
};
DESCRIBE(SetMsToTimeText, InstantTask, FIELDS(milliSecond, saveAs))

// Fires on each animator the trigger that its condition names.
class SetAnimatorsParameterTrigger : public InstantTask {
    OBJECT(SetAnimatorsParameterTrigger)

    Parameter<List<int>> conditions;
    Parameter<List<Ref<Animator>>> animators;
    Parameter<List<std::string>> triggers;

protected:
    void Perform() override {
        // The position in this list picks the animator, the number there picks the trigger: with
        // conditions {1, 0} and triggers {"Open", "Close"} the first animator gets "Close", the
        // second "Open". There must be at least as many animators as conditions.
        const auto places = conditions.Get();
        for (size_t i = 0; i < places.size(); ++i) animators.Get().at(i)->SetTrigger(triggers.Get().at(places[i]));
    }
};
DESCRIBE(SetAnimatorsParameterTrigger, InstantTask, FIELDS(conditions, animators, triggers))

class SetTargetFrameRate : public InstantTask {
    OBJECT(SetTargetFrameRate)

    Parameter<int> targetFrameRate;

protected:
    // The rate belongs to the screen, so the end of the task does not bring the old one back.
    void Perform() override { Screen::Current().targetFrameRate = targetFrameRate; }
};
DESCRIBE(SetTargetFrameRate, InstantTask, FIELDS(targetFrameRate))

class ClampInt : public InstantTask {
    OBJECT(ClampInt)

    Parameter<int> value;
    ClampOperationMethod Operation = ClampOperationMethod::Clamp;
    Parameter<int> minValue;
    Parameter<int> maxValue;

protected:
    // The parameter is input and output at once, so a second run starts from the result of the
    // first.
    void Perform() override { value = OperationUtils::Operate(value, minValue, maxValue, Operation); }
};
DESCRIBE(ClampInt, InstantTask, FIELDS(value, Operation, minValue, maxValue))

class RandomRange : public InstantTask {
    OBJECT(RandomRange)

    Parameter<float> min;
    Parameter<float> max;
    Parameter<float> saveAs;

protected:
    void Perform() override { saveAs = Random::Range(min.Get(), max.Get()); }
};
DESCRIBE(RandomRange, InstantTask, FIELDS(min, max, saveAs))

class ClearWebImageMemCache : public InstantTask {
    OBJECT(ClearWebImageMemCache)

protected:
    void Perform() override {
        // There may be no instance, and then there is nothing to clear.
        if (const auto& downloader = WebImageDownloader::Instance()) downloader->ClearMemCache();
    }
};
DESCRIBE(ClearWebImageMemCache, InstantTask)

// Marks in graphs that have no effect here: stretches for a profiler, and a moment to collect garbage.
class Mark : public ActionTask {
protected:
    // Ends at once, or the graph would stay in the mark.
    void OnExecute() override { EndAction(); }
};

class ProfilerBeginSample : public Mark {
    OBJECT(ProfilerBeginSample)
    std::string sampleName;
};
// Names ActionTask as the base, because Mark has no description of its own.
DESCRIBE(ProfilerBeginSample, ActionTask, FIELDS(sampleName))

class ProfilerEndSample : public Mark {
    OBJECT(ProfilerEndSample)
};
DESCRIBE(ProfilerEndSample, ActionTask)

class GCCollect : public Mark {
    OBJECT(GCCollect)
};
DESCRIBE(GCCollect, ActionTask)

}

}
