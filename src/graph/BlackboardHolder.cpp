/*
 * Fills a scene object's blackboard from the variables in content and lets others find it. Of,
 * Above and FindGlobal all go through GetBlackboard, so whoever asks first triggers the filling.
 * Global holders stand in a shared list of plain pointers from OnCreate to OnDestroy.
 */
#include "graph/BlackboardHolder.h"

#include "engine/content/Content.h"
#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

std::vector<BlackboardHolder*> globals;

}

void VariableList::AddTo(Blackboard& blackboard) const {
    for (const auto& [name, value] : variables)
        if (!value.IsNone())
            if (Variable* variable = blackboard.AddVariable(Name(name), *value.GetType())) variable->Set(value);
}

void Kind<VariableList>::Read(VariableList& to, const Json& json, Content& content) {
    // Sized first: references that are found later keep the address of their value.
    to.variables.clear();
    to.variables.reserve(json.Members().size());
    for (const auto& [name, typed] : json.Members()) {
        const Place place(content, name);
        TypeOf<Value>().Read(&to.variables.emplace_back(name, Value()).second, typed, content);
    }
}

Json Kind<VariableList>::Write(const VariableList& list) {
    Json json = Json::Object();
    for (const auto& [name, value] : list.variables) json.Set(name, TypeOf<Value>().Write(&value));
    return json;
}

void Kind<VariableList>::Detach(VariableList& list, const CloneMap& clones) {
    for (auto& [name, value] : list.variables) TypeOf<Value>().Detach(&value, clones);
}

Blackboard& BlackboardHolder::GetBlackboard() {
    // Also asked before its scene object is active for the first time.
    if (!std::exchange(filled, true)) {
        blackboard.SetName(name);
        variables.AddTo(blackboard);
    }
    return blackboard;
}

void BlackboardHolder::OnCreate() {
    GetBlackboard();
    if (global) globals.push_back(this);
}

// Does nothing for a holder that isn't in the list.
void BlackboardHolder::OnDestroy() { std::erase(globals, this); }

Blackboard* Blackboard::Of(const SceneObject& object) {
    BlackboardHolder* const holder = object.Get<BlackboardHolder>();
    return holder ? &holder->GetBlackboard() : nullptr;
}

Blackboard* Blackboard::Above(const SceneObject& object) {
    BlackboardHolder* const holder = object.GetAbove<BlackboardHolder>();
    return holder ? &holder->GetBlackboard() : nullptr;
}

Blackboard* Blackboard::FindGlobal(std::string_view name) {
    // Searched from the back, so among equal names the holder created last wins. Once it is
    // destroyed, the earlier one is found again.
    const auto found = std::find_if(globals.rbegin(), globals.rend(),
                                    [&](BlackboardHolder* each) { return each->GetBlackboard().GetName() == name; });
    return found == globals.rend() ? nullptr : &(*found)->GetBlackboard();
}

DESCRIBE(BlackboardHolder, Component, FIELDS(variables, global, name))

}
