/*
 * Describes the id as the component's one field.
 */
#include "core/objects/SceneObjectId.h"

namespace RedoDoror {

DESCRIBE(SceneObjectId, Component, FIELDS(id))

}
