#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// How graph tasks say whether to show something.
enum class SetActiveMode { Deactivate, Activate, Toggle };
ENUM_NAMES(SetActiveMode, Deactivate, Activate, Toggle)

inline void SetActivity(SceneObject& object, SetActiveMode mode) {
    object.SetActive(mode == SetActiveMode::Toggle ? !object.IsActive() : mode == SetActiveMode::Activate);
}

}
