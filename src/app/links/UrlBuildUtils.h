#pragma once

#include <string>

namespace Korvane::UrlBuildUtils {

// The support page, with what it should know of the player and his device.
std::string GetHelpCenterUrl(const std::string& supportPageUrl);
void OpenHelpCenter();

}
