/*
 * Registers the dropdown element with its field and operation for content.
 */
#include "ui/context/controls/ContextRichDropdown.h"

namespace RedoDoror {

DESCRIBE(ContextRichDropdown, ContextCompositor, FIELDS(dropdown), OPERATIONS(OnValueChanged))

}
