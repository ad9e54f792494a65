/*
 * Tasks that work on the structure of blackboards: copy, destroy, list, read and sort them and
 * their variables. Sources and targets are mostly given as paths, which BlackboardUtils resolves
 * from the agent; a lookup that finds nothing makes the task fail. The copying tasks share the
 * function Copy and differ in the parent they give it. SortBlackboardList is the largest: it reads
 * all sort values first, checks that they can be compared, and only then sorts into a new list.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/tasks/ValueOrder.h"
#include "engine/base/Log.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// A copy of a blackboard with all below it, on a scene object of its own.
Blackboard* Copy(const Blackboard& source, const std::string& name, SceneObject* parent) {
    // The blackboard is added to the scene under its parent before it is filled, so the copy has
    // its place when the variables arrive.
    Blackboard& copy = BlackboardUtils::Detail::AddBlackboard(name, parent);
    BlackboardUtils::CopyBlackboard(&source, &copy);
    return &copy;
}

// The copy stands beside the source.
class CopyBlackboard : public InstantOn<Blackboard> {
    OBJECT(CopyBlackboard)

    Parameter<Ref<Blackboard>> source;
    Parameter<std::string> targetName;
    Parameter<Ref<Blackboard>> saveAs;

    std::string info() const override {
        return fmt::format("copy {0} Blackboard to {1}", source.Text(), targetName.Text());
    }

protected:
    void Perform() override {
        const Blackboard* const original = source.Get();
        // The scene object is needed as well, since its parent becomes the parent of the copy.
        if (!original || !original->sceneObject) return Fail();
        saveAs = Copy(*original, targetName, original->sceneObject->GetParent());
    }
};
DESCRIBE(CopyBlackboard, InstantTask, FIELDS(source, targetName, saveAs))

class CopyBlackboardToTargetSceneObject : public InstantOn<Blackboard> {
    OBJECT(CopyBlackboardToTargetSceneObject)

    Parameter<Ref<Blackboard>> source;
    Parameter<Ref<SceneObject>> targetTransform;
    Parameter<std::string> targetName;
    Parameter<Ref<Blackboard>> saveAs;
    Parameter<Ref<SceneObject>> createdGO;

    std::string info() const override {
        // The name of the target is known only once the parameter holds an object; until then a
        // placeholder stands in the text.
        const SceneObject* const target = targetTransform.Get();
        return fmt::format("copy {0} Blackboard to {1}\\{2}", source.GetVariableName(),
                           target ? target->name : "target", targetName.Text());
    }

protected:
    void Perform() override {
        const Blackboard* const original = source.Get();
        if (!original) return Fail();
        // Unlike CopyBlackboard, this takes the parent from the parameter, so the source needs no
        // scene object of its own.
        Blackboard* const copy = Copy(*original, targetName, targetTransform.Get());
        saveAs = copy;
        // Handed out beside the blackboard, so later tasks can use the new object directly.
        createdGO = copy->sceneObject;
    }
};
DESCRIBE(CopyBlackboardToTargetSceneObject, InstantTask, FIELDS(source, targetTransform, targetName, saveAs, createdGO))

// Copies the variable at one path to another, with all that it holds.
class CopyVariable : public InstantOn<Blackboard> {
    OBJECT(CopyVariable)

    Parameter<std::string> valueA;
    Parameter<std::string> valueB;

    std::string info() const override { return fmt::format("{0} = {1}", valueB.Text(), valueA.Text()); }

protected:
    void Perform() override {
        // Kept in a local for the whole method: name below is only a view of characters and does
        // not keep them alive.
        const std::string path = valueB;
        const Variable* const source = BlackboardUtils::FindVariable(agent, valueA.Get());
        std::string_view name;
        // The path is split here: the result is the blackboard that is to hold the variable, and
        // name receives the variable's own name. The target variable itself need not exist yet.
        Blackboard* const holder = BlackboardUtils::FindBlackboard(agent, path, name);
        // Both ends must be known before anything is copied, so a failure leaves the target as it
        // was.
        if (source && holder) BlackboardUtils::CopyVariable(*source, holder, name);
        FailUnless(source && holder);
    }
};
DESCRIBE(CopyVariable, InstantTask, FIELDS(valueA, valueB))

class DestroyBlackboard : public InstantOn<Blackboard> {
    OBJECT(DestroyBlackboard)

    Parameter<std::string> parent;  // "./spin/" names the blackboard that "./spin" holds; the agent itself without one
    Parameter<std::string> bb;

    std::string info() const override { return fmt::format("Destroy {0}/{1}", parent.Text(), bb.Text()); }

protected:
    void Perform() override {
        // The lookup demands it, but only the blackboard is of interest here; the one to destroy
        // is named by bb.
        std::string_view name;
        const std::string path = parent;
        // An empty path skips the lookup and means the agent. Otherwise the path needs its closing
        // slash: "./spin" alone would name the variable spin and yield the blackboard around it.
        Blackboard* const holder = path.empty() ? agent.Get() : BlackboardUtils::FindBlackboard(agent, path, name);
        if (holder) BlackboardUtils::DestroyBlackboard(holder, bb.Get());
        else Log::Error("[Blackboard] Null blackboard founded in {}", agent->Path());
        FailUnless(holder);
    }
};
DESCRIBE(DestroyBlackboard, InstantTask, FIELDS(parent, bb))

class RemoveAtBlackboardList : public InstantTask {
    OBJECT(RemoveAtBlackboardList)

    Parameter<Ref<Blackboard>> parentBB;  // else the main blackboard
    Parameter<std::string> targetKey;
    Parameter<int> targetIndex;

    std::string info() const override {
        // Asks the same method as Perform, so the text names the blackboard that the task will
        // work on.
        const Blackboard* const target = GetTarget();
        return fmt::format("Remove At {0} From {1} in {2}", targetIndex.Text(), targetKey.Text(),
                           target ? target->GetName() : "none");
    }

protected:
    void Perform() override { BlackboardUtils::RemoveAtBlackboardList(GetTarget(), targetKey.Get(), targetIndex); }

private:
    // Both the description and the work depend on this choice. It is made anew on each call, so a
    // change of the parameter or of the main blackboard is followed.
    Blackboard* GetTarget() const {
        Blackboard* const given = parentBB.Get();
        return given ? given : MainBlackboard::Get();
    }
};
DESCRIBE(RemoveAtBlackboardList, InstantTask, FIELDS(parentBB, targetKey, targetIndex))

class GetBlackboardKeys : public InstantOn<Blackboard> {
    OBJECT(GetBlackboardKeys)

    Parameter<std::string> valueA;
    Parameter<List<std::string>> saveAs;

    std::string info() const override { return fmt::format("{0} = {1}.Keys", saveAs.Text(), valueA.Text()); }

protected:
    void Perform() override {
        const Blackboard* const found = BlackboardUtils::FindValue<Ref<Blackboard>>(agent, valueA.Get());
        if (!found) {
            Log::Error("[Blackboard] Null blackboard founded in {}", valueA.Get());
            return Fail();
        }
        // A new list of names, taken at this moment. Variables added or removed later do not show
        // in it.
        auto keys = List<std::string>::Empty();
        for (const auto& [name, variable] : found->GetVariables()) keys.push_back(name.Text());
        saveAs = keys;
    }
};
DESCRIBE(GetBlackboardKeys, InstantTask, FIELDS(valueA, saveAs))

// How the reader of a graph knows a kind of value.
std::string DisplayName(const Type& type) {
    // The special names come first, because the general rule at the end would give these types
    // another one.
    if (type == TypeOf<float>()) return "Float";
    if (type == TypeOf<int>()) return "Integer";
    if (type == TypeOf<Ref<Object>>()) return "EngineObject";
    // The item type goes through the same function, so nested kinds are spelled out as well: a
    // list of lists of int reads "List<List<Integer>>".
    if (const ListAccess* const list = type.AsList()) return "List<" + DisplayName(list->item) + ">";
    if (const DictionaryAccess* const entries = type.AsDictionary())
        return "Dictionary<" + DisplayName(entries->key) + ", " + DisplayName(entries->value) + ">";
    std::string name = type.Name();
    // Drops everything up to the last dot, so "A.B.thing" becomes "thing". Without a dot rfind
    // returns npos, and adding 1 wraps round to 0, so nothing is erased.
    name.erase(0, name.rfind('.') + 1);
    // The detour over unsigned char is needed because toupper is undefined for negative values,
    // which a plain char may have.
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

// Reads a variable that must be of the output's kind.
class GetBlackboardValueUsingPath : public InstantOn<Blackboard> {
    OBJECT_GENERIC(GetBlackboardValueUsingPath)

    Parameter<std::string> valueA;
    // Its type is settled by the graph and not by this class, so it is asked for at run time.
    AnyParameter saveAs;

    std::string info() const override {
        return fmt::format("[{0}] {1} = {2}", DisplayName(saveAs.GetType()), saveAs.Text(), valueA.Text());
    }

protected:
    void Perform() override {
        // The type of the output is passed along, so that it takes part in the search.
        const Variable* const found = BlackboardUtils::FindVariable(agent, valueA.Get(), &saveAs.GetType());
        if (!found) Log::Info("[Blackboard]({}) Null variable founded in {}", agent->GetName(), valueA.Get());
        // The null check comes first and guards the read. The task also fails when the output does
        // not accept the value.
        FailUnless(found && saveAs.Set(found->GetValue()));
    }
};
DESCRIBE(GetBlackboardValueUsingPath, InstantTask, FIELDS(valueA, saveAs))

enum class SortType { Ascending, Descending };
ENUM_NAMES(SortType, Ascending, Descending)

// Sorts the blackboards of a list by some of their values, the first one counting most.
class SortBlackboardList : public InstantOn<Blackboard> {
    OBJECT(SortBlackboardList)

    Parameter<std::string> targetList;
    Parameter<List<std::string>> keys;
    // Needs at least as many entries as keys; the sort fails otherwise. Surplus entries are
    // ignored.
    Parameter<List<SortType>> sortType;  // for each key
    List<std::string> types;             // of their values, which know them
    bool deepSearch = false;             // keys are paths
    Parameter<List<Ref<Blackboard>>> saveAs;

    std::string info() const override {
        return "Sort " + targetList.Text() + " by the multiplie criteria as " + saveAs.Text();
    }

protected:
    void Perform() override {
        const auto list = BlackboardUtils::FindVariable<BlackboardList>(agent, targetList.Get());
        if (!list) {
            Log::Error("[Blackboard] Null blackboard list founded in {}", targetList.Get());
            return Fail();
        }
        const auto names = keys.Get();
        const auto directions = sortType.Get();
        std::vector<Item> items;
        // The values of each blackboard are read once, up front. The comparisons then work on
        // fixed values and need no lookups, however often the sort compares an item.
        for (Blackboard* const each : *list) items.push_back({each, ReadKeys(each, names)});
        // Both checks must come before the sort. The comparison below indexes directions by key
        // and dereferences the result of Compare without asking, which only this makes possible.
        if (directions.size() < names.size() || !AreComparable(items)) return Fail();
        // The first key that differs decides. With one key ascending and a second descending, the
        // items (1, 5), (1, 9) and (0, 3) come out as (0, 3), (1, 9), (1, 5): the first key puts 0
        // in front, and the tie between the other two is settled by 9 before 5.
        std::sort(items.begin(), items.end(), [&](const Item& a, const Item& b) {
            for (size_t i = 0; i < names.size(); ++i)
                if (const int order = *Compare(a.keys[i], b.keys[i]))
                    return directions[i] == SortType::Descending ? order > 0 : order < 0;
            // Equal in all keys, so neither goes first, as std::sort demands of its comparison.
            // The order among such items is not defined.
            return false;
        });
        // The result is a new list of the same blackboards; the one at targetList keeps its order.
        auto sorted = BlackboardList::Empty();
        for (const Item& item : items) sorted.push_back(item.blackboard);
        saveAs = sorted;
    }

private:
    // A blackboard with its sort values, where keys[i] belongs to the i-th name. They move
    // together while sorting.
    struct Item {
        Blackboard* blackboard;
        std::vector<Value> keys;
    };

    std::vector<Value> ReadKeys(Blackboard* from, const List<std::string>& names) const {
        std::vector<Value> values;
        for (const std::string& name : names) {
            // With deepSearch a name may lead into other blackboards; otherwise it is looked up in
            // this one only. In that case a null entry of the list simply has no variables.
            const Variable* const found = deepSearch ? BlackboardUtils::FindVariable(from, name)
                                          : from     ? from->GetVariable(name)
                                                     : nullptr;
            // A missing variable still adds an empty value. Skipping it would shift the later
            // values to the wrong keys.
            values.push_back(found ? found->GetValue() : Value());
        }
        return values;
    }
    // Comparing each item with the first is enough, provided that values comparable with the same
    // value are comparable with each other. An empty list passes, as the loop never reaches front.
    static bool AreComparable(const std::vector<Item>& items) {
        for (const Item& item : items)
            for (size_t i = 0; i < item.keys.size(); ++i)
                if (!Compare(items.front().keys[i], item.keys[i])) return false;
        return true;
    }
};
DESCRIBE(SortBlackboardList, InstantTask, FIELDS(targetList, keys, sortType, types, deepSearch, saveAs))

}

}
