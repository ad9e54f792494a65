#pragma once

#include <array>

#include "core/spin/SpinSequenceSource.h"
#include "core/variables/VariableAsset.h"

namespace RedoDoror::Zerad {

class SlotMediator;

// What slots and reels have alike: a state of the spin, which only their commands change, and a time of their own.
class Spinnable : public Component {
    OBJECT(Spinnable)

    Ref<SlotMediator> mediator;
    Ref<VariableFloat> timeScale;  // 1 without it

    SpinState GetSpinState() const { return spinState; }
    void SetSpinState(SpinState state);
    // The game time at which it last came into that state.
    double GetSpinStateTime(SpinState state) const { return stateTimes.at(static_cast<size_t>(state)); }

    float deltaTime() const;
    float fixedDeltaTime() const;

    // Queues the commands of that name; nothing for one that it doesn't know.
    virtual void SendEvent(const std::string& name) = 0;
    // Hurries the commands that allow it.
    virtual void Skip() = 0;
    void Spin() { SendEvent("Spin"); }
    void Stop() { SendEvent("Stop"); }

protected:
    virtual void OnSpinState(SpinState state) = 0;

private:
    SpinState spinState = SpinState::Stopped;
    std::array<double, 4> stateTimes{};
};

}
