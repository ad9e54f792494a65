#pragma once

#include "core/Namespaces.h"
#include "graph/tasks/ActionListPlayer.h"

namespace RedoDoror {

// Players of action lists that belong together, such as the movements of a reel.
class ActionListPlayerCollection : public Component {
    OBJECT(ActionListPlayerCollection)

    std::vector<Ref<ActionListPlayer>> actionListPlayers;

    void OnCreate() override;

    // Null for a place outside of the list.
    ActionListPlayer* GetActionListPlayer(int actionIndex) const;
    // By the name that its scene object had at the start; of several the last one.
    ActionListPlayer* FindActionListPlayer(std::string_view actionName) const;

private:
    OrderedMap<std::string, Ref<ActionListPlayer>> actionListPlayerDict;
};

}
