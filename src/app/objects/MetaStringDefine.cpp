/*
 * Builds each bundle name on the first call and keeps it, so the returned references stay valid
 * and later calls cost nothing.
 */
#include "app/objects/MetaStringDefine.h"

#include "core/settings/ApplicationSettings.h"

namespace Korvane::MetaStringDefine {

const std::string& LOBBY_BUNDLE_NAME() {
    static const std::string lobbyBundleName = ApplicationSettings::MakeApplicationBundleName("lobby");
    return lobbyBundleName;
}

const std::string& LOBBY_SOUND_BUNDLE_NAME() {
    static const std::string lobbySoundBundleName = ApplicationSettings::MakeApplicationBundleName("lobbysnd");
    return lobbySoundBundleName;
}

}
