#pragma once

#include <cstdint>
#include <string>

namespace Korvane {

// The coins and the gems of a prize, as far as there are any.
std::string DescribeSearchReward(int64_t coins, int64_t gems);

}
