/*
 * Turns drawing calls into steps that share one list of corners and one of triangles. Clip, masks
 * and filter are kept as current state and copied into each step, so later changes don't touch
 * earlier ones. `BeginSteps` must come first, as it puts down the clip that the others build on.
 */
#include "engine/draw/paint/SteppedPainter.h"

#include "engine/draw/paint/OuterEdges.h"

namespace Engine {

void SteppedPainter::BeginSteps(Vector2 wanted) {
    ForgetSteps();
    size = wanted;
    clips.assign(1, {0, 0, static_cast<int>(size.x), static_cast<int>(size.y)});
    openMasks.clear();
    now = {};
}

void SteppedPainter::ForgetSteps() {
    steps.clear();
    filters.clear();
    corners.clear();
    triangles.clear();
    // The old number would point into the list just emptied.
    filter = -1;
}

void SteppedPainter::PushClip(const Rect& rect) {
    const auto pixel = [](float edge, float most) {
        return static_cast<int>(std::lround(std::clamp(edge, 0.0f, most)));
    };
    const PixelArea area{pixel(rect.x, size.x), pixel(rect.y, size.y), pixel(rect.Right(), size.x),
                         pixel(rect.Top(), size.y)};
    // Cut by the clip below it, so an inner clip can only narrow.
    clips.push_back(area.Within(clips.back()));
}

Rect SteppedPainter::GetClip() const {
    const PixelArea& clip = clips.back();
    const auto number = [](int pixel) { return static_cast<float>(pixel); };
    return {number(clip.left), number(clip.top), number(clip.right - clip.left), number(clip.bottom - clip.top)};
}

void SteppedPainter::BeginMask() {
    openMasks.push_back(now);
    // Counted after the push, so the first open mask is number 1. `under` stays 0: what is painted
    // into the mask isn't cut until `UseMask` joins it with the earlier one.
    now = {.into = static_cast<int>(openMasks.size())};
    Add({.kind = Step::Kind::ClearMask, .masks = now});
}

void SteppedPainter::UseMask(bool outside) {
    const int made = static_cast<int>(openMasks.size());
    const Masks& before = openMasks.back();
    Add({.kind = Step::Kind::JoinMask, .masks = {.into = made, .under = before.under}, .outside = outside});
    // Painting goes back to where it went before `BeginMask`, now cut by the finished mask.
    now = {.into = before.into, .under = made};
}

void SteppedPainter::EndMask() {
    now = openMasks.back();
    openMasks.pop_back();
}

void SteppedPainter::SetFilter(const Filter& wanted) {
    filter = wanted == Filter() ? -1 : static_cast<int>(filters.size());
    if (filter >= 0) filters.push_back(wanted);
}

void SteppedPainter::Draw(const Texture* texture, std::span<const Corner> wanted, std::span<const int> indices,
                          Blend blend) {
    const PixelArea& clip = clips.back();
    if (clip.IsEmpty() || (texture && texture->GetWidth() == 0)) return;
    Step* step = steps.empty() ? nullptr : &steps.back();
    // Only a call with the very same state may extend the last step, and no older one, as their
    // order decides what lies on top.
    if (!step || step->kind != Step::Kind::Fill || step->texture != texture || step->blend != blend ||
        step->clip != clip || step->masks != now || step->filter != filter)
        step = &Add({.kind = Step::Kind::Fill, .texture = texture, .blend = blend, .masks = now, .filter = filter});
    const auto add = [&](std::span<const Corner> shape, std::span<const int> numbers) {
        // Corners are numbered within one call; after 40 earlier ones, 0, 1, 2 become 40, 41, 42.
        const int first = static_cast<int>(corners.size());
        corners.insert(corners.end(), shape.begin(), shape.end());
        const size_t end = triangles.size();
        triangles.resize(end + numbers.size());
        std::ranges::transform(numbers, &triangles[end], [=](int corner) { return first + corner; });
    };
    add(wanted, indices);
    for (const std::array<Corner, 4>& strip : FindOuterEdges(wanted, indices)) add(strip, std::array{0, 1, 2, 0, 2, 3});
    // Counted from the step's start, which may lie in an earlier call.
    step->count = triangles.size() - step->first;
}

SteppedPainter::Step& SteppedPainter::Add(Step step) {
    step.clip = clips.back();
    step.first = triangles.size();
    steps.push_back(step);
    return steps.back();
}

}
