#pragma once

#include "slot/engine/symbols/Symbol.h"

namespace ZaruDovido::Slot {

// Gives what a symbol shows the size and the place for its cell, however flat a WindowZoom has made that.
void FitSymbol(const Symbol& symbol);

}
