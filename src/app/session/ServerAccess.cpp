/*
 * Reads the server addresses and the shared keys from JSON, then copies them into the app's
 * settings singletons. Read throws before a ServerAccess exists, so Install needs no checks of its
 * own.
 */
#include "app/session/ServerAccess.h"

#include "blackboard/contents/ContentKeys.h"
#include "core/settings/ApplicationSettings.h"
#include "core/settings/ProductSettings.h"

namespace Korvane {

namespace {

// The paths of all calls begin with one.
std::string WithoutSlash(std::string url) {
    while (url.ends_with('/')) url.pop_back();
    return url;
}

}

ServerAccess ServerAccess::Read(std::string url, const Json& settings) {
    const auto need = [&](const std::string& name) {
        if (settings[name].Text().empty()) throw std::runtime_error("it has no text \"" + name + '"');
        return settings[name].Text();
    };
    // The values follow the order of the struct's members. All are strings, so a swap would still
    // compile. chatUrl skips need() because Install replaces an empty one with url.
    return {WithoutSlash(std::move(url)), WithoutSlash(settings["chatUrl"].Text()),
            need("appCodeName"),          need("apiSecretKey"),
            need("firstContentKey"),      need("secondContentKey")};
}

void ServerAccess::Install() const {
    ApplicationSettings::Instance()->apiUrl = url;
    ApplicationSettings::Instance()->chattingApiUrl = chatUrl.empty() ? url : chatUrl;
    ProductSettings::Instance()->appCodeName = appCodeName;
    ProductSettings::Instance()->apiSecretKey = apiSecretKey;
    ContentKeys::Instance()->first = firstContentKey;
    ContentKeys::Instance()->second = secondContentKey;
}

}
