#pragma once

#include "engine/object/Callback.h"
#include "state/games/GameEntry.h"

// The door of the machines, for whoever leads into one from elsewhere than its tile.
namespace Korvane {

// Whether the player may enter: by his level, by what he has opened, as a member of early access, or for the free spins
// that he has there.
bool IsGameOpen(int gameId);
// The same, and tells who may not what he can do about it. A gift to play there opens the game, whatever his level.
bool LetIntoGame(int gameId, bool hasGift = false);

// Whether he sits there already.
bool SitsAt(const EnterGame& way);
// Leads him there, if he may enter. Who sits there already stays: whoever has led him closes what covers the machine,
// where this says that he can play.
bool GoIntoGame(const EnterGame& way);
// To play what the server has just put there. The machine learns of it when it is entered, so who sits there enters it
// anew.
bool GoToPlay(const EnterGame& way);

// Tells that a newer app is needed, with the way to it. It stays while the store is open.
void OfferAppUpdate(Callback<void()> onClosed = {});

}
