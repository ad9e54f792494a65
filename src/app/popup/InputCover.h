#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

// Takes all input, unseen, for as long as it lives: from a press until the screen has shown what follows, so that
// nothing moves under the next one. Popups that open meanwhile lie over it.
class InputCover {
public:
    InputCover();
    InputCover(const InputCover&) = delete;
    ~InputCover();

private:
    const Ref<SceneObject> popup;
};

}
