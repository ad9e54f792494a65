/*
 * Graph actions for small system jobs: calling back into code, turning milliseconds into text,
 * firing animator triggers, setting the frame rate, clamping, drawing a random number and emptying
 * the web image cache. A graph runs one through OnExecute, which reads its Parameters, does the
 * work and, in every task but RunSystemAction, calls EndAction so that the graph can go on.
 * Results go back through a Parameter, such as saveAs, and no task keeps state of its own from run
 * to run.
 */
#include "core/graph/OperationUtils.h"
#include "core/images/WebImageDownloader.h"
#include "core/text/TimeText.h"
#include "engine/app/Screen.h"
#include "engine/base/Random.h"
#include "engine/motion/animator/Animator.h"
#include "graph/tasks/ActionTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Calls it once, and runs until the graph ends it.
class RunSystemAction : public ActionTask {
    OBJECT(RunSystemAction)

    Parameter<Callback<void()>> action;

protected:
    void OnExecute() override { action.Get()(); }
};
DESCRIBE(RunSystemAction, ActionTask, FIELDS(action))

class SetMsToTimeText : public ActionTask {
    OBJECT(SetMsToTimeText)

    Parameter<int64_t> milliSecond;
    Parameter<std::string> saveAs;

protected:
    void OnExecute() override {
        saveAs = MsToTimeText(milliSecond);
        EndAction();
    }
};
DESCRIBE(SetMsToTimeText, ActionTask, FIELDS(milliSecond, saveAs))

// Fires on each animator the trigger that its condition names.
class SetAnimatorsParameterTrigger : public ActionTask {
    OBJECT(SetAnimatorsParameterTrigger)

    Parameter<List<int>> conditions;
    Parameter<List<Ref<Animator>>> animators;
    Parameter<List<std::string>> triggers;

protected:
    void OnExecute() override {
        const auto places = conditions.Get();
        // The length of conditions sets how many animators are served, and each entry is a place
        // in triggers. With conditions {2, 0}, the first animator gets triggers[2] and the second
        // triggers[0]. So animators must be at least as long as conditions, and each condition
        // must be a valid place in triggers.
        for (size_t i = 0; i < places.size(); ++i) animators.Get().at(i)->SetTrigger(triggers.Get().at(places[i]));
        EndAction();
    }
};
DESCRIBE(SetAnimatorsParameterTrigger, ActionTask, FIELDS(conditions, animators, triggers))

class SetTargetFrameRate : public ActionTask {
    OBJECT(SetTargetFrameRate)

    Parameter<int> targetFrameRate;

protected:
    void OnExecute() override {
        // Nothing here puts the old rate back, so the new one holds after the task has ended.
        Screen::Current().targetFrameRate = targetFrameRate;
        EndAction();
    }
};
DESCRIBE(SetTargetFrameRate, ActionTask, FIELDS(targetFrameRate))

class ClampInt : public ActionTask {
    OBJECT(ClampInt)

    Parameter<int> value;
    ClampOperationMethod Operation = ClampOperationMethod::Clamp;
    Parameter<int> minValue;
    Parameter<int> maxValue;

protected:
    void OnExecute() override {
        // value is both what is read and where the result goes, so a variable bound to it is
        // itself changed.
        value = OperationUtils::Operate(value, minValue, maxValue, Operation);
        EndAction();
    }
};
DESCRIBE(ClampInt, ActionTask, FIELDS(value, Operation, minValue, maxValue))

class RandomRange : public ActionTask {
    OBJECT(RandomRange)

    Parameter<float> min;
    Parameter<float> max;
    Parameter<float> saveAs;

protected:
    void OnExecute() override {
        saveAs = Random::Range(min.Get(), max.Get());
        EndAction();
    }
};
DESCRIBE(RandomRange, ActionTask, FIELDS(min, max, saveAs))

class ClearWebImageMemCache : public ActionTask {
    OBJECT(ClearWebImageMemCache)

protected:
    void OnExecute() override {
        // Without a downloader there is nothing to clear, and the task ends all the same.
        if (const auto& downloader = WebImageDownloader::Instance()) downloader->ClearMemCache();
        EndAction();
    }
};
DESCRIBE(ClearWebImageMemCache, ActionTask)

// Marks in graphs that have no effect here: stretches for a profiler, and a moment to collect garbage.
class Mark : public ActionTask {
protected:
    void OnExecute() override { EndAction(); }
};

class ProfilerBeginSample : public Mark {
    OBJECT(ProfilerBeginSample)
    std::string sampleName;
};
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
