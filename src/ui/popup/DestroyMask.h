#pragma once

#include "core/Namespaces.h"
#include "engine/base/Flags.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Who destroys a popup: the stack when it is cleared, or whoever has opened it.
enum class DestroyPolicy { Auto = 1, Manual = 2 };
ENUM_NAMES(DestroyPolicy, Auto, Manual)

class DestroyMask : public Component {
    OBJECT(DestroyMask)

    DestroyPolicy policy = DestroyPolicy::Auto;
};

}
