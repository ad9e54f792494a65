/*
 * Keeps for each column the number of rows it shows, as a fraction while it glides towards the
 * reel's real count. SetLayout fits the reels at once; late updates then move them until none is
 * left to glide.
 */
#include "slot/machine/FloorLayout.h"

#include "slot/engine/reels/BaseReel.h"

namespace ZaruDovido::Slot {

FloorLayout::Shown& FloorLayout::ShownOf(const BaseReel& reel) {
    while (std::ssize(shown) <= reel.beginColumn) shown.push_back({static_cast<float>(reel.RowCount())});
    return shown[reel.beginColumn];
}

void FloorLayout::SetLayout() {
    ReelLayoutGroup::SetLayout();
    for (BaseReel* const reel : sceneObject->GetAllBelow<BaseReel>()) Fit(*reel, ShownOf(*reel).rows);
    SetCalled(Moment::LateUpdate, true);
}

void FloorLayout::Fit(BaseReel& reel, float rows) const {
    // Gaps lie only between cells: 3 rows of 100 with a spacing of 10 make 320.
    const auto heightOf = [this](float count) { return count * (cellSize.y + spacing.y) - spacing.y; };
    Rectangle& rectangle = *reel.rectTransform;
    const Vector3 place = rectangle.GetAnchoredPosition3D();
    rectangle.SetAnchors({rectangle.GetAnchorMin().x, 0}, {rectangle.GetAnchorMax().x, 0});
    rectangle.SetSize({rectangle.GetSize().x, heightOf(rows)});
    rectangle.SetAnchoredPosition3D({place.x, heightOf(rows) / 2, place.z});
    // By their anchor, as a reel that moves sets their position.
    const float middle = heightOf(static_cast<float>(reel.RowCount())) / 2 / heightOf(rows);
    // Keeps the symbols on the floor at their full height: 4 rows behind 3 shown give 215 / 320,
    // about 0.67.
    reel.symbolsTransform->SetAnchors({0.5f, middle}, {0.5f, middle});
    reel.OnChangedRect();
}

void FloorLayout::OnLateUpdate() {
    ReelLayoutGroup::OnLateUpdate();
    bool isMoving = false;
    const float step = rowsPerSecond * World::Current().clock.delta;
    for (BaseReel* const reel : sceneObject->GetAllBelow<BaseReel>()) {
        Shown& now = ShownOf(*reel);
        const float missing = static_cast<float>(reel->RowCount()) - now.rows;
        if (now.isHeld || missing == 0) continue;
        // The clamp prevents overshooting, up or down. At 5 rows per second, 2 more take 0.4
        // seconds.
        now.rows += std::clamp(missing, -step, step);
        Fit(*reel, now.rows);
        isMoving = true;
    }
    // Held reels don't keep the updates going, so Release switches them on again.
    SetCalled(Moment::LateUpdate, dirty || isMoving);
}

void FloorLayout::Hold(int column, int rows) {
    shown.at(column) = {static_cast<float>(rows), true};
    SetLayout();
}

void FloorLayout::Release(int column) {
    shown.at(column).isHeld = false;
    SetCalled(Moment::LateUpdate, true);
}

DESCRIBE(FloorLayout, ReelLayoutGroup, FIELDS(rowsPerSecond))

}
