#pragma once

#include <string_view>

namespace ZaruDovido::Slot {

// Takes over what the server tells there of what it keeps for each bet. BetValue reads it.
void KeepBetStates(std::string_view path);

}
