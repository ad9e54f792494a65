#pragma once

#include "blackboard/BlackboardUtils.h"
#include "core/Namespaces.h"

namespace ZaruDovido::Slot::RHK {  // ladder

// What a value symbol adds to the boards. The server tells it in tenths of the bet, as the symbol's "index".
inline int64_t PrizeOf(int tenths) { return BlackboardUtils::FindValue<int64_t>("./betCredit") * tenths / 10; }

}
