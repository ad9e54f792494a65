#pragma once

#include "graph/Blackboard.h"
#include "state/games/GameEntry.h"

// What the server has attached to a message, a notice, or a button of theirs.
namespace Korvane::IAMUtils {

// Null where it has none.
Blackboard* GetActionOf(Blackboard* holder);
// Whether it leads into a game that the player may play.
bool EntersGame(Blackboard* action);
// Whether the message stays below what it opens.
bool OpensOnTop(Blackboard* action);
// Opens a link, a popup, a message or a screen, sells a product, or enters a game as having come that way.
void DoAction(SceneObject* owner, Blackboard* action, EnterGame way);
// Of a link or a notification, which can come from anyone: it never buys, but opens what the player can buy in.
void DoActionFromOutside(SceneObject* owner, Blackboard* action);

}
