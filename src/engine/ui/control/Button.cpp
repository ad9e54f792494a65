/*
 * Calls the listeners of a click only while the button reacts.
 */
#include "engine/ui/control/Button.h"

namespace Engine {

void Button::Click() {
    if (IsInteractable()) onClick();
}

DESCRIBE(Button, Control, FIELDS(onClick), OPERATIONS(Click))

}
