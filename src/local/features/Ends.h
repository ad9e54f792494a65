#pragma once

#include "local/Feature.h"

// Whatever is over by the time of a request, such as an event, a season or a week, is settled as the request begins, in
// one place. So nothing ends in the middle of it: a reward only gives, and who leaves his club takes along what that
// owed him. Who has something that ends names beside his paths what settles it, which does nothing in between:
//
//     const EndRule WEEKS{SettleWeeks};
namespace Korvane::Local {

struct EndRule {
    explicit EndRule(void (*settle)(Call&));
};

// Asks all rules.
void SettleEnds(Call& call);

}
