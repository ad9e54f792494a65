/*
 * Falls under gravity up to a top speed, sets the symbol on its cell when the next step would
 * reach it, and sends it back up at a fraction of its landing speed. The first landing tells the
 * agent that the symbol is about to stop; a later one that is too slow, or one too many, ends the
 * fall through ForceStop.
 */
#include "slot/engine/symbols/movement/BouncingCascadeMove.h"

#include "slot/engine/symbols/movement/CascadeSymbolMovement.h"

namespace RedoDoror {

namespace {

class BouncingCascadeMovementStrategy : public SymbolMovementStrategy {
public:
    BouncingCascadeMovementStrategy(CascadeSymbolMovement& agent, const BouncingCascadeMove& strategy)
        : agent(agent), strategy(strategy) {}

    void Reset() override { bouncedCount = 0; }

    void OnFixedStep() override {
        const float velocity = agent.rigidbody->GetVelocity().y, speed = std::abs(velocity);
        const bool lands = agent.GetNextHeight() <= agent.GetTargetHeight();
        if (lands && bouncedCount == 0) {
            // With the default settings a landing at 8 rebounds at 8 * 0.2 = 1.6. The symbol comes
            // back at about that speed, which is below 3, and stands.
            Bounce(speed * strategy.firstBounceVelocityMultiplier);
            return agent.OnPrepareStopped();
        }
        if (lands) {
            const int most = strategy.maximumBounceCount;
            // What has fallen for a single step doesn't rebound, or it would do so for ever.
            const float least = std::max(strategy.sleepThreshold, agent.GetStepSpeed());
            // The first bounce counts too: with a maximum of 2, a single further one follows it.
            if (speed <= least || (most != 0 && bouncedCount >= most)) return agent.ForceStop();
            return Bounce(speed * strategy.defaultBounceVelocityMultiplier);
        }
        // No gravity is added at the limit, so a falling symbol keeps that speed.
        if (strategy.maximumVelocity > 0 && speed >= strategy.maximumVelocity)
            return agent.rigidbody->SetVelocity({0, velocity < 0 ? -strategy.maximumVelocity : 1});
        agent.AddGravity();
    }

private:
    void Bounce(float velocity) {
        ++bouncedCount;
        agent.MoveTo(agent.GetTargetHeight());
        agent.rigidbody->SetVelocity({0, velocity});
    }

    CascadeSymbolMovement& agent;
    const BouncingCascadeMove& strategy;
    int bouncedCount = 0;
};

}

std::unique_ptr<SymbolMovementStrategy> BouncingCascadeMove::Create(CascadeSymbolMovement& agent) const {
    return std::make_unique<BouncingCascadeMovementStrategy>(agent, *this);
}

DESCRIBE(BouncingCascadeMove, SymbolMovementStrategyAsset,
         FIELDS(sleepThreshold, maximumBounceCount, maximumVelocity, firstBounceVelocityMultiplier,
                defaultBounceVelocityMultiplier))

}
