#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

namespace {

// Content asks with it that what a canvas draws can be cut to rectangles. It always can.
class ShaderBugFix : public Component {
    OBJECT(ShaderBugFix)

    void OnCreate() override { Destroy(*this); }
};
DESCRIBE(ShaderBugFix, Component)

}

}
