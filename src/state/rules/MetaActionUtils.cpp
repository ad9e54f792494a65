/*
 * Carries four texts of an advertisement's attribution through the preferences. One table ties
 * each preference key to a name in the JSON and a field of the request, and keeping, reading and
 * removing all walk it.
 */
#include "state/rules/MetaActionUtils.h"

#include "engine/files/Preferences.h"
#include "wire/messages/Account.h"

namespace Korvane::MetaActionUtils {

namespace {

using Advertisement = ClientModels::UaFeaturedSlotRequestV1;
// A row added here is stored, read and removed without further code. Changing a key leaves what
// was stored under the old one behind.
constexpr struct {
    const char *key, *name;
    std::string Advertisement::* field;
} ADVERTISEMENT_KEYS[] = {
    {"AdjustCampaignKey", "campaign", &Advertisement::campaign},
    {"AdjustAdgroupKey", "adgroup", &Advertisement::adgroup},
    {"AdjustCreativeKey", "creative", &Advertisement::creative},
    {"AdjustFbInstallReferrerKey", "fbInstallReferrer", &Advertisement::fbInstallReferrer},
};

}

void KeepAdvertisement(const Engine::Json& attribution) {
    for (const auto& each : ADVERTISEMENT_KEYS)
        Engine::Preferences::Current().SetText(each.key, attribution[each.name].Text());
}

Advertisement GetAdvertisement() {
    Advertisement kept;
    for (const auto& each : ADVERTISEMENT_KEYS) kept.*each.field = Engine::Preferences::Current().GetText(each.key);
    return kept;
}

void RemoveAdjustFTUEKeys() {
    for (const auto& each : ADVERTISEMENT_KEYS) Engine::Preferences::Current().Remove(each.key);
}

}
