#pragma once

#include "views/View.h"

// How a view runs the tasks of graphs without a graph. The view is the agent. A parameter that isn't given stands for
// the variable of its own name in the view's blackboard, so that is where the task leaves its results:
//
//     co_await Request(this, "JoinClub", {{"uiJoinType", "invite"}});
//     if (Read<bool>("isSuccess")) Close();
//
// Each tells whether the task has succeeded.
namespace Korvane {

// For a task that ends at once.
bool Perform(View& view, std::string_view task, const PopupValues& given = {});
// For one that lasts. It ends with the view's activity.
Task<bool> Await(Ref<View> view, std::string task, PopupValues given = {});
// The same under the loading popup.
Task<bool> Request(Ref<View> view, std::string task, PopupValues given = {});

// Lets the ShownVariables beside the view show what the tasks have left.
void ShowVariables(const View& view);

}
