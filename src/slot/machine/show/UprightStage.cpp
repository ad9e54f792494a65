#include "core/Namespaces.h"
#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/ui/UiComponent.h"

namespace ZaruDovido::Slot {

// On a screen that stands, the stage is as wide as the screen. It lies lower there, as the seats and the tournament
// would cover its jackpots. Its sky covers any screen. The component's own rectangle is the screen.
class UprightStage : public UiComponent {
    OBJECT(UprightStage)

    Ref<SceneObject> stage, sky;
    float width = 10.9f;  // in units of the world, with who stands beside the reels
    Vector2 skySize{17.2f, 9.68f};
    float drop = 1.08f;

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
    void FitToScreen() {
        if (!camera) return;
        const Vector2 screen = Screen::Current().GetSize();
        const bool stands = screen.x < screen.y;
        camera->leastWidth = stands ? width : usualWidth;
        const Vector2 shown = screen * (1 / camera->GetScale(screen));
        const float factor = std::max({shown.x / skySize.x, shown.y / skySize.y, 1.0f});
        sky->transform.scale = {factor, factor, 1};

        const float fall = (stands ? drop : 0) - std::exchange(fallen, stands ? drop : 0);
        stage->transform.position.y -= fall;
        // Half as low, for the scenery below the reels to show. The bar covers what is missing above.
        sky->transform.position.y += fall / 2 / stage->transform.scale.y;
    }

    Ref<Camera> camera;
    float usualWidth = 0, fallen = 0;
};
DESCRIBE(UprightStage, UiComponent, FIELDS(stage, sky, width, skySize, drop))

}
