#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Engine {

class SceneObject;

// An object under a pointer, with what decides who is on top: the strongest first, the higher one in front.
struct Hit {
    SceneObject* object = nullptr;
    float cameraDepth = 0;  // of the camera that shows it; infinity for what is over all cameras
    int layer = 0;          // SortingLayer::GetPlace
    int order = 0;
    float nearness = 0;  // how much nearer to the camera it is than the camera's own plane: its z, negated

    bool IsBehind(const Hit& other) const;
};

// Knows what is under a pointer. Canvases are, and so can be whoever holds objects with colliders. It is asked only
// when the player did something.
class HitSource {
public:
    HitSource();
    HitSource(const HitSource&) = delete;
    HitSource& operator=(const HitSource&) = delete;

    // Adds what is at a place on the screen, in pixels from its lower left corner, in the order of the drawing.
    virtual void FindHits(Vector2 screen, std::vector<Hit>& hits) = 0;

    // All of them, those in front first.
    static std::vector<Hit> FindAll(Vector2 screen);

protected:
    ~HitSource();
};

}
