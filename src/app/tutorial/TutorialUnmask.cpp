#include "app/tutorial/TutorialUnmask.h"

#include "engine/ui/canvas/Mask.h"

namespace Korvane {

void TutorialUnmask::OnEnable() {
    Mask& mask = *sceneObject->GetOrAdd<Mask>();
    mask.shape = MaskShape::Graphic;
    mask.outside = true;
    mask.showsGraphic = m_ShowUnmaskGraphic;
    FitTo(m_FitTarget);
}

void TutorialUnmask::FitTo(Ref<Rectangle> target) {
    m_FitTarget = target;
    if (!target) return;
    GetRectangle().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    GetRectangle().SetPivot(target->GetPivot());
    GetRectangle().SetSize(target->GetSize());
    const Matrix wanted = target->sceneObject->WorldMatrix(), above = sceneObject->GetParent()->WorldMatrix();
    sceneObject->transform.scale = {Length(wanted.x) / Length(above.x), Length(wanted.y) / Length(above.y), 1};
    sceneObject->SetWorldRotation(target->sceneObject->WorldRotation());
    sceneObject->SetWorldPosition(wanted.origin);
}

DESCRIBE(TutorialUnmask, UiComponent, FIELDS(m_FitTarget, m_FitOnLateUpdate, m_ShowUnmaskGraphic), OPERATIONS(FitTo))

}
