#pragma once

#include "views/Element.h"

namespace Korvane {

// Shows an image from the web, and something else until it is there. It tries again and again while it is enabled.
class WebImageController : public Component {
    OBJECT(WebImageController)

    Ref<SceneObject> loadingObject, backgroundObject;
    Ref<ContextElement> imageContextElement;

    // The default icon is the background, which then stands for an image that is missing.
    void SetWebImage(const std::string& url, bool useDefaultIcon);
    // Twice as long after each failure, up to a limit.
    int64_t GetWaitTimeMs() const;

    void OnEnable() override;
    void OnDisable() override { StopRoutines(); }

private:
    void Request();
    void ShowImage(bool isThere);
    void OnFailed();
    Routine Retry();

    std::string imageURL;
    int retriedCount = 0;
    bool useBackground = false;
    bool isDownloaded = false;
};

}
