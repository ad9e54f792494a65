#pragma once

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/tasks/TaskFunction.h"
#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

// The words that the tasks of the lobby's graphs are written in. Content knows most of them as Korvane.Tasks.Actions;
// the rooms below are for those with another name before their own.
namespace Korvane::MetaTasks {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using StringTableUtils::GetGlobalText;
using StringTableUtils::GetString;

using Board = Ref<Blackboard>;
using Text = std::string;

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Tasks.Actions";
#define TASK_ROOM(room_, name_)                               \
    namespace room_ {                                         \
    inline constexpr std::string_view TASK_NAMESPACE = name_; \
    }
TASK_ROOM(TaskAction, "Korvane.Task.Action")
TASK_ROOM(TaskActions, "Korvane.Task.Actions")
TASK_ROOM(TaskCondition, "Korvane.Task.Condition")
TASK_ROOM(TasksCondition, "Korvane.Tasks.Condition")
TASK_ROOM(TasksConditions, "Korvane.Tasks.Conditions")
TASK_ROOM(ContentsConditions, "Korvane.Tasks.Conditions.Contents")
#undef TASK_ROOM

// A plain key of the main blackboard, added where it is missing.
template <class T>
void SetMain(std::string_view key, const T& value) {
    BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), key, value);
}

// The name by which content and texts know a value of an enumeration; its number where it has none.
template <class E>
Text NameOf(E value) {
    return TypeOf<E>().Text(&value);
}

}
