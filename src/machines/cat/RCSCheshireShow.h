#pragma once

#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot::RCS {  // cat

// What the cats do on and beside the reels.
class RCSCheshireShow : public Component {
    OBJECT(RCSCheshireShow)

    Ref<Animator> grin;  // behind those that pop up
    Ref<ObjectPool> popUps;
    Color pink, gold;
    Ref<Animator> walker, sitter;
    Ref<SceneObject> frame;  // around the reel that is expected

    // They pop up all over the spinning reels.
    Routine PopUp(Ref<ReelWindow> window);
    void Expect(const ReelWindow& window, const BaseReel& reel) const;
    // For a row that has brought something. Lasts longer where another one follows.
    Routine Cheer(int level, bool leadsOn);
    Routine AwaitWalker();

private:
    Ref<PooledObject> PopUpOne(const BaseReel& reel) const;
};

}
