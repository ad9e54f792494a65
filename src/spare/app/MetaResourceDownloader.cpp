#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace Korvane {

struct ResourceInfo {
    RECORD(ResourceInfo)

    Ref<Asset> resource;
    std::string path;
};

// Assets that are loaded and kept together with this list of them.
class MetaResourceDownloader : public Asset {
    OBJECT(MetaResourceDownloader)

    std::vector<ResourceInfo> resourceList;
};

DESCRIBE_RECORD(ResourceInfo, FIELDS(resource, path))
DESCRIBE(MetaResourceDownloader, Asset, FIELDS(resourceList))

}
