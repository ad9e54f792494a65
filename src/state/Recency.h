#pragma once

#include "graph/Blackboard.h"

// On a slow line answers come in another order than the server has given them. What an older one tells of a record,
// such as a count, is passed over: each record keeps the server's time for what it says.
namespace Korvane::Recency {

// Whether an answer of that time brings nothing new of the record. Who takes what it brings notes its "serverTime".
bool IsOutdated(Blackboard* record, int64_t serverTime);
// The opposite, which notes it at once.
bool IsNews(Blackboard* record, int64_t serverTime);
// The same for the answer that is being applied, however often it asks. Without one it is the player who acts.
bool IsNews(Blackboard* record);
// Whether what that answer adds isn't in a sum yet that the record has been told.
bool IsAddition(Blackboard* record);
// That answer has changed the record, of which an older one doesn't know.
void NoteChange(Blackboard* record);

}
