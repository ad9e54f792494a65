/*
 * Sets up a mask that cuts outside its graphic's shape and lays that graphic over a target.
 * OnEnable does both once; FitTo can be called again for a new target.
 */
#include "app/tutorial/TutorialUnmask.h"

#include "engine/ui/canvas/Mask.h"

namespace Korvane {

namespace {

// Gives it the place and size of the target, wherever the two stand.
void LayOver(Rectangle& rectangle, const Rectangle& target) {
    SceneObject& object = *rectangle.sceneObject;
    rectangle.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    // The pivot comes first, since the position set at the end is that of the pivot.
    rectangle.SetPivot(target.GetPivot());
    rectangle.SetSize(target.GetSize());
    const Matrix wanted = target.sceneObject->WorldMatrix(), above = object.GetParent()->WorldMatrix();
    // The parent's scale is divided out: a target at 2 under a parent at 4 needs 0.5.
    object.transform.scale = {Length(wanted.x) / Length(above.x), Length(wanted.y) / Length(above.y), 1};
    object.SetWorldRotation(target.sceneObject->WorldRotation());
    object.SetWorldPosition(wanted.origin);
}

}

void TutorialUnmask::OnEnable() {
    if (!m_OnlyForChildren) Log::Warning("{} can cut only what is below it", sceneObject->name);
    Mask& mask = *sceneObject->GetOrAdd<Mask>();
    mask.shape = MaskShape::Graphic;
    mask.outside = true;
    mask.showsGraphic = m_ShowUnmaskGraphic;
    FitTo(m_FitTarget);
}

void TutorialUnmask::FitTo(Ref<Rectangle> target) {
    m_FitTarget = target;
    // Without a target everything stays where it was.
    if (!target) return;
    LayOver(GetRectangle(), *target);
    for (const Ref<Rectangle>& each : alongside) LayOver(*each, *target);
}

DESCRIBE(TutorialUnmask, UiComponent,
         FIELDS(m_FitTarget, m_FitOnLateUpdate, m_ShowUnmaskGraphic, m_OnlyForChildren, alongside), OPERATIONS(FitTo))

}
