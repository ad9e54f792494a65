/*
 * Gives out the players of a collection by place or by name, the names coming from an index that
 * OnCreate builds once from the list.
 */
#include "blackboard/stored/ActionListPlayerCollection.h"

namespace RedoDoror {

void ActionListPlayerCollection::OnCreate() {
    for (const auto& player : actionListPlayers)
        if (player) actionListPlayerDict[player->sceneObject->name] = player;
}

ActionListPlayer* ActionListPlayerCollection::GetActionListPlayer(int actionIndex) const {
    // A negative index turns into a huge unsigned number, so the one comparison below turns away
    // both ends.
    const auto index = static_cast<size_t>(actionIndex);
    return index < actionListPlayers.size() ? actionListPlayers[index].Get() : nullptr;
}

ActionListPlayer* ActionListPlayerCollection::FindActionListPlayer(std::string_view actionName) const {
    const auto* found = actionListPlayerDict.Find(actionName);
    return found ? found->Get() : nullptr;
}

DESCRIBE(ActionListPlayerCollection, Component, FIELDS(actionListPlayers))

}
