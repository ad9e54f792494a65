#pragma once

#include "slot/engine/reels/machine/BaseSlotMachine.h"

// What the channels hear when a machine stops.
namespace RedoDoror::StopEvents {

constexpr std::string_view ON_SLOT_EVENT = "OnSlotEvent", ON_SLOT_DETAIL_EVENT = "OnSlotDetailEvent";
constexpr const char* PREPARE_STOPPED_REEL_EVENT = "PrepareStoppedReel";
constexpr const char* PREPARE_STOPPED_SPECIAL_SYMBOL = "PrepareStoppedSpecialSymbol";
constexpr const char* STOPPED_SLOT_MACHINE = "StoppedSlotMachine";
constexpr const char* STOP_EFFECT_ANIMATION_NAME = "Stop Effect";

void SendPrepareStoppedReel(const BaseSlotMachine& machine, int reelIndex);
// Plays the effect on a symbol of which the players expect something.
void StopSpecialSymbol(const BaseSlotMachine& machine, BaseSymbol& symbol);
void SendStoppedSlotMachine(const BaseSlotMachine& machine);

// The cells of the reel that the players watch.
List<Cell> GetExpectationSpots(const BaseSlotMachine& machine, int reelIndex);

}
