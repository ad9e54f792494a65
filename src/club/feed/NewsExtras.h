#pragma once

#include "core/text/StringTable.h"
#include "state/Lists.h"
#include "views/Element.h"

// What some entries of the news feed show beside their texts.
namespace Korvane {

// The cell may have shown the boss of another theme before.
void ShowRaidBoss(const Element& cell, Blackboard* entry);
void ShowArenaHelp(const Element& cell, Blackboard* entry);

// The pieces of a collecting game that members ask each other for. Its bundle has their pictures.

// Whether they are there. The agent keeps the game's data.
bool ProvidePieces(const std::string& bundle, SceneObject& agent);
void ShowSharedPiece(const Element& area, const std::string& bundle, Blackboard* piece);
// One that the player can ask for.
void ShowPieceToAskFor(const Element& cell, Blackboard* piece, const std::string& bundle,
                       StringTableType table = StringTableType::Global);
// A member's request. Without its piece, as when its game is over, it shows as one that has got all.
void ShowPieceRequest(const Element& cell, Blackboard* entry, Blackboard* piece, const std::string& bundle,
                      StringTableType table = StringTableType::Global);
// Counts one that the player has given: for the entry, for him, and against his own on all loaded pages.
void CountGivenPiece(Blackboard* entry, Blackboard* screen, int pieceId, int count = 1);

// The button by which the player asks can be pressed again after a while: its caller hears "OnRequestReady" then.
void ShowRequestButton(const Element& button, int64_t resetTimestamp, SceneObject* caller);

}
