#include "slot/engine/reels/Reel.h"

namespace RedoDoror {

// The reel of the machines whose symbols fall one by one. Content names it beside a CascadeReelMovement.
class CascadeReel : public Reel {
    OBJECT(CascadeReel)
};
DESCRIBE(CascadeReel, Reel)

}
