#pragma once

#include "core/Namespaces.h"
#include "engine/motion/animator/Animator.h"
#include "engine/time/Routine.h"

namespace ZaruDovido::Slot {

// Veils over the upper rows of the window above it, each with a lock. What lies there shows through.
class RowLocks : public Component {
    OBJECT(RowLocks)

    Ref<Animator> lock;   // the template of one row, with "Unlock"
    Ref<Animator> frame;  // of the window, with "Win" for when all are open

    // Those from the first open row on have none.
    void Show(int firstRow);
    // One after the other, from the lowest.
    Routine Open(int firstRow);

private:
    std::vector<Ref<Animator>> locks;  // by row, from the top
    int first = 0;
};

}
