#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "core/random/RandomUtils.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

enum class PickType {
    Random,
    RandomWithoutDuplicate,  // never the same twice in a row
    SequentialClamped,       // stays with the last one
    SequentialLoop,
    PingPong,  // there and back
};
ENUM_NAMES(PickType, Random, RandomWithoutDuplicate, SequentialClamped, SequentialLoop, PingPong)

struct SFX {
    RECORD(SFX)

    std::string handlerId;
    int weight = 1;              // for the random ones
    Ref<ObjectPool> customPool;  // of its sources, where it has its own
};

// Plays another one of its sounds each time.
class CustomSFXController : public Component {
    OBJECT(CustomSFXController)

    PickType pickType = PickType::SequentialClamped;
    std::vector<SFX> sfxList;
    List<int> accumulatedWeights;  // kept in content, as is the total: the list has the weights
    int totalWeight = 0;
    int pickedIndex = -1;  // none yet
    bool reverse = false;

    void Play() {
        Pick();
        if (GSSource* const source = GetPickedSource()) source->Play();
    }
    void Reset() {
        pickedIndex = -1;
        reverse = false;
    }

    void Pick() {
        const int last = static_cast<int>(sfxList.size()) - 1;
        switch (pickType) {
        case PickType::Random: pickedIndex = PickByWeight(-1); break;
        case PickType::RandomWithoutDuplicate: pickedIndex = PickByWeight(pickedIndex); break;
        case PickType::SequentialClamped: pickedIndex = std::min(pickedIndex + 1, last); break;
        case PickType::SequentialLoop: pickedIndex = pickedIndex < last ? pickedIndex + 1 : 0; break;
        case PickType::PingPong:
            if (pickedIndex >= last) reverse = true;
            else if (pickedIndex <= 0) reverse = false;
            pickedIndex = std::clamp(pickedIndex + (reverse ? -1 : 1), 0, std::max(last, 0));
            break;
        }
    }

    // A new source for the sound. Null when there is none.
    GSSource* GetPickedSource() {
        if (pickedIndex < 0 || pickedIndex >= static_cast<int>(sfxList.size())) return nullptr;
        const SFX& picked = sfxList[pickedIndex];
        IGSHandler& handler = GSManager::Find(picked.handlerId);
        if (!picked.customPool) return handler.GetSource();
        PooledObject& object = *picked.customPool->GetObject(true);
        GSSource* const source = handler.RegisterSource(*Ref(object.Get<GSSource>()));
        if (!source) object.ReturnToPool();
        return source;
    }

private:
    int PickByWeight(int excluded) const {
        std::vector<int> weights;
        for (int i = 0; const SFX& each : sfxList) weights.push_back(i++ == excluded ? 0 : each.weight);
        return RandomUtils::WeightRandom(*RandomUtils::GetAccumulatedWeightList(weights));
    }
};

DESCRIBE_RECORD(SFX, FIELDS(handlerId, weight, customPool))
DESCRIBE(CustomSFXController, Component,
         FIELDS(pickType, sfxList, accumulatedWeights, totalWeight, pickedIndex, reverse),
         OPERATIONS(Play, Reset, Pick))

}
