#include "blackboard/typed/BlackboardTask.h"
#include "core/graph/OperationUtils.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// A list whose kind is known only at run time, as a parameter holds it. Changes show for all who share the list.
class AnyList {
public:
    explicit AnyList(Value list) : list(std::move(list)), items(this->list.GetType()->AsList()) {}

    bool IsNone() const { return list.GetType()->IsNone(list.Data()); }
    size_t GetCount() const { return items->count(list.Data()); }
    Value At(size_t index) const { return {items->item, items->at(list.Data(), index)}; }
    void Append(const Value& item) {
        items->insert(list.Data(), GetCount(), items->item == TypeOf<Value>() ? &item : item.Data());
    }
    void Remove(size_t index) { items->erase(list.Data(), index); }
    void Clear() { items->clear(list.Data()); }
    // A new empty one of that kind.
    static AnyList Empty(const Type& type) {
        AnyList made{Value(type)};
        made.items->make(made.list.Data());
        return made;
    }
    const Value& GetValue() const { return list; }

private:
    Value list;
    const ListAccess* items;
};

class GetListElementsCount : public InstantTask {
    OBJECT_GENERIC(GetListElementsCount)

    AnyListParameter list;
    Parameter<int> saveValue;

    std::string info() const override { return fmt::format("{0} = Count of {1}", saveValue.Text(), list.Text()); }

protected:
    void Perform() override { saveValue = static_cast<int>(AnyList(list.Get()).GetCount()); }
};
DESCRIBE(GetListElementsCount, InstantTask, FIELDS(list, saveValue))

// Takes the first item off a list, so that a graph can consume the list from its front.
class PopFirst : public InstantTask {
    OBJECT_GENERIC(PopFirst)

    AnyListParameter list;
    AnyParameter saveAsValue;

    std::string info() const override { return fmt::format("Pop First {0} => {1}", list.Text(), saveAsValue.Text()); }

protected:
    void Perform() override {
        AnyList queue(list.Get());
        if (queue.GetCount() > 0) {
            const Value first = queue.At(0);
            queue.Remove(0);
            saveAsValue.Set(first);
        }
    }
};
DESCRIBE(PopFirst, InstantTask, FIELDS(list, saveAsValue))

// Moves a cursor and keeps it within the bounds of a list. With `repeat` it wraps around, by one length of the list.
class SetListIndex : public InstantTask {
    OBJECT_GENERIC(SetListIndex)

    Parameter<int> valueA;
    OperationMethod Operation = OperationMethod::Set;
    Parameter<int> valueB;
    AnyListParameter list;
    bool repeat = false;

protected:
    void Perform() override {
        const int count = static_cast<int>(AnyList(list.Get()).GetCount());
        const int index = OperationUtils::Operate(valueA.Get(), valueB.Get(), Operation);
        if (index < 0) valueA = repeat ? index + count : 0;
        else if (index > count - 1) valueA = repeat ? index - count : count - 1;
        else valueA = index;
    }
};
DESCRIBE(SetListIndex, InstantTask, FIELDS(valueA, Operation, valueB, list, repeat))

// Replaces the list at a path by a copy of another. The items themselves are shared.
class CopyList : public BlackboardTask {
    OBJECT_GENERIC(CopyList)

    Parameter<std::string> valueA;
    AnyListParameter valueB;

    std::string info() const override { return fmt::format("{0}[] = {1}[]", valueA.Text(), valueB.Text()); }

protected:
    bool Run() override {
        Variable* const target = BlackboardUtils::FindOrCreateVariable(agent, valueA.Get(), valueB.GetType());
        if (!target || target->GetType() != valueB.GetType()) return ReportMissing(valueA);
        AnyList copy = AnyList::Empty(valueB.GetType());
        target->Set(copy.GetValue());
        // Read only now: a list copied onto itself ends empty.
        const AnyList source(valueB.Get());
        for (size_t i = 0; i < source.GetCount(); ++i) copy.Append(source.At(i));
        return true;
    }
};
DESCRIBE(CopyList, BlackboardTask, FIELDS(valueA, valueB))

class AddListToList : public InstantTask {
    OBJECT_GENERIC(AddListToList)

    AnyListParameter listA;
    AnyListParameter listB;

    std::string info() const override { return fmt::format("{0}.AddRange({1})", listA.Text(), listB.Text()); }

protected:
    void Perform() override {
        AnyList target(listA.Get());
        const bool isNew = target.IsNone();
        if (isNew) target = AnyList::Empty(listA.GetType());
        const AnyList source(listB.Get());
        const size_t count = source.GetCount();
        for (size_t i = 0; i < count; ++i) target.Append(source.At(i));
        if (isNew) listA.Set(target.GetValue());
    }
};
DESCRIBE(AddListToList, InstantTask, FIELDS(listA, listB))

// Empties a list, or makes one where there is none.
class CreateOrClearList : public InstantTask {
    OBJECT_GENERIC(CreateOrClearList)

    AnyListParameter targetList;

    std::string info() const override { return fmt::format("Clear List {0}", targetList.Text()); }

protected:
    void Perform() override {
        AnyList list(targetList.Get());
        if (list.IsNone()) targetList.Set(AnyList::Empty(targetList.GetType()).GetValue());
        else list.Clear();
    }
};
DESCRIBE(CreateOrClearList, InstantTask, FIELDS(targetList))

class RemoveElementAtFromList : public InstantTask {
    OBJECT_GENERIC(RemoveElementAtFromList)

    AnyListParameter targetList;
    Parameter<int> targetIndex;

    std::string info() const override {
        return fmt::format("Remove At {0} From {1}", targetIndex.Text(), targetList.Text());
    }

protected:
    void Perform() override {
        AnyList list(targetList.Get());
        const int index = targetIndex;
        const bool inside = index >= 0 && index < static_cast<int>(list.GetCount());
        if (inside) list.Remove(index);
        FailUnless(inside);
    }
};
DESCRIBE(RemoveElementAtFromList, InstantTask, FIELDS(targetList, targetIndex))

}

}
