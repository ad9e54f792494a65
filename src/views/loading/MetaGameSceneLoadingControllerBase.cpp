#include "views/loading/MetaGameSceneLoadingControllerBase.h"

#include "app/loading/MetaBundleUtils.h"

namespace Korvane {

const std::string& MetaGameSceneLoadingControllerBase::ContextId() {
    if (contextId.empty()) contextId = GetContextId();
    return contextId;
}

void MetaGameSceneLoadingControllerBase::OnBeginLoading() { SendStep("content_download_start"); }

void MetaGameSceneLoadingControllerBase::SendStep(const std::string& step) {
    if (metaType.empty()) SetPassiveEventData();
    MetaBundleUtils::SendMetaGameLoadingBIEvent(ContextId(), step, metaType, passiveEventId);
}

DESCRIBE(MetaGameSceneLoadingControllerBase, BundleLoadingControllerBase)

}
