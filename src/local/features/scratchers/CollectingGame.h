#pragma once

#include "local/Feature.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

// Pieces that others have given the player: they are his, and shown to him once.
void ReceivePieces(Call& call, ScratcherPieceInfo& piece, int count);

}
