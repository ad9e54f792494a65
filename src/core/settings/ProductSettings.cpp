#include "core/settings/ProductSettings.h"

#include "engine/describe/Describe.h"

namespace Korvane {

DESCRIBE(ProductSettings, Asset, FIELDS(productVersion, appCodeName, apiSecretKey))

}
