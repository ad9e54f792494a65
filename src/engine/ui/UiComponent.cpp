/*
 * Describes the two component bases, each with its parent and no fields.
 */
#include "engine/ui/UiComponent.h"

namespace Engine {

DESCRIBE(InputComponent, Component)
DESCRIBE(UiComponent, InputComponent)

}
