/*
 * Lets a symbol drop under gravity until it is below its cell, then lifts it at a steady speed.
 * Reset puts each fall in the first phase; the step that finds the symbol too low halts it and
 * calls OnPrepareStopped, and later steps raise it until ForceStop puts it in place.
 */
#include "engine/object/World.h"
#include "slot/engine/symbols/movement/CascadeSymbolMovement.h"

namespace RedoDoror {

// Symbols fall past their cells and come back up.
class RecoveringCascadeMove : public SymbolMovementStrategyAsset {
    OBJECT(RecoveringCascadeMove)

    float recoverVelocity = 700;  // in units a second

    std::unique_ptr<SymbolMovementStrategy> Create(CascadeSymbolMovement& agent) const override;
};

namespace {

class RecoveringCascadeMovementStrategy : public SymbolMovementStrategy {
public:
    RecoveringCascadeMovementStrategy(CascadeSymbolMovement& agent, const RecoveringCascadeMove& strategy)
        : agent(agent), strategy(strategy) {}

    void Reset() override { isDamping = false; }

    void OnFixedStep() override {
        const float height = agent.GetHeight();
        const bool isBelow = height < agent.GetTargetHeight();
        if (isDamping) {
            // The last move may have carried it past the cell; landing sets it on the exact
            // target.
            if (!isBelow) return agent.ForceStop();
            // At 700 and a step of 0.02 it rises by 14.
            agent.MoveTo(height + strategy.recoverVelocity * World::Current().clock.fixedDelta);
        } else if (isBelow) {
            isDamping = true;
            // Otherwise it would go on falling between the moves that lift it.
            agent.rigidbody->SetVelocity({});
            agent.OnPrepareStopped();
        } else {
            agent.AddGravity();
        }
    }

private:
    CascadeSymbolMovement& agent;
    const RecoveringCascadeMove& strategy;
    bool isDamping = false;
};

}

std::unique_ptr<SymbolMovementStrategy> RecoveringCascadeMove::Create(CascadeSymbolMovement& agent) const {
    return std::make_unique<RecoveringCascadeMovementStrategy>(agent, *this);
}

DESCRIBE(SymbolMovementStrategyAsset, Asset)
DESCRIBE(RecoveringCascadeMove, SymbolMovementStrategyAsset, FIELDS(recoverVelocity))

}
