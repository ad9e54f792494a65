#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Marks the templates that the bundle tools look after.
class ManagedTemplate : public Component {
    OBJECT(ManagedTemplate)
};

DESCRIBE(ManagedTemplate, Component)

}
