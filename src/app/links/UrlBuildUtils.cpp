/*
 * Builds the link to the support page and opens it. GetHelpCenterUrl gathers facts about the app,
 * the device and the player into one JSON object and appends it to the page as a query.
 * OpenHelpCenter takes the page from the state that the server fills and hands the link to
 * NativeHelper. The controller at the end brings the menu's event to the same function.
 */
#include "app/links/UrlBuildUtils.h"

#include "core/host/Analytics.h"
#include "core/settings/ApplicationSettings.h"
#include "core/settings/ProductSettings.h"
#include "device/NativeHelper.h"
#include "engine/device/NativeSide.h"
#include "engine/text/Encoding.h"
#include "events/EventBehaviour.h"
#include "state/StateValue.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

using BlackboardQueryUtils::StateValue;

std::string UrlBuildUtils::GetHelpCenterUrl(const std::string& supportPageUrl) {
    std::string device = ApplicationSettings::GetDeviceModel(), application = StateValue<std::string>{"/appName"}();
    // Drops the separators that a model name may hold: "Phone14,2" becomes "Phone142".
    std::erase_if(device, [](char letter) { return letter == ',' || letter == '|' || letter == '"'; });
    std::ranges::replace(application, ' ', '_');
    // A millionth of a cent keeps 19.99 from becoming 1998.
    const auto cents = static_cast<int64_t>(StateValue<double>{"/me/lifetimeSpend"}() * 100 + 1e-6);
    // The deposit is a whole number of cents, so 19.99 is sent as 1999. The platform is left empty
    // where there is no native side.
    const Json payload = Json::Object{{"ClientVersion", std::to_string(ProductSettings::GetProductVersionNumber())},
                                      {"Device", device},
                                      {"OS", ApplicationSettings::GetOperatingSystem()},
                                      {"Platform", NativeSide::Current() ? ApplicationSettings::GetPlatformName() : ""},
                                      {"UtcTimeOffset", TimeUtils::GetTimeZoneOffset()},
                                      {"Application", application},
                                      {"Country", StateValue<std::string>{"/clientCountry"}()},
                                      {"TotalGameDepositUSD", cents},
                                      {"Email", StateValue<std::string>{"/ssoAccountInfo/email"}()},
                                      {"DivisionProfileId", StateValue<std::string>{"/me/friendCode"}()}};
    // Base64 can hold '+', '/' and '=', which have a meaning of their own in a URL, so it is
    // escaped last. The page must come without a query or a closing slash, since "/?" is added
    // here.
    return supportPageUrl + "/?payload=" + EscapeUrl(ToBase64(payload.Write()));
}

void UrlBuildUtils::OpenHelpCenter() {
    const std::string page = StateValue<std::string>{"/values/misc/SUPPORT_PAGE_URL"}();
    if (page.empty()) Log::Warning("the server names no support page");
    else NativeHelper::OpenUrl(GetHelpCenterUrl(page));
}

namespace {

// Opens the help centre for the menu.
class MetaSystemMenuEventController : public EventBehaviour {
    OBJECT(MetaSystemMenuEventController)

    void OnFirstFrame() override {
        // "OnMetaUIEvent" is the type of event listened to; the handler below is bound to one name
        // within it.
        RegisterHandleEventType("OnMetaUIEvent");
        Register("OnMetaUIEvent", "OnEnterCustomerSupport",
                 Bind(this, &MetaSystemMenuEventController::OnOpenCustomerSupport));
    }

    void OnOpenCustomerSupport() {
        // Counted before the page is looked up, so a click is reported even when no page can be
        // opened.
        Analytics::CustomEvent("client_click_customer_support", {{"type", "default"}});
        UrlBuildUtils::OpenHelpCenter();
    }
};
DESCRIBE(MetaSystemMenuEventController, EventBehaviour, OPERATIONS(OnOpenCustomerSupport))

}

}
