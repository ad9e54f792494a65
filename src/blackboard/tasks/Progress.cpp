/*
 * Tasks by which several jobs report to one weighted progress that is kept in a blackboard
 * variable. GetWeightProgress finds or makes it and hands the shared pointer to saveAs; the tasks
 * that add, update and total take it from their weightProgress parameter. ProgressTask does the
 * null check for them, so that Run gets a reference to a real object.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/performance/WeightProgress.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Several jobs share one.
using SharedProgress = std::shared_ptr<WeightProgress>;

class GetWeightProgress : public InstantTask {
    OBJECT(GetWeightProgress)

    Parameter<std::string> valueA;  // from the main or the content blackboard
    Parameter<bool> clear;
    Parameter<SharedProgress> saveAs;

protected:
    void Perform() override {
        // The variable is made if need be, but an empty handle can still come back, and then there
        // is nowhere to keep the progress.
        const auto variable = BlackboardUtils::GetOrCreateVariable<SharedProgress>(valueA.Get());
        if (!variable) return Fail();
        // A new progress goes into the variable before it is handed out, so the next task with the
        // same path gets this object and not another.
        if (!*variable) variable.Set(std::make_shared<WeightProgress>());
        // Acts on the shared object, so all who hold the pointer see it.
        if (clear) (*variable)->Clear();
        saveAs = *variable;
    }
};
DESCRIBE(GetWeightProgress, InstantTask, FIELDS(valueA, clear, saveAs))

// Fails without a progress.
class ProgressTask : public InstantTask {
public:
    Parameter<SharedProgress> weightProgress;

protected:
    virtual void Run(WeightProgress& all) = 0;
    void Perform() override {
        // A copy of the pointer keeps the progress alive while Run works on it.
        const SharedProgress all = weightProgress;
        if (all) Run(*all);
        FailUnless(all != nullptr);
    }
};

class AddWeightProgress : public ProgressTask {
    OBJECT(AddWeightProgress)

    Parameter<std::string> key;
    Parameter<float> weight;

    std::string info() const override {
        return fmt::format("Add Weight Progress {0} = {1}", key.Text(), weight.Text());
    }

protected:
    void Run(WeightProgress& all) override { all.AddProgress(key.Get(), weight); }
};
DESCRIBE(AddWeightProgress, ActionTask, FIELDS(weightProgress, key, weight))

class UpdateWeightProgress : public ProgressTask {
    OBJECT(UpdateWeightProgress)

    Parameter<std::string> key;
    Parameter<float> progress;

    std::string info() const override {
        return fmt::format("Update Weight Progress {0} = {1}", key.Text(), progress.Text());
    }

protected:
    void Run(WeightProgress& all) override { all.UpdateProgress(key.Get(), progress); }
};
DESCRIBE(UpdateWeightProgress, ActionTask, FIELDS(weightProgress, key, progress))

class GetTotalWeightProgress : public ProgressTask {
    OBJECT(GetTotalWeightProgress)

    Parameter<float> progress;

protected:
    void Run(WeightProgress& all) override { progress = all.GetTotalProgress(); }
};
DESCRIBE(GetTotalWeightProgress, ActionTask, FIELDS(weightProgress, progress))

}

}
