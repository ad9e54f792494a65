#pragma once

#include "engine/content/Content.h"

namespace Engine {

class Scene;

// A scene object as content writes it:
//
//     {"name": "Reel", "active": false, "layer": 3, "at": [0, 20], "turn": 45, "scale": [1, 1],
//      "Reel": {"rows": 3},
//      "children": [...]}
//
// It may derive from a template, see Derivation.h, and say its place on a canvas in short, see Placement.h.
// Nothing in it hears of the world before all of it is built and its references are found.
SceneObject& BuildSceneObject(const Json& json, SceneObject* parent, Content& content);

// Builds one that no scene has. It is in its place before its references are found, so that what it refers to can refer
// back to it.
void BuildTemplate(const Json& json, std::unique_ptr<SceneObject>& place, Content& content);

// A scene file is a list of roots, which go to the world's current scene.
void BuildScene(const Json& json, Content& content);
// The same roots in no scene, where they hear of nothing.
std::vector<std::unique_ptr<SceneObject>> BuildSceneApart(const Json& json, Content& content);

}
