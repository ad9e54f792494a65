/*
 * Keeps one funnel's type and context id in Preferences, so that steps sent much later still carry
 * the id made at its start. SetVIPClubFunnelType writes both, SendVIPClubFunnel reads them back,
 * and ClearVIPClubFunnel forgets them.
 */
#include "analytics/VipClubFunnel.h"

#include "analytics/BiEventUtils.h"
#include "engine/files/Preferences.h"

namespace Korvane::BiEventUtils {

namespace {

constexpr std::string_view TYPE = "VIP_CLUB_FUNNEL_TYPE", CONTEXT_ID = "VIP_CLUB_FUNNEL_CONTEXT_ID";

}

std::string SetVIPClubFunnelType(BIVIPClubFunnelType type) {
    const std::string contextId = GenerateContextID();
    Preferences::Current().SetInt(TYPE, static_cast<int>(type));
    Preferences::Current().SetText(CONTEXT_ID, contextId);
    return contextId;
}

std::string GetVIPClubFunnelContextID() { return Preferences::Current().GetText(CONTEXT_ID); }

void ClearVIPClubFunnel() {
    for (const std::string_view key : {TYPE, CONTEXT_ID}) Preferences::Current().Remove(key);
}

void SendVIPClubFunnel(BIVIPClubFunnelStep step, bool isAutoFill) {
    // The enum starts at 0, so -1 can only mean that no type is stored; the event then goes out
    // with an empty type.
    const int type = Preferences::Current().GetInt(TYPE, -1);
    SendAE("client_vip_club_funnel",
           {{"type", type < 0 ? "" : LowerName(static_cast<BIVIPClubFunnelType>(type))},
            {"step", LowerName(step)},
            {"context_id", GetVIPClubFunnelContextID()},
            {"is_auto_fill", NullUnless(step == BIVIPClubFunnelStep::EMAIL_CONNECT_DONE, isAutoFill)}});
}

}
