#pragma once

#include "engine/draw/Painter.h"
#include "engine/draw/SortingLayer.h"

namespace Engine {

class Camera;
class DrawWindow;
class SceneObject;

// Where things are drawn in a pass of the frame.
struct View {
    Painter& painter;
    const Camera* camera;  // none in the pass over all cameras
    Matrix toPixels;       // from the world to the painter's pixels; the plain screen, y upwards, without a camera
    float opacity = 1;     // of the renderers that a canvas shows

    // The smallest rectangle of pixels around places in the world.
    Rect Cover(std::span<const Vector3> places) const;
    // The same around a rectangle of a space, from which the matrix leads to the world.
    Rect Cover(const Matrix& toWorld, const Rect& rect) const;
    // Whether anything that covers these pixels can be seen.
    bool Shows(const Rect& pixels) const;
};

// Whatever is drawn in its order: sprites, lines, canvases. It takes part from Join to Leave.
//
// A frame has a pass for each camera and one over all of them. In a pass the sorting layer counts first, then the
// order, then the distance from the camera; what is in a sorting group is sorted within it.
class Drawn {
public:
    SortingLayer sortingLayer;
    int sortingOrder = 0;

    // Null asks for the pass over all cameras.
    virtual bool IsDrawnBy(const Camera* camera) const = 0;
    virtual void Draw(const View& view) = 0;
    // Whether nothing of what is drawn before it can be seen. Where that isn't known soon, it says no.
    virtual bool HidesAll(const View& /*view*/) { return false; }
    // The one that it is cut to, if any.
    virtual const DrawWindow* GetWindow() const { return nullptr; }

    // Tells who came earlier, among what is equal otherwise.
    static uint64_t NextNumber();

protected:
    virtual ~Drawn() { Leave(); }
    void Join(SceneObject& place);
    void Leave();

private:
    friend class DrawPass;
    SceneObject* place = nullptr;
    uint64_t number = 0;
};

// Shows the renderers below it among its own things, in place of the cameras.
class RendererHost {
public:
    virtual bool ShowsRenderers() const = 0;

protected:
    ~RendererHost() = default;
};

}
