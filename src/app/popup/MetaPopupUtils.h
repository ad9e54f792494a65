#pragma once

#include "state/Screens.h"

namespace Korvane::MetaPopupUtils {

// Whether popups are laid out for a device that is held upright.
inline bool IsActiveVerticalMode() {
    return BlackboardQueryUtils::GetOrientation() == ClientModels::Orientation::PORTRAIT;
}

}
