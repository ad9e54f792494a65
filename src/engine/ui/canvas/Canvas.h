#pragma once

#include <optional>

#include "engine/draw/Drawn.h"
#include "engine/ui/UiComponent.h"
#include "engine/ui/pointer/Hit.h"

namespace Engine {

class Camera;
class CanvasGroup;
class Graphic;
class Mask;
class Renderer;

enum class CanvasSpace {
    Screen,  // over all cameras; a unit of its world is a pixel of the screen. It shows the renderers below it too
    Camera,  // fills the view of its camera, among what that one shows
    World,   // stands where its scene object is
};
ENUM_NAMES(CanvasSpace, Screen, Camera, World)

// Shows the graphics from its scene object down, each over those before it in the hierarchy.
//
// A canvas below another one is a part of it, unless it has an order of its own.
class Canvas : public UiComponent, public Drawn, public HitSource, public RendererHost {
    OBJECT(Canvas)

    CanvasSpace space = CanvasSpace::Screen;
    Ref<Camera> camera;
    float distance = 100;  // from the camera
    // The size that its rectangles are made for; it is scaled until that fits the screen's width (match 0), its height
    // (1), or something between. In pixels when the size is zero.
    Vector2 referenceSize;
    float match = 0;
    float leastWidth = 0;   // of its rectangle: where the screen is too narrow for that, it gets more height
    bool ownOrder = false;  // sorted by its own layer and order, also below another canvas

    // The nearest one of an object or above it.
    static Canvas* Of(const SceneObject& object);
    // The one above all canvases over it, which decides where they stand and who draws them.
    const Canvas& GetTop() const;
    // What it shows is drawn by a camera, or else over all of them.
    Camera* GetCamera() const;

    // An object with the order in which its canvas is drawn among the others.
    static Hit GetOrder(SceneObject& object);

    // Places on the screen, in pixels from its lower left corner, and in the space of an object that a canvas or the
    // main camera shows. None for an object that is seen from the side.
    static std::optional<Vector2> ScreenToLocal(const SceneObject& object, Vector2 screen);
    static Vector2 LocalToScreen(const SceneObject& object, Vector2 place);

    // Makes them as large as their screen or camera.
    static void FitAllToView();

    bool IsDrawnBy(const Camera* camera) const override;
    void Draw(const View& view) override;
    bool HidesAll(const View& view) override;
    void FindHits(Vector2 screen, std::vector<Hit>& hits) override;
    bool ShowsRenderers() const override { return GetTop().space == CanvasSpace::Screen; }
    // Drawn by itself, not as a part of another canvas.
    bool IsAlone() const { return ownOrder || &GetTop() == this; }

    void OnEnable() override;
    void OnDisable() override;

private:
    // An object with something that counts for the drawing, or with such objects below.
    struct Node {
        SceneObject* object;
        size_t end = 0;  // of the nodes below it
        Graphic* graphic = nullptr;
        Renderer* renderer = nullptr;
        CanvasGroup* group = nullptr;
        Mask* mask = nullptr;
        Canvas* canvas = nullptr;
    };

    void FitToView();
    // The list is made anew only when something joined, left or moved in the hierarchy.
    void UpdateNodes();
    void AddNode(SceneObject& object, bool showsRenderers);
    void Draw(const View& view, size_t place, const Matrix& above, float alpha) const;
    // Nothing while all so far can be seen through.
    std::optional<bool> HidesAll(const View& view, size_t place, const Matrix& above, float alpha) const;
    void FindHits(size_t place, const Matrix& above, Vector2 world, bool blocks,
                  const std::function<void(SceneObject&)>& found) const;
    // Visits the nodes right below one.
    template <class F>
    void EachBelow(size_t place, F&& visit) const;

    std::vector<Node> nodes;
    uint32_t nodesVersion = 0;
};

}
