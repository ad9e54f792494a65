/*
 * Ties watchers to the view's enabled time: enabling subscribes and runs their actions to catch
 * up, disabling unsubscribes, and a change runs the actions of that variable.
 */
#include "lobby/ingame/BarView.h"

namespace Korvane {

void BarView::OnEnable() {
    View::OnEnable();
    // Walks a copy, since an action may call AddWatcher, and growing the vector would break this
    // loop.
    for (const Watcher& watcher : std::vector(watchers)) {
        Listen(watcher.variable, true);
        watcher.action();
    }
}

void BarView::OnDisable() {
    View::OnDisable();
    for (const Watcher& watcher : watchers) Listen(watcher.variable, false);
}

void BarView::AddWatcher(Variable* variable, Callback<void()> action) {
    watchers.push_back({variable, action});
    Listen(variable, IsActive());
    action();
}

// Once, however many watchers the variable has.
void BarView::Listen(Variable* variable, bool listens) {
    if (!variable) return;
    variable->Unlisten(Bind(this, &BarView::OnChanged));
    if (listens) variable->Listen(Bind(this, &BarView::OnChanged));
}

void BarView::OnChanged(Variable& variable) {
    // Goes by index for the same reason.
    for (size_t i = 0; i < watchers.size(); ++i)
        if (watchers[i].variable == &variable) watchers[i].action();
}

DESCRIBE(BarView, View)

}
