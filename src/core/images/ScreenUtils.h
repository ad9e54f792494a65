#pragma once

#include "core/Namespaces.h"
#include "engine/base/Math.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// What a scale factor means: a factor, or the width or height to have.
enum class ScaleType { RelativeScale, FixedWidth, FixedHeight };
ENUM_NAMES(ScaleType, RelativeScale, FixedWidth, FixedHeight)

namespace ScreenUtils {

// Sizes in whole numbers that keep the aspect of the original.
Vector2 GetScaleSize(Vector2 origSize, ScaleType scaleType, float scaleFactor);
// The smallest one that covers the target.
Vector2 GetScaleSize(Vector2 origSize, Vector2 scaleFactor);

}

}
