/*
 * Moves the float property of a UI element step by step until it reaches a goal. Run checks at the
 * start that the element is there and prepares the move. After that, Move runs with each update,
 * writes the next value and tells when the goal is reached. The kinds differ in their step: a
 * share of a set duration, a step that grows with the elapsed time, or a fixed amount per update.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "graph/AnyParameter.h"
#include "ui/context/controls/ContextSlider.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Moves the number of an element with each update, until the element itself tells that it is there.
class MoveFloatProperty : public AgentElementTask {
protected:
    // Returns whether it is there already.
    virtual bool Move(IContextFloatProperty& element) = 0;

    // Returns whether it can move.
    bool Run() override { return Expect<IContextFloatProperty>(); }
    void OnExecute() override {
        if (!Run()) EndAction(false);
    }
    void OnUpdate() override {
        // Looked up again with each update, so an element that is gone midway ends the task as
        // failed.
        auto* const element = Find<IContextFloatProperty>();
        if (!element) EndAction(false);
        else if (Move(*element)) EndAction();
    }
};

class LerpContextFloatProperty : public MoveFloatProperty {
    OBJECT(LerpContextFloatProperty)

    FreeParameter valueA;  // without one it starts where the element is
    Parameter<float> valueB;
    Parameter<float> elapsedSpeed;  // the seconds that it takes

    std::string info() const override {
        return fmt::format("{0}.Lerp({1},{2},{3})", AgentText(), valueA.Text(), valueB.Text(), elapsedSpeed.Text());
    }

protected:
    bool Run() override {
        const auto* const element = Expect<IContextFloatProperty>();
        if (!element) return false;
        const Value from = valueA.Get();
        // Start and target are taken once here, so a later change of valueA or valueB doesn't bend
        // a move under way.
        start = from.IsNone() ? element->GetFloatProperty() : from.To<float>();
        target = valueB;
        return true;
    }
    bool Move(IContextFloatProperty& element) override {
        if (element.GetFloatProperty() == target) return true;
        const float seconds = elapsedSpeed;
        // From 10 to 20 in 4 seconds, the first second gives the factor 0.25 and the value 12.5.
        // Once the time is up the factor is 1, for which std::lerp gives exactly the target, as
        // the comparison above needs. A duration of 0 takes this branch too and is never a
        // divisor.
        element.SetFloatProperty(std::lerp(start, target, GetElapsedTime() < seconds ? GetElapsedTime() / seconds : 1));
        return false;
    }

private:
    float start = 0;
    float target = 0;
};
DESCRIBE(LerpContextFloatProperty, AgentElementTask, FIELDS(valueA, valueB, elapsedSpeed))

// Gets faster the longer it takes.
class TweenContextFloatProperty : public MoveFloatProperty {
    OBJECT(TweenContextFloatProperty)

    Parameter<float> speed;
    Parameter<float> valueB;

    std::string info() const override { return fmt::format("{0}.Tween({1})", AgentText(), valueB.Text()); }

protected:
    bool Move(IContextFloatProperty& element) override {
        const float value = element.GetFloatProperty(), target = valueB, step = speed * GetElapsedTime();
        if (value == target) return true;
        // The clamp makes the value land on the target instead of swinging around it: at 9 with
        // target 10, speed 2 and 1.5 seconds elapsed, the step is 3 and the result 10.
        element.SetFloatProperty(value < target ? std::min(value + step, target) : std::max(value - step, target));
        return false;
    }
};
DESCRIBE(TweenContextFloatProperty, AgentElementTask, FIELDS(speed, valueB))

// Fills a slider by the same amount with each update.
class SetContextSlider : public MoveFloatProperty {
    OBJECT(SetContextSlider)

    Parameter<float> max;
    Parameter<float> velocity;
    bool isImmediate = false;

    std::string info() const override {
        return fmt::format("{0}.slider value to {1} by speed {2}", AgentText(), max.Text(), velocity.Text());
    }

protected:
    bool Run() override {
        auto* const slider = Expect<ContextSlider>("IContextFloatProperty");
        if (!slider) return false;
        if (isImmediate) {
            slider->SetFloatProperty(max);
            // Run still returns true after this, since false would make OnExecute end the task
            // again as failed.
            EndAction();
        } else if (velocity <= 0) {
            Log::Error("[Context] velocity should be positive value");
            return false;
        }
        return true;
    }
    bool Move(IContextFloatProperty& element) override {
        const float value = element.GetFloatProperty();
        element.SetFloatProperty(std::min(value + velocity, max.Get()));
        // Judges the value from before the write, so the task ends one update after the slider is
        // full. From 0 to 1 by 0.4 it writes 0.4, 0.8 and 1, and the fourth update ends it.
        return value >= max;
    }
};
DESCRIBE(SetContextSlider, AgentElementTask, FIELDS(max, velocity, isImmediate))

}

}
