#include "engine/ui/layout/Rectangle.h"
#include "spare/slot/engine/CurveTweener.h"
#include "ui/clipping/SpritePanel.h"

// What opens and closes the window of a reel. Content binds it to the reel's events that tell a clip range: where the
// middle of the window is, and its size.
namespace RedoDoror {

namespace {

// The window as the panel has it, and a frame around it. Either may be missing.
struct ReelWindow {
    Ref<SpritePanel> panel;
    Ref<Rectangle> rectTransform;
    bool reverseHorizontal = false, reverseVertical = false;  // the frame moves the other way

    struct Place {
        Vector4 clipRange;
        Vector2 position, size;

        Place operator+(const Place& o) const {
            return {clipRange + o.clipRange, position + o.position, size + o.size};
        }
        Place operator*(float s) const { return {clipRange * s, position * s, size * s}; }
    };

    Place GetPlace() const {
        Place place;
        if (panel) place.clipRange = panel->clipRange;
        if (rectTransform) {
            place.position = rectTransform->GetAnchoredPosition();
            place.size = rectTransform->GetSize();
        }
        return place;
    }
    Place GetPlace(Vector4 clipRange) const {
        return {clipRange,
                {reverseHorizontal ? -clipRange.x : clipRange.x, reverseVertical ? -clipRange.y : clipRange.y},
                {clipRange.z, clipRange.w}};
    }
    void SetPlace(const Place& place, bool moves) const {
        if (panel) panel->clipRange = place.clipRange;
        if (!rectTransform) return;
        if (moves) rectTransform->SetAnchoredPosition(place.position);
        rectTransform->SetSize(place.size);
    }
};

}

class ExpandReelCurveTweener : public CurveTweener, public ReelWindow {
    OBJECT(ExpandReelCurveTweener)

    bool needTranslate = true;  // the frame moves too

    void Play(Vector4 newRect) {
        Skip();
        from = GetPlace();
        to = GetPlace(newRect);
        Start();
    }
    void PlayImmediatly(Vector4 newRect) { SetPlace(GetPlace(newRect), needTranslate); }

protected:
    void Show(float way) override { SetPlace(from * (1 - way) + to * way, needTranslate); }

private:
    Place from, to;
};

class ContractReelCurveTweener : public ExpandReelCurveTweener {
    OBJECT(ContractReelCurveTweener)
};

class ReelClipRangeAndRectTransform : public Component, public ReelWindow {
    OBJECT(ReelClipRangeAndRectTransform)

    void PlayImmediatly(Vector4 newRect) { SetPlace(GetPlace(newRect), true); }
};

DESCRIBE(ExpandReelCurveTweener, CurveTweener,
         FIELDS(panel, rectTransform, needTranslate, reverseHorizontal, reverseVertical),
         OPERATIONS(Play, PlayImmediatly))
DESCRIBE(ContractReelCurveTweener, ExpandReelCurveTweener)
DESCRIBE(ReelClipRangeAndRectTransform, Component, FIELDS(panel, rectTransform, reverseHorizontal, reverseVertical),
         OPERATIONS(PlayImmediatly))

}
