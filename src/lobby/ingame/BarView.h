#pragma once

#include "events/EventChannel.h"
#include "state/StateValue.h"
#include "views/View.h"

namespace Korvane {

// A part of the bars around a machine. It follows the course of the game by its events, and the state by watching it.
class BarView : public View {
    OBJECT(BarView)

    void OnEnable() override;
    void OnDisable() override;

protected:
    void OnGameEvent(std::string_view name, auto action) { OnEvent(CONTENT.name, name, action); }
    void OnGameUIEvent(std::string_view name, auto action) { OnEvent(CONTENT_UI.name, name, action); }
    void OnCreditEvent(std::string_view name, auto action) { OnEvent(CREDIT.name, name, action); }
    void OnPassiveEvent(std::string_view name, auto action) { OnEvent(PASSIVE.name, name, action); }

    // Acts now, on each change of the variable while it is enabled, and when it is enabled again.
    template <class T>
    void Watch(const BlackboardQueryUtils::StateValue<T>& value, auto action) {
        Watch(BlackboardUtils::GetOrCreateVariable<T>(value.path), action);
    }
    template <class T>
    void Watch(const VariableOf<T>& variable, auto action) {
        AddWatcher(variable.Get(), Act<>(action));
    }

private:
    struct Watcher {
        Ref<Variable> variable;
        Callback<void()> action;
    };

    void AddWatcher(Variable* variable, Callback<void()> action);
    void Listen(Variable* variable, bool listens);
    void OnChanged(Variable& variable);

    std::vector<Watcher> watchers;
};

}
