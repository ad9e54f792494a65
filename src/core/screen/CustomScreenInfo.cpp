/*
 * Fits a camera, a canvas or a rectangle to the values of the settings asset, and changes nothing
 * while that asset is missing or its test flag is off. The small components at the end each apply
 * one of these to a neighbour on their first frame and then destroy themselves.
 */
#include "core/screen/CustomScreenInfo.h"

#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/ui/canvas/Canvas.h"

namespace RedoDoror {

bool CustomScreenInfo::IsUknowniPhoneX() {
    // The longer side comes first, so a screen that reports 1125 by 2436 doesn't match.
    static constexpr Vector2 SIZES[] = {{2436, 1125}, {2688, 1242}, {1792, 828}};
    return std::find(std::begin(SIZES), std::end(SIZES), Screen::Current().GetSize()) != std::end(SIZES);
}

void CustomScreenInfo::SetCustomCameraRect(Camera& camera) {
    if (IsOn()) camera.rect = Instance()->iPhoneXCameraRect;
}

void CustomScreenInfo::SetCustomReferenceResolution(Canvas& canvas) {
    if (IsOn()) canvas.referenceSize = Instance()->iPhoneXReferenceResolution;
}

void CustomScreenInfo::SetCustomRectTransformAnchor(Rectangle& rectangle) {
    if (!IsOn()) return;
    const Rect& view = Instance()->iPhoneXCameraRect;
    const Vector2 size = rectangle.GetSize();
    // The delta is the part that the view leaves out, as a negative number: a width of 2000 in a
    // view 0.9 wide gives 2000 * (0.9 - 1) = -200.
    rectangle.SetSizeDelta(size * Vector2{view.width - 1, view.height - 1});
    // Half the offset moves the middle: a view from 0.1 to 1 has its middle at 0.55, which is 0.05
    // or 100 of 2000 off the centre, and 2000 * 0.1 * 0.5 is 100.
    rectangle.SetAnchoredPosition(size * Vector2{view.x, view.y} * 0.5f);
}

DESCRIBE(CustomScreenInfo, Asset, FIELDS(test, iPhoneXReferenceResolution, iPhoneXCameraRect))

// Each of these fits what is beside it to the custom screen, once.
#define CUSTOM_SCREEN_COMPONENT(Self_, Fitted_, fit_)     \
    class Self_ : public Component {                      \
        OBJECT(Self_)                                     \
        void OnFirstFrame() override {                    \
            CustomScreenInfo::fit_(*Ref(Get<Fitted_>())); \
            Destroy(*this);                               \
        }                                                 \
    };                                                    \
    DESCRIBE(Self_, Component)
CUSTOM_SCREEN_COMPONENT(CustomCameraRect, Camera, SetCustomCameraRect)
CUSTOM_SCREEN_COMPONENT(CustomCanvasScaler, Canvas, SetCustomReferenceResolution)
CUSTOM_SCREEN_COMPONENT(CustomRectTransform, Rectangle, SetCustomRectTransformAnchor)

}
