/*
 * Requests an image for a URL and switches between image, background and loading object as it
 * comes and goes. Each failure starts Retry, which waits and requests again, so the loop lives in
 * the callbacks rather than in one routine. Setting another URL or disabling the component stops a
 * retry that is waiting.
 */
#include "views/icons/WebImageController.h"

#include "engine/object/SceneObject.h"
#include "views/MetaContextElementUtils.h"

namespace Korvane {

namespace {

constexpr int64_t DEFAULT_WAIT_INTERVAL = 200, MAX_WAIT_INTERVAL = 5000;

}

void WebImageController::SetWebImage(const std::string& url, bool useDefaultIcon) {
    StopRoutines();
    imageURL = url;
    useBackground = useDefaultIcon;
    retriedCount = 0;
    Request();
}

int64_t WebImageController::GetWaitTimeMs() const {
    // Failures 1, 2 and 5 wait 200, 400 and 3200 ms; the sixth would wait 6400 and gets 5000. The
    // clamp keeps the shift in range however many failures are counted.
    return std::min(MAX_WAIT_INTERVAL, DEFAULT_WAIT_INTERVAL << std::clamp(retriedCount - 1, 0, 16));
}

void WebImageController::OnEnable() {
    const bool hasImage = isDownloaded && MetaContextElementUtils::GetSprite(imageContextElement);
    if (!hasImage && !imageURL.empty()) SetWebImage(imageURL, useBackground);
}

void WebImageController::Request() {
    ShowImage(false);
    const auto show = [self = Ref(this)] {
        if (self) self->ShowImage(true);
    };
    Element(imageContextElement).SetWebImage(imageURL, show, Bind(this, &WebImageController::OnFailed));
}

void WebImageController::ShowImage(bool isThere) {
    isDownloaded = isThere;
    imageContextElement->sceneObject->SetActive(isThere);
    if (backgroundObject) backgroundObject->SetActive(!isThere && useBackground);
    if (loadingObject) loadingObject->SetActive(!isThere && !imageURL.empty());
}

void WebImageController::OnFailed() {
    if (IsActive() && !isDownloaded) Retry();
}

Routine WebImageController::Retry() {
    ++retriedCount;
    co_await Seconds(static_cast<float>(GetWaitTimeMs()) / 1000);
    Request();
}

DESCRIBE(WebImageController, Component, FIELDS(loadingObject, backgroundObject, imageContextElement),
         OPERATIONS(SetWebImage))

}
