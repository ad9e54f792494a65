/*
 * Reports the steps of a loading view; the subclass is asked for the report's two fields on a step
 * that finds metaType still empty.
 */
#include "views/loading/MetaGameSceneLoadingControllerBase.h"

#include "app/loading/MetaBundleUtils.h"

namespace Korvane {

void MetaGameSceneLoadingControllerBase::OnBeginLoading() { SendStep("content_download_start"); }

void MetaGameSceneLoadingControllerBase::SendStep(const std::string& step) {
    if (metaType.empty()) SetPassiveEventData();
    MetaBundleUtils::SendMetaGameLoadingBIEvent(GetContextId(), step, metaType, passiveEventId);
}

DESCRIBE(MetaGameSceneLoadingControllerBase, BundleLoadingControllerBase)

}
