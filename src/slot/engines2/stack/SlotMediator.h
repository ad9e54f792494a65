#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "engine/object/Component.h"

namespace RedoDoror {

class SlotInstance;

// A reel of a machine that has its reels in layers.
class ReelInstance : public Component {
    OBJECT(ReelInstance)

    int z = 0;  // its layer
};

// By this asset everything reaches that machine, without knowing its scene.
class SlotMediator : public Asset {
    OBJECT(SlotMediator)

    // In its layer. -1 for a stranger, and while there is no machine.
    int GetReelIndex(ReelInstance& reel) const;

    Ref<SlotInstance> instance;
};

struct SlotLayer {
    RECORD(SlotLayer)

    List<Ref<ReelInstance>> reels;  // in the order in which they stop
};

class SlotInstance : public Component {
    OBJECT(SlotInstance)

    Ref<SlotMediator> mediator;
    List<SlotLayer> layers;

    void OnCreate() override { mediator->instance = this; }
};

}
