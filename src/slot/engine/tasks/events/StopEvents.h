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
// The same, and the effect on each symbol of which the players expect something. In a spot machine each cell is a reel
// of its own.
void PrepareStoppedReel(const BaseSlotMachine& machine, int reelIndex, bool isSpotMachine);
void SendStoppedSlotMachine(const BaseSlotMachine& machine);

}
