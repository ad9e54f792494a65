#pragma once

#include <cstdint>
#include <string>

namespace RedoDoror {

// A duration in whole hours, minutes and seconds, without the parts that are 0: "1 hour2 minutes".
std::string MsToTimeText(int64_t ms);

}
