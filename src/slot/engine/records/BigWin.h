#pragma once

#include "engine/base/Dictionary.h"
#include "engine/base/List.h"

namespace RedoDoror {

// From the smallest.
inline const List<std::string> BIG_WINS{"BIG", "SUPER_BIG", "MEGA", "SUPER_MEGA", "EPIC"};

// The place of the highest of these types that a win reaches, each being so many bets; -1 where it reaches none.
int GetBigWinType(int64_t win, int64_t bet, const Dictionary<std::string, int>& multipliers,
                  const List<std::string>& types = BIG_WINS);

}
