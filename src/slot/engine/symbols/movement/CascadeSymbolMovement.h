#pragma once

#include "engine/motion/physics/Body.h"
#include "engine/object/SceneEvent.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/engine/symbols/movement/SymbolMovement.h"
#include "slot/engine/symbols/movement/SymbolMovementStrategy.h"

namespace RedoDoror {

class ReelMovement;

// Lets its symbol fall into its cell. From Spin to Stop it hangs where the reel has put it; then it falls, and tells
// the reel when it has landed and when it stands.
//
// Without a strategy it falls onto what is below, as physics has it, and stands once it has hardly moved for a while.
class CascadeSymbolMovement : public SymbolMovement {
    OBJECT(CascadeSymbolMovement)

    Ref<BaseSymbol> symbol;
    Ref<Body> rigidbody;
    float gravityScale = 1;
    float sleepThreshold = 0;  // the squared speed that it hardly moves below
    float timeToSleep = 0;
    Ref<SymbolMovementStrategyAsset> strategyAsset;
    SceneEvent<Ref<BaseSymbol>> onPrepareStopped, onStopped;

    void OnCreate() override;
    void OnEnable() override { SetCalled(Moment::FixedStep, false); }
    void OnDisable() override;
    void OnFixedStep() override;
    void OnTouchBegin(const Touch& touch) override;

    float GetVelocity() const override;
    void Spin() override;
    void Stop() override;
    void ForceStop() override;
    bool CompleteMovement() const { return GetHeight() == GetTargetHeight(); }

    // For the strategies. Heights are those of the reel.
    float GetHeight() const { return symbol->rectTransform().GetAnchoredPosition().y; }
    float GetTargetHeight() const { return targetPosition.y; }
    // Where the next step would take it.
    float GetNextHeight() const;
    // In the next step, from where it goes on at its velocity.
    void MoveTo(float height);
    void AddGravity();
    // That gravity gives it in a step.
    float GetStepSpeed() const;
    void OnPrepareStopped();

private:
    ReelMovement& reelMovement() const;
    // Only its height is left to go.
    void UpdateSymbolPosition();
    void Land();

    std::unique_ptr<SymbolMovementStrategy> strategy;
    Vector3 targetPosition;
    float sleepTime = 0;
};

}
