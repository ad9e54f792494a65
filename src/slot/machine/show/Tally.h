#pragma once

#include "core/Namespaces.h"
#include "engine/motion/animator/Animator.h"
#include "engine/time/Routine.h"
#include "engine/ui/graphic/Label.h"

namespace ZaruDovido::Slot {

// What a total would tell by now, large over the title. It is there while a feature pays, and what that pays flies
// here.
class Tally : public Component {
    OBJECT(Tally)

    Ref<Label> text;
    Ref<Animator> animator;  // with "Update"

    bool IsOpen() const { return sceneObject->IsActive(); }
    void Open();
    void Close() { sceneObject->SetActive(false); }
    // Runs up to what that is by now. The bar follows at once, so that no two sums show.
    void Update();

private:
    Routine Run(int64_t from, int64_t to);
    void Show(int64_t credit);

    int64_t shown = 0;
    SoleRoutine running;
};

}
