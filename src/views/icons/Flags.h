#pragma once

#include "core/Namespaces.h"
#include "engine/draw/Picture.h"

namespace Korvane {

// By a country's code of two letters, in either case. Null for what is no country. It stays for good.
Picture* GetFlag(std::string_view countryCode);

}
