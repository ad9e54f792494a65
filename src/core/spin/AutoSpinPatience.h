#pragma once

#include "core/Namespaces.h"

// How long whatever asks the player something under auto spin waits for him, before it decides in his place.
namespace RedoDoror::AutoSpinPatience {

inline constexpr float PICK = 0.8f;  // where only chance decides
inline constexpr float READ = 5;     // where there is one answer
inline constexpr float CHOOSE = 8;   // between offers that he can compare; then any of them is taken

}
