#include "core/screen/TargetPlatform.h"
#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/ui/canvas/Canvas.h"
#include "views/list/RecyclingList.h"

// Fits cameras and canvases to whatever screen or window there is.
namespace Korvane {

namespace {

Rect InPartsOfScreen(const Rect& pixels) {
    const Vector2 screen = Screen::Current().GetSize();
    return {pixels.x / screen.x, pixels.y / screen.y, pixels.width / screen.x, pixels.height / screen.y};
}

// Gives the cameras from here down a part of the screen, anew when that has another size. The margin camera draws the
// rest.
class CameraFitting : public Component {
    OBJECT(CameraFitting)

    TargetPlatform platform = TargetPlatform::Android;
    Ref<SceneObject> marginCameraTemplate;

    void OnCreate() override {
        if (!IsForThisPlatform(platform)) return Destroy(*this);
        for (Camera* const camera : sceneObject->GetAllBelow<Camera>()) cameras.emplace_back(camera);
        if (marginCameraTemplate) Clone(*marginCameraTemplate, sceneObject).name = "Margin Camera";
        OnUpdate();
    }
    void OnUpdate() override {
        if (std::exchange(fitted, Screen::Current().GetSize()) == Screen::Current().GetSize()) return;
        for (const Ref<Camera>& camera : cameras)
            if (camera) camera->rect = GetPart();
    }

protected:
    virtual Rect GetPart() const = 0;

private:
    std::vector<Ref<Camera>> cameras;
    Vector2 fitted;
};
DESCRIBE(CameraFitting, Component, FIELDS(platform, marginCameraTemplate))

// With bars at two sides.
class AspectRatioCameraManager : public CameraFitting {
    OBJECT(AspectRatioCameraManager)

    float targetRatio = 1.777f;

protected:
    Rect GetPart() const override {
        const Vector2 screen = Screen::Current().GetSize();
        const float excess = screen.x / screen.y / targetRatio;
        const float width = std::min(1 / excess, 1.0f), height = std::min(excess, 1.0f);
        return {(1 - width) / 2, (1 - height) / 2, width, height};
    }
};
DESCRIBE(AspectRatioCameraManager, CameraFitting, FIELDS(targetRatio))

class AspectRatioCamera : public AspectRatioCameraManager {
    OBJECT(AspectRatioCamera)
};
DESCRIBE(AspectRatioCamera, AspectRatioCameraManager)

class ScreenSafeAreaCameraManager : public CameraFitting {
    OBJECT(ScreenSafeAreaCameraManager)

protected:
    Rect GetPart() const override { return InPartsOfScreen(Screen::Current().GetSafeArea()); }

private:
    void ChangeOrientation() { OnUpdate(); }
};
DESCRIBE(ScreenSafeAreaCameraManager, CameraFitting, OPERATIONS(ChangeOrientation))

// Keeps a rectangle that fills the screen within an area of it, in pixels.
class MetaSafeArea : public Component {
    OBJECT(MetaSafeArea)

    void ApplySafeArea(Rect area) {
        const Rect part = InPartsOfScreen(area);
        Ref(Get<Rectangle>())->SetAnchors({part.x, part.y}, {part.Right(), part.Top()});
    }
    // Its anchors are parts of the screen, whichever way that is turned.
    void RefreshArea() {}
    void ChangeOrientation() {}
};
DESCRIBE(MetaSafeArea, Component, OPERATIONS(ApplySafeArea, RefreshArea, ChangeOrientation))

class PlatformCanvasSetter : public Component {
    OBJECT(PlatformCanvasSetter)

    TargetPlatform platform{};
    Vector2 resolution;

    void OnCreate() override {
        if (IsForThisPlatform(platform)) Ref(Get<Canvas>())->referenceSize = resolution;
        Destroy(*this);
    }
};
DESCRIBE(PlatformCanvasSetter, Component, FIELDS(platform, resolution))

// Halves a screen that is more than twice as large as the reference, until it no longer is.
class ScreenResizer : public Component {
    OBJECT(ScreenResizer)

    Vector2 referenceResolution{640, 360};

    void OnFirstFrame() override {
        Screen& screen = Screen::Current();
        while (screen.GetSize().x > 2 * referenceResolution.x && screen.GetSize().y > 2 * referenceResolution.y)
            screen.width /= 2, screen.height /= 2;
        Destroy(*this);
    }
};
DESCRIBE(ScreenResizer, Component, FIELDS(referenceResolution))

// Takes the size of another rectangle, as it is or turned.
class RectTransformMirror : public Component {
    OBJECT(RectTransformMirror)

    Ref<Rectangle> targetRect;
    bool inverseWH = false;
    bool useForcePortraitMode = false;  // turned, and scaled to the target's height

    void OnCreate() override { Ref(Get<Rectangle>())->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f}); }
    void OnUpdate() override {
        if (!targetRect || targetRect->GetSize() == mirrored) return;
        mirrored = targetRect->GetSize();
        Get<Rectangle>()->SetSize(inverseWH || useForcePortraitMode ? Vector2{mirrored.y, mirrored.x} : mirrored);
        const float scale = useForcePortraitMode && !inverseWH && mirrored.x > 0 ? mirrored.y / mirrored.x : 1;
        sceneObject->transform.scale = {scale, scale, 1};
    }

private:
    Vector2 mirrored;
};
DESCRIBE(RectTransformMirror, Component, FIELDS(targetRect, inverseWH, useForcePortraitMode))

// How content would reach under a notch. All of this screen is safe, so nothing comes of it.
class RectTransformFullExtender : public Component {
    OBJECT(RectTransformFullExtender)

    Ref<Rectangle> rootRectTransform;
    bool conformX = false, conformY = false, checkNorch = true, useOverfit = false, isTracking = false;
    Vector2 overfitSizeDelta, offsetLeftRight, offsetTopBottom, offsetSizeDelta;
};
DESCRIBE(RectTransformFullExtender, Component,
         FIELDS(rootRectTransform, conformX, conformY, checkNorch, useOverfit, isTracking, overfitSizeDelta,
                offsetLeftRight, offsetTopBottom, offsetSizeDelta))

class MetaSlotListFullExtender : public RectTransformFullExtender {
    OBJECT(MetaSlotListFullExtender)

    Ref<RecyclingList> osaController;
};
DESCRIBE(MetaSlotListFullExtender, RectTransformFullExtender, FIELDS(osaController))

}

}
