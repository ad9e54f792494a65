/*
 * Lists the fields of ContextAnimator, whose methods are in its header.
 */
#include "ui/context/controls/ContextAnimator.h"

namespace RedoDoror {

DESCRIBE(ContextAnimator, ContextCompositor, FIELDS(animator, propertyName, isPreserve))

}
