/*
 * Keeps a tree of blackboards in step with the variables of the content blackboard that point into
 * it: "current", "bonus" and "spin". Opening a bonus hangs it below the current node and moves
 * "current" and "bonus" down to it. Closing climbs back along "parent" and sets the variables
 * again by the type of the node found there, so bonuses have to be closed innermost first. Lookups
 * of nodes that must exist throw on null, which is why their callers go on without a check.
 */
#include "slot/tasks/content/ContentNode.h"

#include <fmt/format.h>

#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "slot/engine/content/ContentEvent.h"

namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

Blackboard* Needed(Blackboard* found, std::string_view name) {
    if (found) return found;
    throw std::runtime_error(fmt::format("there is no {} in the content", name));
}

ContentNodeType TypeOfNode(const Blackboard* node) { return node->GetValue<ContentNodeType>("type"); }

// The bonus around the spin, if it is in one, goes on.
void ReturnToSpin(Blackboard* spin) {
    SetOrCreateValue(Content(), "spin", spin);
    Blackboard* const around = OpenNode("parent", spin);
    // A spin within a bonus makes that bonus the open one again. A spin right below a turn has
    // none around it, so the variable goes, or it would still name the bonus just closed.
    switch (TypeOfNode(around)) {
    case ContentNodeType::Bonus: SetOrCreateValue(Content(), "bonus", around); break;
    case ContentNodeType::Turn: Content()->RemoveVariable("bonus"); break;
    case ContentNodeType::Spin: Log::Error("[Content] Spin circle detected.");
    }
}

}

Blackboard* Content() { return Needed(ContentBlackboard::Get(), "blackboard"); }

Blackboard* OpenNode(std::string_view name, const Blackboard* from) { return Needed(GetNode(from, name), name); }

Blackboard* FindNode(std::string_view path, Blackboard* from) {
    // A path that leads nowhere and a variable that holds null end alike: both throw.
    return Needed(FindVariable<Ref<Blackboard>>(from, path).Or({}).Get(), path);
}

void SetBeginTime(Blackboard* node) { SetOrCreateValue(node, "beginTime", MetaSystem::GetTimeStamp()); }

void SetEndTime(Blackboard* node) { SetOrCreateValue(node, "endTime", MetaSystem::GetTimeStamp()); }

void Open(Blackboard* node, ContentNodeType type, Blackboard* parent) {
    SetOrCreateValue(node, "type", type);
    if (parent) SetOrCreateValue(node, "parent", parent);
    SetOrCreateValue(node, "uid", MakeUid());
    SetOrCreateValue(node, "earnCredit", int64_t{0});
    if (parent) SetOrCreateValue(node, "singleCredit", int64_t{0});
    SetBeginTime(node);
}

Blackboard* OpenBonus(int bonusId, Blackboard* response) {
    Blackboard* const content = Content();
    // Read before "current" moves to the new bonus; afterwards the bonus would become its own
    // parent.
    Blackboard* const parent = OpenNode("current");
    Blackboard* const bonus = CreateBlackboard("bonus");
    const BlackboardList siblings = AddToBlackboardList(parent, "bonusList", bonus);
    SetOrCreateValue(content, "bonus", bonus);
    SetOrCreateValue(content, "current", bonus);
    // The list already has the new bonus in it, so the index is its size less one: the third bonus
    // below a node gets 2.
    SetOrCreateValue(bonus, "bonusIndex", static_cast<int>(siblings.size()) - 1);
    SetOrCreateValue(bonus, "bonusId", bonusId);
    SetOrCreateValue(bonus, "response", response);
    Open(bonus, ContentNodeType::Bonus, parent);
    return bonus;
}

void AddSpinCounts(Blackboard* bonus) {
    for (const char* count : {"initialSpinCount", "totalSpinCount", "spinCount"}) SetOrCreateValue(bonus, count, 0);
    SetOrCreateValue(bonus, "multiplier", int64_t{1});
}

void CloseBonus() {
    Blackboard* const bonus = OpenNode("bonus");
    Blackboard* const parent = OpenNode("parent", bonus);
    SetEndTime(bonus);
    // Told while "current" and "bonus" still name this bonus, and after its end time is set.
    ContentEvent::EndBonus(bonus);
    SetOrCreateValue(Content(), "current", parent);
    switch (TypeOfNode(parent)) {
    case ContentNodeType::Bonus: SetOrCreateValue(Content(), "bonus", parent); break;
    case ContentNodeType::Spin: ReturnToSpin(parent); break;
    case ContentNodeType::Turn: Log::Error("[Content] EndBonus failed. Bonus could not be placed under Turn.");
    }
}

}
