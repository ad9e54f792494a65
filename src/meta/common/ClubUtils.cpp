#include "meta/common/ClubUtils.h"

#include "state/PlayerRecord.h"

namespace Korvane::ClubUtils {

bool IsClubber() {
    // Who has just been taken out of his club still has its id until the next sync.
    constexpr BlackboardQueryUtils::StateValue<bool> isClubber{"/isClubber", true};
    return BlackboardQueryUtils::GetMyClubId() >= 1 && isClubber();
}

}
