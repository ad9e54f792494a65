/*
 * Works out whole-number sizes from an aspect ratio, so the original height must not be zero.
 */
#include "core/images/ScreenUtils.h"

namespace RedoDoror {

Vector2 ScreenUtils::GetScaleSize(Vector2 origSize, ScaleType scaleType, float scaleFactor) {
    const float aspect = origSize.x / origSize.y;
    Vector2 size;
    switch (scaleType) {
    case ScaleType::RelativeScale: size = origSize * scaleFactor; break;
    case ScaleType::FixedWidth: size = {scaleFactor, scaleFactor / aspect}; break;
    case ScaleType::FixedHeight: size = {aspect * scaleFactor, scaleFactor}; break;
    }
    // Fractions are cut off, not rounded: 1777.8 becomes 1777.
    return {std::trunc(size.x), std::trunc(size.y)};
}

Vector2 ScreenUtils::GetScaleSize(Vector2 origSize, Vector2 target) {
    // Fits one side and enlarges if the other falls short. For 1600x800 and a target of 1000x400,
    // the height gives 800x400, which is too narrow, so the width gives 1000x500.
    if (origSize.x > origSize.y) {
        const Vector2 size = GetScaleSize(origSize, ScaleType::FixedHeight, target.y);
        return target.x > size.x ? GetScaleSize(size, ScaleType::FixedWidth, target.x) : size;
    }
    const Vector2 size = GetScaleSize(origSize, ScaleType::FixedWidth, target.x);
    return target.y > size.y ? GetScaleSize(size, ScaleType::FixedHeight, target.y) : size;
}

}
