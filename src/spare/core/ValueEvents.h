#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneEvent.h"

namespace RedoDoror {

using ObjectEvent = SceneEvent<Value>;
using BoolEvent = SceneEvent<bool>;
using IntEvent = SceneEvent<int>;
using LongEvent = SceneEvent<int64_t>;
using FloatEvent = SceneEvent<float>;
using DoubleEvent = SceneEvent<double>;
using StringEvent = SceneEvent<std::string>;
using RectEvent = SceneEvent<Rect>;
using Vector2Event = SceneEvent<Vector2>;
using Vector3Event = SceneEvent<Vector3>;
using Vector4Event = SceneEvent<Vector4>;

}
