/*
 * Copies data out of the agent blackboard into variables of the graph: a value, an item of a list,
 * a whole list, a field gathered from many blackboards, or the first blackboard that passes a
 * comparison. Each task looks up its path within Run, checks that the type fits exactly, and
 * stores through saveAs; a false from Run fails the task. Where the item type is known only at run
 * time, lists are reached through ListAccess and untyped pointers, while lists of blackboards are
 * read as the concrete type Blackboards. Finding nothing is not always a failure: an empty list or
 * a search without a match can still succeed.
 */
#include "blackboard/BlackboardTree.h"
#include "blackboard/tasks/ValueOrder.h"
#include "blackboard/typed/BlackboardTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

using Blackboards = List<Ref<Blackboard>>;

// Copies the value at a path into a variable of the graph.
class GetBlackboardValue : public BlackboardTask {
    OBJECT_GENERIC(GetBlackboardValue)

    Parameter<std::string> valueA;
    AnyParameter saveAs;

    std::string info() const override { return fmt::format("{0} = {1}", saveAs.Text(), valueA.Text()); }

protected:
    bool Run() override {
        // A missing variable is logged as information here, not as an error as in the other tasks,
        // but it fails the task all the same.
        const Variable* const found = Find(valueA, saveAs.GetType(), LogLevel::Info);
        return found && saveAs.Set(found->GetValue());
    }
};
DESCRIBE(GetBlackboardValue, BlackboardTask, FIELDS(valueA, saveAs))

// Copies one item of the list at a path, counted from the front or from the back.
class GetBlackboardValueAtList : public BlackboardTask {
    OBJECT_GENERIC(GetBlackboardValueAtList)

    Parameter<std::string> valueA;
    Parameter<int> index;
    Parameter<bool> fromLast;
    AnyParameter saveAs;

    std::string info() const override {
        return fmt::format("{0} = {1}[{2}]", saveAs.Text(), valueA.Text(), index.Text());
    }

protected:
    bool Run() override {
        // The type to look for follows from the target: to fill an int, the path must hold a list
        // of int. A type without a list type fails here before any lookup, and so without a log
        // entry.
        const Type* const listType = saveAs.GetType().ListOf();
        const Variable* const found = listType ? Find(valueA, *listType) : nullptr;
        if (!found) return false;
        const void* const list = found->GetValue().Data();
        // A list that is none counts as missing and fails, whereas one that exists but has no
        // items succeeds below and leaves saveAs untouched.
        if (listType->IsNone(list)) return ReportMissing(valueA);
        const ListAccess& items = *listType->AsList();
        const int count = static_cast<int>(items.count(list));
        if (count == 0) return true;
        // From the back, index 0 is the last item: with 5 items, index 1 gives 5 - 1 - 1 = 3, and
        // index 5 gives -1, which the next check turns into a failure.
        const int position = fromLast ? count - 1 - index.Get() : index.Get();
        if (position < 0 || position >= count) return false;
        return saveAs.Set(Value(items.item, items.at(list, position)));
    }
};
DESCRIBE(GetBlackboardValueAtList, BlackboardTask, FIELDS(valueA, index, fromLast, saveAs))

// Hands over the list at a path: the list itself, not a copy.
class GetBlackboardValueList : public BlackboardTask {
    OBJECT_GENERIC(GetBlackboardValueList)

    Parameter<std::string> valueA;
    AnyListParameter saveAs;

    std::string info() const override { return fmt::format("{0} = {1}", saveAs.Text(), valueA.Text()); }

protected:
    bool Run() override {
        const Variable* const found = Find(valueA, saveAs.GetType());
        // The graph and the blackboard share the list from now on, so items added or removed
        // through one show in the other.
        return found && saveAs.Set(found->GetValue());
    }
};
DESCRIBE(GetBlackboardValueList, BlackboardTask, FIELDS(valueA, saveAs))

// Hands over the list that one blackboard of a list holds as its "value".
class GetBlackboardValueList1 : public BlackboardTask {
    OBJECT_GENERIC(GetBlackboardValueList1)

    Parameter<std::string> valueA;
    Parameter<int> index;
    AnyListParameter saveAs;

    std::string info() const override {
        return fmt::format("{0} = {1}[{2}]", saveAs.Text(), valueA.Text(), index.Text());
    }

protected:
    bool Run() override {
        const Blackboards* const list = Find<Blackboards>(valueA);
        if (!list) return false;
        if (list->IsNone()) return ReportMissing(valueA);
        const int position = index;
        if (position < 0 || position >= static_cast<int>(list->size())) return false;
        const Blackboard* const element = (*list)[position];
        const Variable* const value = element ? element->GetVariable(BlackboardUtils::LIST_WRAPPER_KEY) : nullptr;
        // An element that is null, or that has no "value" of the wanted list type, doesn't fail
        // the task: saveAs gets the default of its type instead of keeping an old list. Only a bad
        // index or a missing outer list fails.
        return saveAs.Set(value && value->GetType() == saveAs.GetType() ? value->GetValue() : Value(saveAs.GetType()));
    }
};
DESCRIBE(GetBlackboardValueList1, BlackboardTask, FIELDS(valueA, index, saveAs))

// Gathers one field of every blackboard of a list into a new plain list. One without the field gives the default.
class ExtractBlackboardList : public BlackboardTask {
    OBJECT_GENERIC(ExtractBlackboardList)

    Parameter<std::string> targetList;
    Parameter<std::string> key;
    AnyListParameter saveAs;

    std::string info() const override {
        return fmt::format("{0}[i] = {1}[i].{2}", saveAs.Text(), targetList.Text(), key.Text());
    }

protected:
    bool Run() override {
        const Blackboards* const list = Find<Blackboards>(targetList);
        if (!list) return false;
        if (list->IsNone()) return ReportMissing(targetList);
        Value gathered(saveAs.GetType());
        const ListAccess& items = *saveAs.GetType().AsList();
        // The value starts as the default of its list type. It has to be made into a real, empty
        // list before anything can be inserted.
        items.make(gathered.Data());
        const std::string path = key;
        for (size_t i = 0; i < list->size(); ++i) {
            const Variable* const field = BlackboardUtils::FindVariable((*list)[i], path);
            const bool fits = field && field->GetType() == items.item;
            // One item goes in for each blackboard, fitting or not, so position i of the result
            // belongs to position i of the source. The default made here is a temporary that lives
            // until the insert has returned, which keeps its pointer valid for the call.
            items.insert(gathered.Data(), i, fits ? field->GetValue().Data() : Value(items.item).Data());
        }
        return saveAs.Set(gathered);
    }
};
DESCRIBE(ExtractBlackboardList, BlackboardTask, FIELDS(targetList, key, saveAs))

// Which outcome of the comparison of a field with the value selects a blackboard.
enum class CompareType { LessThan = -1, EqualTo = 0, GreaterThan = 1 };
// The numbers are those that Compare returns, so an enumerator can be checked against its result
// directly.
ENUM_NAMES(CompareType, LessThan, EqualTo, GreaterThan)

// Finds the first blackboard of a list whose field compares with a value as wanted.
class FindBlackboardList : public BlackboardTask {
    OBJECT_GENERIC(FindBlackboardList)

    Parameter<std::string> targetList;
    Parameter<std::string> key;
    Parameter<CompareType> compareType;
    AnyParameter compare;
    Parameter<Ref<Blackboard>> saveAs;

    std::string info() const override {
        return "Find " + targetList.Text() + "[i]." + key.Text() + " " + compareType.Text() + " " + compare.Text() +
               " as " + saveAs.Text();
    }

protected:
    bool Run() override {
        const Variable* const found = BlackboardUtils::FindVariable(agent, targetList.Get());
        // An empty list passes this check and ends as a search without a match; only a missing
        // variable, another type or a none list fails.
        if (!found || !found->Is<Blackboards>() || found->Get<Blackboards>().IsNone()) {
            Log::Error("[Blackboard] Null blackboard list founded in {}", targetList.Get());
            return false;
        }
        const std::string path = key;
        const Value wanted = compare.Get();
        const int outcome = static_cast<int>(compareType.Get());
        Ref<Blackboard> match;
        for (Blackboard* element : found->Get<Blackboards>()) {
            const Variable* const field = BlackboardUtils::FindVariable(element, path);
            // The field is the left side: with LessThan, a field of 3 against a wanted 5 gives -1
            // and matches. Compare gives nullopt for values of different types, which equals no
            // outcome, so such blackboards are skipped. For texts, EqualTo needs them to be
            // identical, upper and lower case included.
            if (!field || Compare(field->GetValue(), wanted) != outcome) continue;
            match = element;
            break;
        }
        // Without a match this stores null and still succeeds, so a graph has to look at saveAs to
        // learn whether something was found. It also clears the result of an earlier run.
        saveAs.Set(match);
        return true;
    }
};
DESCRIBE(FindBlackboardList, BlackboardTask, FIELDS(targetList, key, compareType, compare, saveAs))

}

}
