/*
 * Runs an endless routine that waits for a random time, starts a list chosen by weight and waits
 * until it reports its finish.
 */
#include "core/random/RandomUtils.h"
#include "graph/tasks/ActionListPlayer.h"

namespace RedoDoror {

// Plays one of its action lists, picked by weight, after a random pause, again and again.
class RandomAction : public Component {
    OBJECT(RandomAction)

    std::vector<Ref<ActionListPlayer>> players;
    std::vector<int> playerWeights;
    float coolTimeMin = 0;
    float coolTimeMax = 0;

    void OnEnable() override {
        // Ends the loop of an earlier enabling, so that two never run side by side; the flag is
        // cleared as that loop may have left it set.
        StopRoutines();
        running = false;
        Play();
    }

private:
    Routine Play() {
        // Accumulated once per enabling, so later changes of the weights wait for the next one.
        const List<int> weights = RandomUtils::GetAccumulatedWeightList(playerWeights);
        for (;;) {
            while (running) co_await NextFrame();
            co_await Seconds(Random::Range(coolTimeMin, coolTimeMax));
            // Set before Play, so that a list which finishes at once can still clear it.
            running = true;
            players.at(RandomUtils::WeightRandom(weights))->Play(Bind(this, &RandomAction::OnFinish));
        }
    }
    void OnFinish(bool) { running = false; }

    bool running = false;
};

DESCRIBE(RandomAction, Component, FIELDS(players, playerWeights, coolTimeMin, coolTimeMax))

}
