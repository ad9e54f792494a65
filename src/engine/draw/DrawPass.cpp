/*
 * Draws a frame from the list of Drawn things that have joined. For each pass, Sort picks the
 * things that belong to it, orders them and drops what is hidden, and Draw then paints the rest
 * from back to front. Cameras with a texture come first, then those of the screen, then the pass
 * over all of them. Camera space has y upwards and the painter downwards, so both kinds of pass
 * flip it.
 */
#include "engine/draw/DrawPass.h"

#include <algorithm>
#include <array>

#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawWindow.h"
#include "engine/draw/Quads.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/text/Font.h"
#include "engine/object/Guard.h"
#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

std::vector<Drawn*>& Joined() {
    static std::vector<Drawn*> joined;
    return joined;
}

}

Rect View::Cover(std::span<const Vector3> places) const {
    // Starts inside out, so that the first place sets both corners. Without places the width stays
    // negative, and Shows says no.
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Vector3 place : places) {
        const Vector2 at = toPixels.Point(place);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect View::Cover(const Matrix& toWorld, const Rect& rect) const {
    const auto at = [&](float x, float y) { return toWorld.Point({x, y}); };
    return Cover(
        std::array{at(rect.x, rect.y), at(rect.Right(), rect.y), at(rect.x, rect.Top()), at(rect.Right(), rect.Top())});
}

bool View::Shows(const Rect& pixels) const {
    return pixels.width > 0 && pixels.height > 0 && pixels.Overlaps(painter.GetClip());
}

void Drawn::Join(SceneObject& object) {
    // Joining again only changes the place; the number, and with it the rank among equals, stays
    // until Leave.
    if (!place) {
        Joined().push_back(this);
        number = NextNumber();
    }
    place = &object;
}

void Drawn::Leave() {
    // The destructor comes here too, so the list keeps no pointer to something destroyed.
    if (place) std::erase(Joined(), this);
    place = nullptr;
}

uint64_t Drawn::NextNumber() {
    static uint64_t numbers = 0;
    return ++numbers;
}

void DrawPass::DrawFrame(Painter& painter) {
    Font::BeginFrame();
    for (const Camera* const camera : Camera::GetActive())
        if (Texture* const own = camera->targetTexture) {
            // These go first, so that what is drawn later in the frame can show their textures.
            // Without clears the texture keeps what it had.
            toCameraTexture.Begin(*own, camera->clears ? std::optional<Pixel>(0) : std::nullopt);
            Draw(*camera, toCameraTexture);
            toCameraTexture.Finish();
        }
    const Vector2 size = painter.GetSize(), screen = Screen::Current().GetSize();
    // Scales from the screen to the painter and flips y: with a screen of 1920 x 1080 and a
    // painter of 960 x 540, (0, 0) goes to (0, 540) and (1920, 1080) to (960, 0).
    const View view{painter, nullptr,
                    Matrix{{size.x / screen.x, 0, 0}, {0, -size.y / screen.y, 0}, {0, 0, 1}, {0, size.y, 0}}};
    // Sorted ahead of the cameras, because something here that hides everything saves drawing
    // them. The entries wait in overAll meanwhile, which is why cameras sort into a list of their
    // own.
    if (!Sort(view, overAll))
        for (const Camera* const camera : Camera::GetActive())
            if (!camera->targetTexture) Draw(*camera, painter);
    Draw(view, overAll);
}

void DrawPass::DrawFrame(Texture& to) {
    // This painter stays open for the whole frame, so cameras with textures need the other one.
    toTexture.Begin(to, ToPixel({0, 0, 0, 1}));
    DrawFrame(toTexture);
    toTexture.Finish();
}

void DrawPass::DrawCameras(Texture& to) {
    toTexture.Begin(to, ToPixel({0, 0, 0, 1}));
    for (const Camera* const camera : Camera::GetActive()) Draw(*camera, toTexture);
    toTexture.Finish();
}

void DrawPass::Draw(const Camera& camera, Painter& painter) {
    const Vector2 size = painter.GetSize();
    Rect area = camera.GetPixels(size);
    // From the lower edge to the upper: in a height of 1080, an area with y 0 and height 540
    // starts at 540.
    area.y = size.y - area.Top();
    painter.PushClip(area);
    if (camera.clears)
        Quads(painter).Add(
            nullptr,
            {Vector2{area.x, area.y}, {area.Right(), area.y}, {area.Right(), area.Top()}, {area.x, area.Top()}}, {},
            camera.backgroundColor);
    const Matrix downwards{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {0, size.y, 0}};
    const View view{painter, &camera, downwards * camera.ToPixels(size)};
    Sort(view, ofCamera);
    Draw(view, ofCamera);
    painter.PopClip();
}

bool DrawPass::Sort(const View& view, std::vector<Entry>& entries) {
    entries.clear();
    for (Drawn* const drawn : Joined()) {
        if (!drawn->IsDrawnBy(view.camera)) continue;
        Entry& entry = entries.emplace_back();
        entry.drawn = drawn;
        const auto add = [&](SortingLayer layer, int order, const SceneObject& object, uint64_t number) {
            // Negated, so that the farthest sorts first: -10 comes before -3, and the nearer thing
            // is painted over it.
            const float distance = view.camera ? -view.toPixels.Point(object.WorldPosition()).z : 0;
            entry.places[entry.depth++] = {layer.GetPlace(), order, distance, number};
        };
        add(drawn->sortingLayer, drawn->sortingOrder, *drawn->place, drawn->number);
        // From the inside out, and turned round then.
        for (const SortingGroup* group = SortingGroup::Of(*drawn->place); group && entry.depth < entry.places.size();) {
            const SceneObject& object = *group->sceneObject;
            add(group->sortingLayer, group->sortingOrder, object, group->GetNumber());
            group = object.GetParent() ? SortingGroup::Of(*object.GetParent()) : nullptr;
        }
        std::reverse(entry.places.begin(), entry.places.begin() + static_cast<ptrdiff_t>(entry.depth));
    }
    // The outermost place decides first, so a group stays together: a member of order 99 in a
    // group of order 1 still lies under a lone thing of order 2 in the same layer. Numbers settle
    // what is equal otherwise, so the order doesn't change between frames.
    std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
        return std::lexicographical_compare(a.places.begin(), a.places.begin() + static_cast<ptrdiff_t>(a.depth),
                                            b.places.begin(), b.places.begin() + static_cast<ptrdiff_t>(b.depth));
    });
    // Searches from the top down. A thing with a window is cut to it, so it never counts as hiding
    // everything.
    const auto hiding = std::find_if(entries.rbegin(), entries.rend(), [&](const Entry& entry) {
        return !entry.drawn->GetWindow() && entry.drawn->HidesAll(view);
    });
    if (hiding == entries.rend()) return false;
    // base() is one past the entry found, hence the step back: if C hides all among A, B, C and D,
    // then A and B go and C stays.
    entries.erase(entries.begin(), hiding.base() - 1);
    return true;
}

void DrawPass::Draw(const View& view, std::span<const Entry> entries) {
    // Entries hold plain pointers, so nothing among them may leave between Sort and its turn here.
    for (const Entry& entry : entries) {
        const DrawWindow* const window = entry.drawn->GetWindow();
        if (window) view.painter.PushClip(window->GetPixels(view));
        Guarded(*entry.drawn->place, [&] { entry.drawn->Draw(view); });
        if (window) view.painter.PopClip();
    }
}

}
