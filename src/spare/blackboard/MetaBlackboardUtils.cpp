/*
 * Clears and extends lists of blackboards, each kept both as a variable and as scene objects below
 * a child named by the same key.
 */
#include "spare/blackboard/MetaBlackboardUtils.h"

#include "engine/object/SceneObject.h"

namespace Korvane {

void MetaBlackboardUtils::ClearBlackboardList(Blackboard* bb, std::string_view key) {
    // Without such a variable it stops here, and the scene objects stay.
    if (!bb || !bb->RemoveVariable(key) || !bb->sceneObject) return;
    if (SceneObject* const container = bb->sceneObject->FindChild(key))
        for (const auto& element : container->GetChildren()) Destroy(*element);
}

Blackboard* MetaBlackboardUtils::AddCopyToBlackboardList(Blackboard* bb, std::string_view key,
                                                         const Blackboard* target) {
    Blackboard* const element = BlackboardUtils::CreateBlackboard("element");
    BlackboardUtils::CopyBlackboard(target, element);
    BlackboardUtils::AddToBlackboardList(bb, key, element);
    return element;
}

}
