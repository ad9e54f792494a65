#include "analytics/VipClubFunnel.h"

#include "analytics/BiEventUtils.h"
#include "engine/files/Preferences.h"

namespace Korvane::BiEventUtils {

std::string SetVIPClubFunnelType(VipClubFunnelType type) {
    const std::string contextId = GenerateContextID();
    Preferences::Current().SetInt("VIP_CLUB_FUNNEL_TYPE", static_cast<int>(type));
    Preferences::Current().SetText("VIP_CLUB_FUNNEL_CONTEXT_ID", contextId);
    return contextId;
}

}
