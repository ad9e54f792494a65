#pragma once

#include "blackboard/stored/ActionListPlayerCollection.h"
#include "slot/engine/records/SymbolInfo.h"
#include "slot/engine/reels/movement/ReelMovement.h"

namespace RedoDoror {

// Moves the reel by action lists that come with the machine, in fixed steps, and draws it smoothly between them.
//
// The lists say when the reel spins, brakes and stands still: they call SetSpinState, OnSpin, OnPrepareStopped and
// OnStopped, and before they brake one of the operations that let the result come in. Three variables of the reel's
// blackboard are theirs: "position" tells how far the reel still is from its stop, "velocity" and "acceleration" are
// what it moves by. An acceleration holds for one step.
class ActionReelMovement : public ReelMovement {
    OBJECT(ActionReelMovement)

    // One collection for each movement type of the machine. Its first list spins the reel, its second one stops it.
    std::vector<Ref<ActionListPlayerCollection>> actions;
    Vector3 forceStopVelocity{0, -3500, 0};
    bool lockedOutOfBound = false;  // symbols are not renewed while it moves
    bool blankSolver = false;       // blanks and symbols take turns also where the result joins the moving strip

    Vector3 velocity, acceleration;
    Vector3 displacement;  // that is still to go

    void OnEnable() override { Wake(); }
    void OnFixedStep() override;
    void OnUpdate() override;

    // At a standstill, the reel shows its result whatever the lists have left of the way.
    void SetSpinState(SpinState value) override;
    float GetVelocity() const override { return velocity.y; }
    void Spin() override;
    void Stop() override;
    void ForceStop() override;
    void Play(int actionIndex) override { Queue(GetAction(actionIndex)); }
    void Play(const std::string& actionName) override;

protected:
    ActionReelMovement() = default;

    // Takes the reel further by one step.
    virtual void Move(float seconds) = 0;
    // Lets symbols in and out after it has moved.
    virtual void UpdateEnds() = 0;
    virtual bool IsResting() const { return IsStopped(); }

    void Translate(float seconds);
    // From now on that way leads to the result.
    void Aim(Vector3 way);

    // The strip's symbol at any index, as the reel shows it.
    Shared<SymbolInfo> GetStripSymbol(int index) const;

    Vector3 movement;  // in the last step

private:
    struct Variables {
        Ref<Variable> position, velocity, acceleration;
    };

    ActionListPlayerCollection* GetActions() const;
    ActionListPlayer* GetAction(int actionIndex) const;
    void Queue(ActionListPlayer* player);
    void Wake();
    void RunActions();
    // Hands what is theirs to the lists, and takes it back.
    template <class F>
    Status WithVariables(F&& run);

    std::vector<Ref<ActionListPlayer>> pendingActions;
    Ref<ActionListPlayer> stopAction;
    Variables variables;
    double updateTime = 0;
    int fixedCount = 0;  // steps in this frame
    bool aimed = false;
};

}
