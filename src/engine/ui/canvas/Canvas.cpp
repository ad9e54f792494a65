/*
 * Draws a canvas and finds what the pointer hits on it, both from one flat list of nodes that
 * mirrors the hierarchy. UpdateNodes must come before each walk, and makes the list again when the
 * hierarchy's version has changed. The walks start at node 0 and hand the matrix, alpha or pointer
 * blocking down from parent to child, beginning with what lies above the canvas. FitToView sets
 * size, scale and place of a topmost canvas, and GetCamera decides which pass draws it.
 */
#include "engine/ui/canvas/Canvas.h"

#include <limits>

#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Quads.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {

namespace {

Matrix WorldAbove(const SceneObject& object) {
    return object.GetParent() ? object.GetParent()->WorldMatrix() : Matrix();
}

// Where the plane of an object shows a place of the world, seen along z.
std::optional<Vector2> OnPlane(const Matrix& object, Vector2 world) {
    const Vector2 x = object.x, y = object.y, way = world - Vector2(object.origin);
    // Solves way = a * x + b * y for a and b, with this as the determinant; near zero the plane is
    // seen edge-on. With x (2, 0), y (0, 2) and way (4, 2) it is 4, and the result is (2, 1).
    const float area = x.x * y.y - x.y * y.x;
    if (std::abs(area) < 1e-9f) return std::nullopt;
    return Vector2{(way.x * y.y - way.y * y.x) / area, (x.x * way.y - x.y * way.x) / area};
}

Camera* CameraOf(const SceneObject& object) {
    const Canvas* canvas = Canvas::Of(object);
    return canvas ? canvas->GetCamera() : Camera::Main();
}

// Without a camera a world unit is a pixel, so the place is the same in both.
Vector2 ToWorld(const Camera* camera, Vector2 screen) {
    return camera ? Vector2(camera->ScreenToWorld(screen)) : screen;
}

// Lets only what is in the rectangle through. Returns what ends it again: a turned one needs a mask.
void (Painter::* BeginClip(const View& view, const std::array<Vector3, 4>& corners))() {
    const auto at = [&](int corner) { return Vector2(view.toPixels.Point(corners[corner])); };
    // Corners come as lower left, upper left, upper right, lower right. When the left side stays
    // vertical and the lower one horizontal to within half a pixel in sum, a plain clip will do.
    if (std::abs(at(1).x - at(0).x) + std::abs(at(3).y - at(0).y) < 0.5f) {
        view.painter.PushClip(view.Cover(corners));
        return &Painter::PopClip;
    }
    view.painter.BeginMask();
    Quads(view.painter).Add(nullptr, {at(1), at(2), at(3), at(0)}, {}, Color());
    view.painter.UseMask();
    return &Painter::EndMask;
}

// Whether a rectangle leaves no pixel of the view free.
bool Fills(const View& view, const Matrix& toWorld, const Rect& rect) {
    constexpr float NEARLY = 0.1f;
    const Vector2 size = view.painter.GetSize();
    const auto at = [&](float x, float y) { return Vector2(view.toPixels.Point(toWorld.Point({x, y}))); };
    // Pixels count downwards from the top, so the upper left corner has to be near zero and the
    // lower right one near the size. In a view 1920 wide, a right side at 1919.8 is already too
    // short.
    const Vector2 first = at(rect.x, rect.Top()), last = at(rect.Right(), rect.y), corner = at(rect.x, rect.y);
    const bool isUpright = std::abs(corner.x - first.x) + std::abs(corner.y - last.y) < NEARLY;
    return isUpright && first.x < NEARLY && first.y < NEARLY && last.x > size.x - NEARLY && last.y > size.y - NEARLY;
}

// The enabled canvases, kept by OnEnable and OnDisable.
std::vector<Canvas*> shown;

}

Canvas* Canvas::Of(const SceneObject& object) { return object.GetAbove<Canvas>(); }

// Goes on to the root instead of stopping at the first canvas, so the last one found is the
// topmost.
const Canvas& Canvas::GetTop() const {
    const Canvas* top = this;
    for (const SceneObject* above = sceneObject->GetParent(); above; above = above->GetParent())
        if (const Canvas* found = above->Get<Canvas>()) top = found;
    return *top;
}

Camera* Canvas::GetCamera() const {
    const Canvas& top = GetTop();
    if (top.space == CanvasSpace::Screen) return nullptr;
    // Only a canvas in world space falls back to the main camera. One in camera space without a
    // camera gives null, and is then fitted and drawn like one over the whole screen.
    return top.camera || top.space == CanvasSpace::Camera ? top.camera.Get() : Camera::Main();
}

// Climbs to the canvas that is drawn by itself. One that isn't alone has a canvas above it, so its
// parent exists. Without a camera the depth is infinite, beyond that of any camera.
Hit Canvas::GetOrder(SceneObject& object) {
    const Canvas* alone = Of(object);
    while (alone && !alone->IsAlone()) alone = Of(*alone->sceneObject->GetParent());
    if (!alone) return {&object};
    const Camera* view = alone->GetCamera();
    return {&object, view ? view->depth : std::numeric_limits<float>::infinity(), alone->sortingLayer.GetPlace(),
            alone->sortingOrder, -alone->sceneObject->WorldPosition().z};
}

std::optional<Vector2> Canvas::ScreenToLocal(const SceneObject& object, Vector2 screen) {
    return OnPlane(object.WorldMatrix(), ToWorld(CameraOf(object), screen));
}

Vector2 Canvas::LocalToScreen(const SceneObject& object, Vector2 place) {
    const Vector3 world = object.WorldMatrix().Point(place);
    const Camera* camera = CameraOf(object);
    return camera ? camera->WorldToScreen(world) : Vector2(world);
}

void Canvas::FitToView() {
    // A canvas in the world keeps its own place, and one below another leaves this to the topmost.
    if (space == CanvasSpace::World || &GetTop() != this) return;
    const Camera* view = GetCamera();
    const Vector2 pixels = view ? view->GetPixels().Size() : Screen::Current().GetSize();
    if (pixels.x <= 0 || pixels.y <= 0) return;
    float scale = 1;  // pixels to a unit of its rectangles
    // Blends the two ratios as logarithms, so that twice and half as large are equally far from 1:
    // with a screen twice as wide and half as high as the reference, match 0.5 gives a scale of 1.
    if (referenceSize.x > 0 && referenceSize.y > 0)
        scale = std::exp2(Lerp(std::log2(pixels.x / referenceSize.x), std::log2(pixels.y / referenceSize.y), match));
    // With 600 by 900 pixels, a scale of 1 and a least width of 800, the scale drops to 0.75 and
    // the rectangle becomes 800 by 1200.
    if (leastWidth > 0) scale = std::min(scale, pixels.x / leastWidth);
    const Vector2 size = pixels * (1 / scale);
    if (Rectangle& rectangle = GetRectangle(); rectangle.GetSize() != size) rectangle.SetSize(size);

    // World units to a unit of the rectangle; the camera's scale turns pixels into world units.
    const float unit = view ? scale / view->GetScale(pixels) : scale;
    // Takes the scale of the parents out again, measured along x: below a parent scaled by 2, a
    // unit of 1 needs a local scale of 0.5. A parent scaled to zero can't be divided by.
    const float above = Length(WorldAbove(*sceneObject).x);
    sceneObject->transform.scale = Vector3(1, 1, 1) * (above > 0 ? unit / above : unit);
    sceneObject->SetWorldPosition(view ? view->sceneObject->WorldMatrix().Point({0, 0, distance})
                                       : Vector3(pixels * 0.5f));
    sceneObject->SetWorldRotation(view ? view->sceneObject->WorldRotation() : Quaternion());
}

void Canvas::FitAllToView() {
    // An index stays usable if fitting one canvas enables another, which adds to the list.
    for (size_t i = 0; i < shown.size(); ++i)
        if (!shown[i]->sceneObject->IsDestroyed()) shown[i]->FitToView();
}

void Canvas::OnEnable() {
    shown.push_back(this);
    Join(*sceneObject);
    // Fits at once, so that it has its size before the next layout stage.
    FitToView();
}

void Canvas::OnDisable() {
    std::erase(shown, this);
    Leave();
}

// A null camera stands for the pass over all cameras.
bool Canvas::IsDrawnBy(const Camera* passing) const {
    if (sceneObject->IsDestroyed() || !IsAlone()) return false;
    if (passing && !(passing->cullingMask >> sceneObject->layer & 1)) return false;
    const Canvas& top = GetTop();
    // A world canvas without a camera of its own is drawn by each camera that shows its layer, but
    // not in the pass over them.
    if (top.space == CanvasSpace::World && !top.camera) return passing;
    return GetCamera() == passing;
}

void Canvas::UpdateNodes() {
    // The canvas's own node is never dropped, so an empty list means that it was never made.
    if (!nodes.empty() && nodesVersion == sceneObject->GetVersion()) return;
    nodesVersion = sceneObject->GetVersion();
    nodes.clear();
    AddNode(*sceneObject, ShowsRenderers());
}

// Adds an object and then all below it, depth first. For a root with children A and C, and B below
// A, the places are 0, 1, 3 and 2, and the ends 4, 3, 4 and 3: going from A to its end skips B and
// reaches C.
void Canvas::AddNode(SceneObject& object, bool showsRenderers) {
    const size_t place = nodes.size();
    Node node{&object};
    for (const auto& component : object.GetComponents()) {
        if (!component->IsActive()) continue;
        if (!node.graphic) node.graphic = component->Cast<Graphic>();
        if (!node.renderer && showsRenderers) node.renderer = component->Cast<Renderer>();
        if (!node.group) node.group = component->Cast<CanvasGroup>();
        if (!node.mask) node.mask = component->Cast<Mask>();
        if (!node.canvas) node.canvas = component->Cast<Canvas>();
    }
    // Adding children can move the nodes in memory, so this one is reached by its place from here
    // on.
    nodes.push_back(node);
    for (const auto& child : object.GetChildren())
        if (child->IsActive()) AddNode(*child, showsRenderers);
    // Drops a branch with nothing to show, from its leaves upwards. A node that stays therefore
    // has all its parents up to the canvas in the list, and the matrices handed down are complete.
    if (place > 0 && nodes.size() == place + 1 && !node.graphic && !node.renderer) nodes.pop_back();
    else nodes[place].end = nodes.size();
}

template <class F>
void Canvas::EachBelow(size_t place, F&& visit) const {
    for (size_t below = place + 1; below < nodes[place].end; below = nodes[below].end) {
        const Node& node = nodes[below];
        // A canvas with its own order is drawn and hit by itself, so it is left out here with all
        // below it.
        if (!node.object->IsDestroyed() && !(node.canvas && node.canvas->ownOrder)) visit(below);
    }
}

void Canvas::Draw(const View& view) {
    UpdateNodes();
    Draw(view, 0, WorldAbove(*sceneObject), CanvasGroup::GetRules(sceneObject->GetParent()).alpha);
}

void Canvas::Draw(const View& view, size_t place, const Matrix& above, float alpha) const {
    const Node& node = nodes[place];
    // Alphas multiply on the way down, 0.5 below 0.5 giving 0.25, unless a group ignores those
    // above and starts afresh.
    if (node.group) alpha = node.group->ignoresAbove ? node.group->alpha : alpha * node.group->alpha;
    // Ends the whole branch, even where a group further down ignores those above.
    if (alpha <= 0) return;
    const Matrix toWorld = above * node.object->transform.ToParent();
    const auto drawGraphic = [&](float opacity) {
        Graphic& graphic = *node.graphic;
        Guarded(graphic, [&] { graphic.Draw(view, toWorld, graphic.tint * Color{1, 1, 1, opacity}); });
    };
    const Mask* const mask = node.mask;
    // Drawn before the mask begins, so the mask cuts only what is below.
    if (node.graphic && (!mask || mask->showsGraphic)) drawGraphic(alpha);
    if (node.renderer) {
        View faded = view;
        faded.opacity = alpha;
        Guarded(*node.renderer, [&] { node.renderer->Draw(faded); });
    }

    void (Painter::*endMask)() = nullptr;
    if (mask && node.graphic && mask->shape == MaskShape::Graphic) {
        view.painter.BeginMask();
        // Full opacity, so that the fading of the groups doesn't change the shape of the mask.
        drawGraphic(1);
        view.painter.UseMask(mask->outside);
        endMask = &Painter::EndMask;
    } else if (mask) {
        // Also taken when the mask asks for the graphic's shape but there is no graphic. An inset
        // of 10 leaves 80 of a width of 100.
        const Rect all = mask->GetRectangle().GetRect();
        const float left = all.x + mask->inset, bottom = all.y + mask->inset, right = all.Right() - mask->inset,
                    top = all.Top() - mask->inset;
        endMask = BeginClip(view, {toWorld.Point({left, bottom}), toWorld.Point({left, top}),
                                   toWorld.Point({right, top}), toWorld.Point({right, bottom})});
    }
    EachBelow(place, [&](size_t below) { Draw(view, below, toWorld, alpha); });
    // Ends the mask only after everything below is drawn, in the way that fits how it was begun.
    if (endMask) (view.painter.*endMask)();
}

bool Canvas::HidesAll(const View& view) {
    UpdateNodes();
    const float alpha = CanvasGroup::GetRules(sceneObject->GetParent()).alpha;
    // If nothing in the tree settled it, the canvas doesn't count as hiding the view.
    return HidesAll(view, 0, WorldAbove(*sceneObject), alpha).value_or(false);
}

// Asks only what comes first, as far as each covers the whole view: a shade, and then a backdrop.
std::optional<bool> Canvas::HidesAll(const View& view, size_t place, const Matrix& above, float alpha) const {
    const Node& node = nodes[place];
    if (node.group) alpha = node.group->ignoresAbove ? node.group->alpha : alpha * node.group->alpha;
    if (alpha <= 0) return std::nullopt;
    // What a mask or renderer leaves free isn't worked out, so the answer is a plain no.
    if (node.mask || node.renderer) return false;
    const Matrix toWorld = above * node.object->transform.ToParent();
    if (const Graphic* const graphic = node.graphic) {
        if (!Fills(view, toWorld, graphic->GetRectangle().GetPlacedRect())) return false;
        // A shade that fills the view but lets light through settles nothing, so the search goes
        // on below it and then with the next node.
        if (graphic->IsOpaque(graphic->tint * Color{1, 1, 1, alpha})) return true;
    }
    std::optional<bool> hides;
    EachBelow(place, [&](size_t below) {
        if (!hides) hides = HidesAll(view, below, toWorld, alpha);
    });
    return hides;
}

void Canvas::FindHits(Vector2 screen, std::vector<Hit>& hits) {
    if (!IsActive() || sceneObject->IsDestroyed() || !IsAlone()) return;
    const Camera* view = GetCamera();
    // A camera that shows only a part of the screen gets no hits outside that part.
    if (view && !view->GetPixels().Contains(screen)) return;
    UpdateNodes();
    // All hits of this canvas share its order and differ only in their object; they are added in
    // the order of drawing, the uppermost last.
    Hit hit = GetOrder(*sceneObject);
    const bool blocks = CanvasGroup::GetRules(sceneObject->GetParent()).blocksPointer;
    FindHits(0, WorldAbove(*sceneObject), ToWorld(view, screen), blocks, [&](SceneObject& object) {
        hit.object = &object;
        hits.push_back(hit);
    });
}

void Canvas::FindHits(size_t place, const Matrix& above, Vector2 world, bool blocks,
                      const std::function<void(SceneObject&)>& found) const {
    const Node& node = nodes[place];
    // A group that ignores those above can turn blocking on again, but one that doesn't block
    // turns it off for its branch.
    if (node.group) blocks = (blocks || node.group->ignoresAbove) && node.group->blocksPointer;
    const Matrix toWorld = above * node.object->transform.ToParent();
    if (const Graphic* graphic = node.graphic; graphic || node.mask) {
        const auto local = OnPlane(toWorld, world);
        const bool inside = local && node.object->Get<Rectangle>()->GetRect().Contains(*local);
        if (graphic && graphic->pointerTarget && blocks && inside && graphic->IsHit(*local)) found(*node.object);
        // An ordinary mask ends the search below it when the place is outside its rectangle, one
        // with outside set when it is inside. The mask's own graphic was already asked above.
        if (node.mask && inside == node.mask->outside) return;
    }
    EachBelow(place, [&](size_t below) { FindHits(below, toWorld, world, blocks, found); });
}

// The node list of a canvas isn't among the fields, as UpdateNodes makes it from the hierarchy.
DESCRIBE(Mask, UiComponent, FIELDS(shape, showsGraphic, inset, outside))
DESCRIBE(Canvas, UiComponent,
         FIELDS(space, camera, distance, referenceSize, match, leastWidth, ownOrder, sortingLayer, sortingOrder))

}
