#include "app/screen/Orientation.h"
#include "core/events/ChannelBehaviour.h"
#include "engine/ui/canvas/Canvas.h"
#include "state/Screens.h"

// What takes another size when the screen stands. Content binds ChangeOrientation to an OrientationChangeListener.
namespace Korvane {

namespace {

void SetReferenceSize(const Component& beside, Vector2 vertical, Vector2 landscape) {
    const Ref canvas(beside.Get<Canvas>());
    canvas->referenceSize = OrientationUtils::IsContentPortrait() ? vertical : landscape;
    canvas->leastWidth = canvas->referenceSize.x;
}

// The longer the screen, the nearer the canvas is to its greatest upright size.
class MainCanvasPresetForOrientation : public Component {
    OBJECT(MainCanvasPresetForOrientation)

    Vector2 landscape{1, 1}, verticalMin{1, 1}, verticalMax{1, 1};
    float minRatio = 1.333f, maxRatio = 1.777f;

    void ChangeOrientation() { SetReferenceSize(*this, GetVerticalScale(), landscape); }
    Vector2 GetVerticalScale() const {
        const Vector2 screen = Screen::Current().GetSize();
        const float ratio = std::max(screen.x, screen.y) / std::min(screen.x, screen.y);
        return Lerp(verticalMin, verticalMax, Clamp01((ratio - minRatio) / (maxRatio - minRatio)));
    }
};
DESCRIBE(MainCanvasPresetForOrientation, Component, FIELDS(landscape, verticalMin, verticalMax, minRatio, maxRatio),
         OPERATIONS(ChangeOrientation))

class GameCanvasPresetForOrientation : public Component {
    OBJECT(GameCanvasPresetForOrientation)

    Vector2 landscape, vertical;

    void OnCreate() override { ChangeOrientation(); }
    void ChangeOrientation() { SetReferenceSize(*this, vertical, landscape); }
};
DESCRIBE(GameCanvasPresetForOrientation, Component, FIELDS(landscape, vertical), OPERATIONS(ChangeOrientation))

// Scales a game's popups until their upright size fits into the pivot, and still covers it.
class GameContentPopupOrientationScaler : public ChannelBehaviour {
    OBJECT(GameContentPopupOrientationScaler)

    Ref<Rectangle> pivotRect;  // that of its parent when there is none
    Vector2 vertical{640, 1136};

    GameContentPopupOrientationScaler() {
        Listen("OnMetaUIEvent", {{"ChangedPopupCount", Bind(this, &Self::OnPopupCount)}});
    }

    void UpdateScaleFactor() {
        if (!pivotRect) pivotRect = sceneObject->GetParent()->Get<Rectangle>();
        const Vector2 room = pivotRect->GetSize();
        const float factor =
            OrientationUtils::IsContentPortrait() ? std::min(room.x / vertical.x, room.y / vertical.y) : 1;
        if (factor <= 0) return;
        sceneObject->transform.scale = {factor, factor, factor};
        Ref(Get<Rectangle>())->SetSize(room * (1 / factor));
    }
    void ChangeOrientation() { UpdateScaleFactor(); }
    void OnReadyGame() { UpdateScaleFactor(); }

private:
    void OnPopupCount(const EventData& event) {
        if (event.value.To<int>() == 1 && BlackboardQueryUtils::IsIngame()) UpdateScaleFactor();
    }
};
DESCRIBE(GameContentPopupOrientationScaler, ChannelBehaviour, FIELDS(pivotRect, vertical),
         OPERATIONS(UpdateScaleFactor, ChangeOrientation, OnReadyGame))

// Follows the size of the pivot.
class ScaleConverter : public Component {
    OBJECT(ScaleConverter)

    Ref<Rectangle> pivotRect;  // that of its canvas when there is none

    void OnFirstFrame() override {
        if (!pivotRect) pivotRect = Ref(Canvas::Of(*sceneObject))->GetTop().Get<Rectangle>();
        pivotRect->onResized.Add(Bind(this, &Self::UpdateScaleFactor));
        UpdateScaleFactor();
    }
    void OnDestroy() override {
        if (pivotRect) pivotRect->onResized.Remove(Bind(this, &Self::UpdateScaleFactor));
    }
    virtual void UpdateScaleFactor() = 0;
};
DESCRIBE(ScaleConverter, Component, FIELDS(pivotRect), OPERATIONS(UpdateScaleFactor))

// Keeps its rectangle as large as the pivot.
class VerticalScaleConverter : public ScaleConverter {
    OBJECT(VerticalScaleConverter)

    Vector2 vertical{640, 1136};  // for which it was drawn

    void UpdateScaleFactor() override {
        sceneObject->transform.scale = {1, 1, 1};
        if (pivotRect) Ref(Get<Rectangle>())->SetSize(pivotRect->GetSize());
    }
    void ChangeOrientation() {}  // the pivot tells of its new size
};
DESCRIBE(VerticalScaleConverter, ScaleConverter, FIELDS(vertical), OPERATIONS(ChangeOrientation))

// Scales what was drawn for that size until it fits into the pivot.
class PopupScaleConverter : public ScaleConverter {
    OBJECT(PopupScaleConverter)

    Vector2 vertical{1136, 640};

    void UpdateScaleFactor() override {
        const Vector2 room = pivotRect ? pivotRect->GetSize() : vertical;
        const float factor = std::min(room.x / vertical.x, room.y / vertical.y);
        sceneObject->transform.scale = {factor, factor, factor};
    }
};
DESCRIBE(PopupScaleConverter, ScaleConverter, FIELDS(vertical))

}

}
