#pragma once

namespace Engine {

class SceneObject;

// Hears where a hook or a routine has failed, as others may wait for what it was to do.
inline void (*onFailureIn)(const SceneObject& place) = nullptr;

}
