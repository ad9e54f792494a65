#include "slot/engine/sound/GSManager.h"
#include "slot/engines2/stack/SlotMediator.h"

namespace RedoDoror {

enum class PlayMethod { UseIndex, UseCount };
ENUM_NAMES(PlayMethod, UseIndex, UseCount)

// One for each reel, or for each number of spots. The last serves for all beyond it.
struct ExpectationSounds {
    RECORD(ExpectationSounds)

    List<std::string> soundList;
    PlayMethod playMethod = PlayMethod::UseCount;

    void Play(int index, int count) const {
        if (soundList.empty()) return;
        const int last = static_cast<int>(soundList.size()) - 1;
        GSManager::Play(soundList[std::clamp(playMethod == PlayMethod::UseIndex ? index : count - 1, 0, last)]);
    }
};

// Plays a sound when a reel brings a spot that the player waits for.
class ExpectedSpotsSoundController : public Component {
    OBJECT(ExpectedSpotsSoundController)

    Ref<Zerad::SlotMediator> slot;
    List<Ref<Zerad::SpinOutputExpectationSubset>> outputs;
    List<ExpectationSounds> sounds;  // for each of them

    void Expectation(Ref<Zerad::ReelInstance> reel) const {
        const int index = GSManager::Instance() ? slot->GetReelIndex(*reel) : -1;
        for (size_t i = 0; index >= 0 && i < outputs.size(); ++i)
            if (const auto spots = outputs[i]->GetExpectedSpots(); index < std::ssize(spots) && !spots[index].empty())
                sounds.at(i).Play(index, outputs[i]->GetExpectedValues().at(index));
    }
};

DESCRIBE_RECORD(ExpectationSounds, FIELDS(soundList, playMethod))
DESCRIBE(ExpectedSpotsSoundController, Component, FIELDS(slot, outputs, sounds), OPERATIONS(Expectation))

}
