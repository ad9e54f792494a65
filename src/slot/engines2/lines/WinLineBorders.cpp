/*
 * Puts one border in each column at the row that a winning line has there. SingleWin passes line
 * wins on to ShowLine and ignores other kinds; ShowLine has each border jump while firstSingleWin
 * is set, and glide after that.
 */
#include "slot/engines2/lines/WinLineBorders.h"

#include "engine/object/World.h"

namespace RedoDoror::Zerad {

void WinLineBorder::ShowLineBorder(int columnCount, int rowCount, int x, int y, bool activeBorder, bool reset) {
    animator->SetBool("Active", activeBorder);
    const Vector2 target = positionStrategy->GetPosition(columnCount, rowCount, x, y);
    // An earlier glide would go on setting the position against the new one. The next starts from
    // where the border stands, so a change halfway makes no jump.
    gliding.Stop();
    if (reset || duration <= 0) rectTransform->SetAnchoredPosition(target);
    else gliding = Glide(rectTransform->GetAnchoredPosition(), target);
}

Routine WinLineBorder::Glide(Vector2 from, Vector2 to) {
    for (float playback = 0; playback < duration;) {
        co_await NextFrame();
        playback += World::Current().clock.delta;
        // The last step sets the target itself: with a duration of 0.3 and frames of 0.2, tween
        // gets about 0.67 once and then comes the exact end.
        rectTransform->SetAnchoredPosition(playback < duration ? tween->UpdateTween(from, to, playback / duration)
                                                               : to);
    }
}

void WinLineBorders::SingleWin(Ref<SpinWin> win) {
    if (const auto* const line = win->Cast<SpinLineWin>()) ShowLine(line->lineIndex, line->hitCount);
}

void WinLineBorders::ShowLine(int lineIndex, int hitCount) {
    const List<int> rows = paylines->value.at(lineIndex);
    const auto columns = static_cast<int>(rows.size());
    for (int x = 0; x < columns; ++x) {
        borders.at(x)->sceneObject->SetActive(true);
        // With a hitCount of 3 on five columns, columns 0 to 2 are active and 3 and 4 are not, but
        // all five are shown and placed.
        borders[x]->ShowLineBorder(columns, maxRow, x, rows[x], x < hitCount, firstSingleWin);
    }
    firstSingleWin = false;
}

void WinLineBorders::SkipWin() {
    for (const auto& border : borders) border->sceneObject->SetActive(false);
}

DESCRIBE(WinLineBorder, Component, FIELDS(rectTransform, animator, positionStrategy, tween, duration))
DESCRIBE(WinLineBorders, Component, FIELDS(paylines, borders, maxRow), OPERATIONS(TotalWin, SingleWin, SkipWin))

}
