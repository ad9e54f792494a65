#pragma once

#include "core/Namespaces.h"
#include "engine/base/Flags.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// For which devices a piece of content is made. This client is one for Android.
enum class TargetPlatform { IOS = 1, Android = 2, Standalone = 4, WebGL = 8, WSA = 16 };
ENUM_NAMES(TargetPlatform, IOS, Android, Standalone, WebGL, WSA)

constexpr bool IsForThisPlatform(TargetPlatform platform) { return HasFlags(platform, TargetPlatform::Android); }

}
