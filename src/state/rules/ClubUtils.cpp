#include "state/rules/ClubUtils.h"

#include "state/PlayerRecord.h"

namespace Korvane::ClubUtils {

bool IsClubber() {
    // What the server tells with the challenges is newer than the id.
    constexpr BlackboardQueryUtils::StateValue<bool> isClubber{"/isClubber", true};
    return BlackboardQueryUtils::GetMyClubId() >= 1 && isClubber();
}

}
