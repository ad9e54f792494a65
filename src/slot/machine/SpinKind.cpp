/*
 * Ranks a spin by what the blackboard holds: turbo beats the rest, a present bonus counts like
 * autospin, and a missing turbo flag means off.
 */
#include "slot/machine/SpinKind.h"

#include "blackboard/BlackboardUtils.h"
#include "blackboard/ContentBlackboard.h"
#include "core/Namespaces.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

SpinKind KindOfSpin() {
    if (FindVariable<bool>("./customData/isTurbo").Or(false)) return TURBO;
    return FindValue<bool>("./autoSpin") || ContentBlackboard::Bonus() ? BY_ITSELF : BY_HAND;
}

}
