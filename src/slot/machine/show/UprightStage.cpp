#include "core/Namespaces.h"
#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/ui/UiComponent.h"

namespace ZaruDovido::Slot {

// On a screen that stands, the stage is as wide as the screen, and its sky as high. Its own rectangle is the screen.
class UprightStage : public UiComponent {
    OBJECT(UprightStage)

    Ref<SceneObject> sky;
    float width = 10.9f;  // in units of the world, with who stands beside the reels
    float skyHeight = 9.68f;

    void OnFirstFrame() override {
        camera = Camera::Main();
        if (camera) usualWidth = camera->leastWidth;
        FitToScreen();
    }
    void OnResize() override { FitToScreen(); }
    void OnDestroy() override {
        if (camera) camera->leastWidth = usualWidth;
    }

private:
    void FitToScreen() const {
        if (!camera) return;
        const Vector2 screen = Screen::Current().GetSize();
        const bool stands = screen.x < screen.y;
        camera->leastWidth = stands ? width : usualWidth;
        const float factor = stands ? std::max(screen.y / camera->GetScale(screen) / skyHeight, 1.0f) : 1;
        sky->transform.scale = {factor, factor, 1};
    }

    Ref<Camera> camera;
    float usualWidth = 0;
};
DESCRIBE(UprightStage, UiComponent, FIELDS(sky, width, skyHeight))

}
