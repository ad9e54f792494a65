#pragma once

#include "engine/content/Asset.h"
#include "slot/engine/sound/GSHandler.h"

namespace RedoDoror {

// The sounds of a machine or a screen.
class GSHandlerList : public Asset {
    OBJECT(GSHandlerList)

    List<Owned<GSHandler>> handlers;
};

}
