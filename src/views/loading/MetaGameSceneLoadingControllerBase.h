#pragma once

#include "views/loading/BundleLoadingControllerBase.h"

namespace Korvane {

// The loading view of a meta-game, which also reports the steps of its download.
class MetaGameSceneLoadingControllerBase : public BundleLoadingControllerBase {
    OBJECT(MetaGameSceneLoadingControllerBase)

protected:
    // Sets the two fields below.
    virtual void SetPassiveEventData() = 0;

    void SendStep(const std::string& step);
    void OnBeginLoading() override;
    void OnSuccessLoading() override { SendStep("content_download_end"); }
    void OnRetryLoading() override { SendStep("retry"); }

    std::string metaType;        // as the reports call the meta-game
    int64_t passiveEventId = 0;  // of its event, if it has one
};

}
