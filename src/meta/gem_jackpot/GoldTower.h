#pragma once

#include "state/metagames/GemJackpot.h"
#include "views/View.h"
#include "wire/enums/Session.h"

// What the gold tower shares with the buttons that lead there.
namespace Korvane::GoldTower {

int GetEventId();
int64_t GetNextFreeSpin();
bool IsFreeSpinReady();

// What an event multiplies the prizes by for who comes in now.
int64_t GetNumeratorAtDoor();
// Lets a text with a ChaseTypeLong run along with the grand jackpot, as an event multiplies it.
void ShowGrandJackpot(const Element& text, int64_t eventNumerator = GetNumeratorAtDoor());
// What events change now takes turns in the sign's "Text". The keys are of texts for more in prizes, and for cheaper
// spins.
void ShowOffers(const Element& sign, const char* moreKey, const char* lessKey);

}
