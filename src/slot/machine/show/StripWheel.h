#pragma once

#include "engine/time/Routine.h"
#include "slot/engine/wheels/AnimationLinearWheel.h"
#include "slot/machine/Awaiting.h"

// For wheels of the template "Strip Wheel".
namespace ZaruDovido::Slot::StripWheel {

// A segment for each text.
void Fill(AnimationLinearWheel& wheel, const std::vector<std::string>& texts);
// Until it rests there. Throws std::out_of_range for a segment that it doesn't have.
Routine SpinTo(Ref<AnimationLinearWheel> wheel, int segment);
// The rest of that, for one that turns already.
Routine AwaitRest(Ref<AnimationLinearWheel> wheel, Patience patience = {});

}
