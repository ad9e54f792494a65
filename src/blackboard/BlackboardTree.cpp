#include "blackboard/BlackboardTree.h"

#include "engine/object/SceneObject.h"
#include "graph/BlackboardHolder.h"

namespace RedoDoror {

namespace {

// The container of a list. A destroyed one is passed over, so that a list and its successor in the same frame keep
// apart.
SceneObject* FindContainer(const Blackboard& bb, std::string_view key) {
    return bb.sceneObject ? bb.sceneObject->FindChild(key) : nullptr;
}

void CopyValue(const Variable& variable, Blackboard* to, std::string_view name) {
    BlackboardUtils::SetOrCreateValue(to, name, variable.GetValue(), variable.GetType());
}

void CopyBlackboardTo(Blackboard& copy, const Ref<Blackboard>& original) {
    BlackboardUtils::CopyBlackboard(original, &copy);
}

// By index: the copy can be a part of the original.
template <class F>
void EachVariable(const Blackboard& of, F visit) {
    for (size_t i = 0, count = of.GetVariables().size(); i < count; ++i) visit(*of.GetVariables().begin()[i].second);
}

}

Blackboard& BlackboardUtils::Detail::AddBlackboard(const std::string& name, SceneObject* parent) {
    return SceneObject::Create(name, parent).Add<BlackboardHolder>().GetBlackboard();
}

Blackboard* BlackboardUtils::CreateBlackboard(std::string name) { return &Detail::AddBlackboard(name, nullptr); }

Blackboard* BlackboardUtils::GetOrCreateBlackboard(Blackboard* bb, Name key) {
    if (!bb) return nullptr;
    if (Variable* const found = bb->GetVariable(key))
        return found->Is<Ref<Blackboard>>() ? found->Get<Ref<Blackboard>>().Get() : nullptr;
    if (!bb->sceneObject) return nullptr;
    Blackboard& child = Detail::AddBlackboard(key.Text(), bb->sceneObject);
    SetOrCreateValue(bb, key, &child);
    return &child;
}

void BlackboardUtils::DestroyBlackboard(Blackboard* bb, std::string_view key) {
    const auto removed = bb ? bb->RemoveVariable(key) : nullptr;
    if (!removed || !removed->Is<Ref<Blackboard>>()) return;
    const Blackboard* const child = removed->Get<Ref<Blackboard>>();
    if (child) Destroy(child->sceneObject);
}

void BlackboardUtils::ClearBlackboard(Blackboard* bb) {
    if (!bb) return;
    bb->Clear();
    if (!bb->sceneObject) return;
    for (const auto& child : bb->sceneObject->GetChildren()) Destroy(*child);
}

BlackboardList BlackboardUtils::GetOrCreateBlackboardList(Blackboard* bb, std::string_view key) {
    if (!bb) return {};
    if (const Variable* const found = bb->GetVariable(key))
        return found->Is<BlackboardList>() ? found->Get<BlackboardList>() : BlackboardList();
    if (!bb->sceneObject) return {};
    SceneObject::Create(std::string(key), bb->sceneObject);
    const auto list = BlackboardList::Empty();
    SetOrCreateValue(bb, key, list);
    return list;
}

BlackboardList BlackboardUtils::AddToBlackboardList(Blackboard* bb, std::string_view key, Blackboard* child) {
    BlackboardList list = GetOrCreateBlackboardList(bb, key);
    if (list.IsNone() || !child) return list;
    list.push_back(child);
    SceneObject* const container = FindContainer(*bb, key);
    if (container && child->sceneObject) child->sceneObject->SetParent(container, false);
    return list;
}

void BlackboardUtils::RemoveAtBlackboardList(Blackboard* bb, std::string_view key, int index) {
    const auto list = bb ? bb->GetValue<BlackboardList>(key) : BlackboardList();
    if (index < 0 || index >= static_cast<int>(list.size())) return;
    if (const Blackboard* const element = list[index]) Destroy(element->sceneObject);
    list->erase(list->begin() + index);
}

void BlackboardUtils::DestroyBlackboardList(Blackboard* bb, std::string_view key) {
    if (bb && bb->RemoveVariable(key)) Destroy(FindContainer(*bb, key));
}

void BlackboardUtils::SetOrCreateList(Blackboard* bb, Name key, const std::string& elementName, size_t count,
                                      const std::function<void(Blackboard&, size_t)>& fill) {
    if (!bb || !bb->sceneObject) return;
    DestroyBlackboardList(bb, key.Text());
    SceneObject& container = SceneObject::Create(key.Text(), bb->sceneObject);
    std::vector<Ref<Blackboard>> elements;
    elements.reserve(count);
    for (size_t i = 0; i < count; ++i) {
        Blackboard& element = Detail::AddBlackboard(elementName, &container);
        fill(element, i);
        elements.emplace_back(&element);
    }
    SetOrCreateValue(bb, key, BlackboardList(std::move(elements)));
}

void BlackboardUtils::CopyBlackboardVariables(const Blackboard* from, Blackboard* to) {
    if (!from || !to) return;
    EachVariable(*from, [&](const Variable& variable) {
        if (!variable.Is<Ref<Blackboard>>()) return CopyValue(variable, to, variable.name.Text());
        Blackboard* const child = GetOrCreateBlackboard(to, variable.name);
        CopyBlackboardVariables(variable.Get<Ref<Blackboard>>(), child);
    });
}

void BlackboardUtils::CopyVariable(const Variable& variable, Blackboard* to, std::string_view name) {
    if (variable.Is<Ref<Blackboard>>()) {
        Blackboard* const child = GetOrCreateBlackboard(to, name);
        CopyBlackboard(variable.Get<Ref<Blackboard>>(), child);
    } else if (variable.Is<BlackboardList>()) {
        SetOrCreateList(to, name, variable.Get<BlackboardList>(), CopyBlackboardTo);
    } else {
        CopyValue(variable, to, name);
    }
}

void BlackboardUtils::CopyBlackboard(const Blackboard* src, Blackboard* dst) {
    if (!src || !dst) return;
    EachVariable(*src, [&](const Variable& variable) { CopyVariable(variable, dst, variable.name.Text()); });
}

}
