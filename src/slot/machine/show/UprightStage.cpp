#include "core/Namespaces.h"
#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/object/SceneObject.h"

namespace ZaruDovido::Slot {

// On a screen that stands, the stage is as wide as the screen, and its sky as high. It lies lower there, as the seats
// and the tournament would cover its jackpots.
class UprightStage : public Component {
    OBJECT(UprightStage)

    Ref<SceneObject> sky;
    float width = 10.9f;  // in units of the world, with who stands beside the reels
    float skyHeight = 9.68f;
    float drop = 1.08f;

    void OnFirstFrame() override {
        const Vector2 screen = Screen::Current().GetSize();
        camera = Camera::Main();
        if (!camera || screen.x >= screen.y) return;
        widthBefore = std::exchange(camera->leastWidth, width);
        const float factor = std::max(screen.y / camera->GetScale(screen) / skyHeight, 1.0f);
        sky->transform.scale = {factor, factor, 1};
        sceneObject->transform.position.y -= drop;
        // Half as low, for the scenery below the reels to show. The bar covers what is missing above.
        sky->transform.position.y += drop / 2 / sceneObject->transform.scale.y;
    }
    void OnDestroy() override {
        if (camera && widthBefore > 0) camera->leastWidth = widthBefore;
    }

private:
    Ref<Camera> camera;
    float widthBefore = 0;
};
DESCRIBE(UprightStage, Component, FIELDS(sky, width, skyHeight, drop))

}
