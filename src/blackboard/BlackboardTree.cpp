/*
 * Creates, destroys and copies blackboards that live on scene objects. A child blackboard is both
 * a variable of its parent and an object below the parent's object; a list is a variable and a
 * container object named after its key. Copies go through CopyAll and CopyOne, which call each
 * other down the tree, and take a detour when the target is itself part of the source.
 */
#include "blackboard/BlackboardTree.h"

#include <unordered_set>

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

// By index: the original can be a part of what is copied to.
template <class F>
void EachVariable(const Blackboard& of, F visit) {
    // The count is taken beforehand, so variables added by a visit aren't visited, and the storage
    // is asked for anew each time because adding may move it.
    for (size_t i = 0, count = of.GetVariables().size(); i < count; ++i) visit(*of.GetVariables().begin()[i].second);
}

// Whether a blackboard is in a variable or another blackboard, however deep. Nodes that name their parent make circles.
class Search {
public:
    explicit Search(const Blackboard* wanted) : wanted(wanted) {}

    bool IsIn(const Variable& variable) {
        if (variable.Is<Ref<Blackboard>>()) return IsIn(variable.Get<Ref<Blackboard>>().Get());
        return variable.Is<BlackboardList>() &&
               std::ranges::any_of(variable.Get<BlackboardList>(), [&](const Blackboard* each) { return IsIn(each); });
    }
    bool IsIn(const Blackboard* board) {
        // A board seen before has been searched or is being searched, so it adds nothing. This
        // ends circles, and it means that a Search answers just one question.
        if (!board || !seen.insert(board).second) return false;
        return board == wanted ||
               std::ranges::any_of(board->GetVariables(), [&](const auto& each) { return IsIn(*each.second); });
    }

private:
    const Blackboard* const wanted;
    std::unordered_set<const Blackboard*> seen;
};

// Whether a list variable is passed on as the value it is, or rebuilt with a copy of each element.
enum class Lists { Shared, Copied };

// A blackboard that is being copied, within those around it.
struct Copying {
    const Blackboard* original;
    Blackboard* copy;
    // The links run from the innermost copy outwards, through records in the stack frames of
    // CopyAll, and are valid only while those run. If a child names its parent, the parent is
    // found here and the copied child gets the copied parent; without that the copying would never
    // end.
    const Copying* around;
};

void CopyAll(const Blackboard* from, Blackboard* to, Lists lists, const Copying* around = nullptr);
void CopyOne(const Variable& variable, Blackboard* to, std::string_view name, Lists lists,
             const Copying* around = nullptr) {
    if (variable.Is<Ref<Blackboard>>()) {
        const Blackboard* const child = variable.Get<Ref<Blackboard>>();
        // What points back up does so in the copy too.
        for (const Copying* each = around; each; each = each->around)
            if (each->original == child) return BlackboardUtils::SetOrCreateValue(to, name, each->copy);
        // An existing child of that name is merged into, keeping the variables that only it has.
        // If the name holds something other than a blackboard, the result is null and CopyAll
        // skips it.
        CopyAll(child, BlackboardUtils::GetOrCreateBlackboard(to, name), lists, around);
    } else if (variable.Is<BlackboardList>() && lists == Lists::Copied) {
        const BlackboardList originals =
            variable.Get<BlackboardList>();  // the variable may be the one that is replaced
        BlackboardUtils::SetOrCreateList(to, name, originals, [&](Blackboard& copy, const Ref<Blackboard>& original) {
            CopyAll(original, &copy, lists, around);
        });
    } else {
        CopyValue(variable, to, name);
    }
}
void CopyAll(const Blackboard* from, Blackboard* to, Lists lists, const Copying* around) {
    if (!from || !to) return;
    const Copying copying{from, to, around};
    EachVariable(*from,
                 [&](const Variable& variable) { CopyOne(variable, to, variable.name.Text(), lists, &copying); });
}

// A copy into the original would feed on itself, so it goes by way of a blackboard that is no part of either.
template <class Fill>
void CopyByDetour(Fill fill, Blackboard* to, Lists lists) {
    // When a board is copied into its own child, the child would grow while it is being read. The
    // first pass finishes reading before the second writes to the target.
    Blackboard* const between = BlackboardUtils::CreateBlackboard("Copy");
    fill(between);
    CopyAll(between, to, lists);
    Destroy(between->sceneObject);
}

void CopyTree(const Blackboard* from, Blackboard* to, Lists lists) {
    if (from == to) return;
    // Only this direction needs the search: a source that lies within the target is merely read.
    if (Search(to).IsIn(from)) CopyByDetour([&](Blackboard* between) { CopyAll(from, between, lists); }, to, lists);
    else CopyAll(from, to, lists);
}

}

Blackboard& BlackboardUtils::Detail::AddBlackboard(const std::string& name, SceneObject* parent) {
    return SceneObject::Create(name, parent).Add<BlackboardHolder>().GetBlackboard();
}

Blackboard* BlackboardUtils::CreateBlackboard(std::string name) { return &Detail::AddBlackboard(name, nullptr); }

Blackboard* BlackboardUtils::GetOrCreateBlackboard(Blackboard* bb, Name key) {
    if (!bb) return nullptr;
    // A variable of another type is left untouched and gives null, so callers have to expect null
    // even for a valid parent.
    if (Variable* const found = bb->GetVariable(key))
        return found->Is<Ref<Blackboard>>() ? found->Get<Ref<Blackboard>>().Get() : nullptr;
    if (!bb->sceneObject) return nullptr;
    Blackboard& child = Detail::AddBlackboard(key.Text(), bb->sceneObject);
    SetOrCreateValue(bb, key, &child);
    return &child;
}

void BlackboardUtils::DestroyBlackboard(Blackboard* bb, std::string_view key) {
    // The variable goes whatever its type is; an object is destroyed only if it was a blackboard.
    const auto removed = bb ? bb->RemoveVariable(key) : nullptr;
    if (!removed || !removed->Is<Ref<Blackboard>>()) return;
    const Blackboard* const child = removed->Get<Ref<Blackboard>>();
    if (child) Destroy(child->sceneObject);
}

void BlackboardUtils::ClearBlackboard(Blackboard* bb) {
    if (!bb) return;
    bb->Clear();
    if (!bb->sceneObject) return;
    // This takes all objects below, including those that no variable names.
    for (const auto& child : bb->sceneObject->GetChildren()) Destroy(*child);
}

BlackboardList BlackboardUtils::GetOrCreateBlackboardList(Blackboard* bb, std::string_view key) {
    if (!bb) return {};
    // A key with another type gives a list that is none, which isn't the same as an empty one.
    // AddToBlackboardList tells the two apart by IsNone.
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
    // The element moves below the container, so that destroying the list takes it along.
    if (container && child->sceneObject) child->sceneObject->SetParent(container, false);
    return list;
}

void BlackboardUtils::RemoveAtBlackboardList(Blackboard* bb, std::string_view key, int index) {
    const auto list = bb ? bb->GetValue<BlackboardList>(key) : BlackboardList();
    // A missing list or an index out of range changes nothing.
    if (index < 0 || index >= static_cast<int>(list.size())) return;
    if (const Blackboard* const element = list[index]) Destroy(element->sceneObject);
    list->erase(list->begin() + index);
}

void BlackboardUtils::DestroyBlackboardList(Blackboard* bb, std::string_view key) {
    // The elements aren't destroyed one by one: they go with the container that they are placed
    // under.
    if (bb && bb->RemoveVariable(key)) Destroy(FindContainer(*bb, key));
}

void BlackboardUtils::SetOrCreateList(Blackboard* bb, Name key, const std::string& elementName, size_t count,
                                      const std::function<void(Blackboard&, size_t)>& fill) {
    if (!bb || !bb->sceneObject) return;
    // The old list is gone before fill runs, so whoever fills from it must hold it themselves, as
    // CopyOne does.
    DestroyBlackboardList(bb, key.Text());
    SceneObject& container = SceneObject::Create(key.Text(), bb->sceneObject);
    std::vector<Ref<Blackboard>> elements;
    elements.reserve(count);
    for (size_t i = 0; i < count; ++i) {
        Blackboard& element = Detail::AddBlackboard(elementName, &container);
        fill(element, i);
        elements.emplace_back(&element);
    }
    // Set last, so the key never leads to a half-filled list.
    SetOrCreateValue(bb, key, BlackboardList(std::move(elements)));
}

// Child blackboards are copied in depth here as well; only the lists keep their elements in common
// with the source.
void BlackboardUtils::CopyBlackboardVariables(const Blackboard* from, Blackboard* to) {
    CopyTree(from, to, Lists::Shared);
}

void BlackboardUtils::CopyBlackboard(const Blackboard* src, Blackboard* dst) { CopyTree(src, dst, Lists::Copied); }

void BlackboardUtils::CopyVariable(const Variable& variable, Blackboard* to, std::string_view name) {
    // Copying a variable onto itself is left out, as it would replace the very thing being read.
    if (!to || to->GetVariable(name) == &variable) return;
    const auto copyTo = [&](Blackboard* holder) { CopyOne(variable, holder, name, Lists::Copied); };
    // The target may lie inside the variable, for example when a child blackboard is copied into
    // itself under a new name.
    if (Search(to).IsIn(variable)) CopyByDetour(copyTo, to, Lists::Copied);
    else copyTo(to);
}

}
