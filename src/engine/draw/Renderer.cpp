#include "engine/draw/Renderer.h"

#include "engine/draw/Camera.h"
#include "engine/object/SceneObject.h"

namespace Engine {

bool Renderer::IsDrawnBy(const Camera* camera) const { return camera && camera->cullingMask >> sceneObject->layer & 1; }

void Renderer::OnEnable() { Join(*sceneObject); }
void Renderer::OnDisable() { Leave(); }

DESCRIBE(Renderer, Component, FIELDS(material, sortingLayer, sortingOrder),
         OPERATIONS(SetSortingLayer, SetSortingOrder))

}
