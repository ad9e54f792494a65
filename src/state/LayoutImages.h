#pragma once

#include "core/Namespaces.h"
#include "engine/base/List.h"
#include "graph/runtime/Blackboard.h"

// In-app messages, notices and the banners between the slots have layouts that the server designs. These are their
// images from the web.
namespace Korvane {

namespace IAMUtils {

// The first one that shows. Empty without any, or without a layout.
std::string GetImageUrlFromComponentViewer(Blackboard* viewerInfo);

}

// To be fetched ahead.
namespace BlackboardQueryUtils {

List<std::string> GetSlotBannerImageList();
List<std::string> GetInAppMessageWebImageUrlList();

}

}
