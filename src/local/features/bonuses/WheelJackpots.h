#pragma once

#include "local/Feature.h"
#include "wire/messages/Common.h"
#include "wire/messages/Play.h"

// The jackpots of the daily wheels, by the names of their MetaJackpotType. The residents raise them by the clock, until
// one of them wins.
namespace Korvane::Local {

inline constexpr const char *DAILY_WHEEL = "DAILY_BONUS", *MEGA_WHEEL = "DAILY_MEGA_WHEEL";

// Where a wheel has stopped. A 0 among its coins is the jackpot.
struct WheelStop {
    int index = 0;
    bool isJackpot = false;
    int64_t base = 0;     // of what it pays, for the jackpot with the player's tier
    int64_t coins = 0;    // that with the event, and at his level and tier
    int64_t jackpot = 0;  // what that was worth to him without the event, won or not
    double event = 1;     // by which all was multiplied
};
// The kind is that of WithLevel, the numerator that of an event which multiplies the wheel.
WheelStop TurnWheel(Call& call, const char* wheel, const Engine::List<int64_t>& coins,
                    const Engine::List<double>& chances, std::string_view kind, int64_t numerator);

// What the player would win from now on. He wins what he sees, so a resident does only when the player is told anew.
MessageList<JackpotInfo> DescribeJackpot(Call& call, const std::string& wheel);

}
