#pragma once

#include "engine/content/Content.h"
#include "slot/machine/Awaiting.h"

// Tests run the tasks of graphs by their names.
namespace ZaruDovido::Slot {

// A field that is a variable of the blackboard at or above the owner.
inline Json Bound(std::string_view variable) { return Json::Object{{"$", variable}}; }

//     RunTask(cell, "SetInboxBB", {{"inboxInfoBB", Bound("inboxInfo")}});
inline Routine RunTask(Ref<Component> owner, std::string_view type, Json::Object fields = {}) {
    fields.emplace_back("type", type);
    Content content(std::string{type});
    Owned<ActionTask> task;
    TypeOf<Owned<ActionTask>>().Read(&task, std::move(fields), content);
    return RunTask(std::move(owner), std::move(task));
}

}
