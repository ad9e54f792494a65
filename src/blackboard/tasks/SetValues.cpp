/*
 * Tasks that store a given value in a blackboard variable, with a few that convert, look up or
 * split it first. Set is the plain case: ChangeVariable deals with the variable at the path
 * valueA, and Change just returns valueB. SetEnum and SetList take a parameter of free type and
 * work on the variable directly, because its type is known only when they run. SplitString goes
 * the other way and reads a variable into an output parameter.
 */
#include "blackboard/tasks/ChangeVariable.h"
#include "engine/text/Utf8.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

using namespace BlackboardUtils;

// Stores a value as it is: what it refers to is shared.
template <class T>
class Set : public ChangeVariable<T> {
public:
    Parameter<T> valueB;

    std::string info() const override { return fmt::format("{0} = {1}", this->valueA.Text(), valueB.Text()); }

protected:
    // The old value is ignored. The optional is filled even when valueB is empty or null, so an
    // empty value is stored like any other.
    std::optional<T> Change(const T&) const override { return valueB.Get(); }
};

class SetBoolean1 : public Set<bool> {
    OBJECT(SetBoolean1)

    std::string info() const override { return "Set " + valueA.Text() + " to " + valueB.Text(); }
};
DESCRIBE(SetBoolean1, ActionTask, FIELDS(valueA, valueB))

class SetString : public Set<std::string> {
    OBJECT(SetString)
};
DESCRIBE(SetString, ActionTask, FIELDS(valueA, valueB))

class SetByteArray : public Set<List<uint8_t>> {
    // The bytes are not copied one by one: the variable and the parameter refer to the same list.
    OBJECT(SetByteArray)
};
DESCRIBE(SetByteArray, ActionTask, FIELDS(valueA, valueB))

class SetBlackboard : public Set<Ref<Blackboard>> {
    OBJECT(SetBlackboard)

protected:
    const char* GetIn() const override { return " in "; }
};
DESCRIBE(SetBlackboard, ActionTask, FIELDS(valueA, valueB))

// These two have a key, which is a path too, and a value.
#define KEYED_FIELDS                                                                                                \
    Fields {                                                                                                        \
        Engine::Detail::FieldOf<Self, &Self::valueA>("key"), Engine::Detail::FieldOf<Self, &Self::valueB>("value"), \
    }

class SetSceneObject : public Set<Ref<SceneObject>> {
    OBJECT(SetSceneObject)
};
// The fields go by the names key and value here, while the code keeps using valueA and valueB from
// the base classes.
DESCRIBE(SetSceneObject, ActionTask, KEYED_FIELDS)

class SetTransform : public Set<Ref<SceneObject>> {
    // Holds a reference to a scene object, just as SetSceneObject does; the two differ only in
    // name.
    OBJECT(SetTransform)
};
DESCRIBE(SetTransform, ActionTask, KEYED_FIELDS)

// From the variable at another path.
class SimpleSetSceneObject : public ChangeVariable<Ref<SceneObject>> {
    OBJECT(SimpleSetSceneObject)

    Parameter<std::string> valueB;

    std::string info() const override { return fmt::format("{0} = {1}", valueA.Text(), valueB.Text()); }

protected:
    std::optional<Ref<SceneObject>> Change(const Ref<SceneObject>&) const override {
        // A missing source is made rather than refused, and the reference that it holds is then
        // stored, be it null or not.
        const auto b = GetOrCreateVariable<Ref<SceneObject>>(agent, valueB.Get());
        // Empty only when there is no variable at all. A variable with a null reference still
        // counts as a value.
        return b ? std::optional(*b) : std::nullopt;
    }
};
DESCRIBE(SimpleSetSceneObject, ActionTask, FIELDS(valueA, valueB))

class SetLongToString : public ChangeVariable<std::string> {
    OBJECT(SetLongToString)

    Parameter<int64_t> valueB;

    std::string info() const override { return fmt::format("Set {0} to {1}", valueB.Text(), valueA.Text()); }

protected:
    std::optional<std::string> Change(const std::string&) const override { return std::to_string(valueB.Get()); }
};
DESCRIBE(SetLongToString, ActionTask, FIELDS(valueA, valueB))

// Gives a variable of any enumeration the value with that number.
class SetEnum : public InstantOn<Blackboard> {
    OBJECT(SetEnum)

    Parameter<std::string> valueA;
    FreeParameter valueB;

    std::string info() const override { return valueA.Text() + " = " + valueB.Text(); }

protected:
    void Perform() override {
        // The number is converted to int first, whatever kind valueB holds, and the variable turns
        // it into its own enumeration. Without a variable nothing is set.
        if (Variable* const variable = BlackboardUtils::Detail::FindOrReport(agent, valueA.Get()))
            variable->Set(valueB.Get().To<int>());
    }
};
DESCRIBE(SetEnum, InstantTask, FIELDS(valueA, valueB))

// Stores a list of any kind. The list itself is shared, not copied.
class SetList : public InstantOn<Blackboard> {
    OBJECT(SetList)

    Parameter<std::string> valueA;
    FreeParameter valueB;

    std::string info() const override { return fmt::format("{0}[] = {1}[]", valueA.Text(), valueB.Text()); }

protected:
    void Perform() override {
        const Value list = valueB.Get();
        // The parameter accepts any type, so the check for a list has to be made here. It must
        // come before the next step, which uses the type of the value.
        if (list.IsNone() || !list.GetType()->AsList()) return Fail();
        // A missing variable is made with the list's own type, so a list of ints gets a variable
        // for lists of ints.
        Variable* const variable = FindOrCreateVariable(agent, valueA.Get(), *list.GetType());
        if (!variable) Log::Error("[Blackboard]({}) Null variable founded in {}", agent->GetName(), valueA.Get());
        // The list is stored within the condition, and only when there is a variable. A variable
        // that refuses the list makes the task fail as well.
        FailUnless(variable && variable->Set(list));
    }
};
DESCRIBE(SetList, InstantTask, FIELDS(valueA, valueB))

// Cuts a text at every one of the delimiter's letters; without any, at blanks.
class SplitString : public InstantOn<Blackboard> {
    OBJECT(SplitString)

    Parameter<std::string> valueA;
    Parameter<std::string> delimiter;
    Parameter<List<std::string>> valueB;

    std::string info() const override {
        return fmt::format("{0} = {1}.split({2})", valueB.Text(), valueA.Text(), delimiter.Text());
    }

protected:
    void Perform() override {
        // A missing variable is made, so a path not used before gives a new text to split and no
        // failure.
        const auto text = GetOrCreateVariable<std::string>(agent, valueA.Get());
        if (!text) {
            Log::Error("[Blackboard]({}) Null variable founded in {}", agent->GetName(), valueA.Get());
            return Fail();
        }
        const std::string letters = delimiter.Get().empty() ? " \t\n\v\f\r" : delimiter.Get();
        // A new list on each run, so pieces handed out earlier stay as they were.
        auto pieces = List<std::string>::Empty();
        size_t from = 0;
        // From is the start of the current piece and next runs ahead of it. With the delimiter
        // ",;" the text "a,b;;c" gives "a", "b", an empty piece and "c": two delimiters in a row
        // are not merged.
        for (size_t next = 0; next < text->size();) {
            const size_t at = next;
            // Moves next past one whole letter, which may take several bytes.
            ReadUtf8(*text, next);
            // The letter is compared with all its bytes, so a delimiter outside ASCII is matched
            // as a whole and not by a part of it.
            if (letters.find(text->data() + at, 0, next - at) == letters.npos) continue;
            pieces.push_back(text->substr(from, at - from));
            from = next;
        }
        // What follows the last delimiter is added without a condition. An empty text therefore
        // gives one empty piece, and a text that ends in a delimiter gets an empty piece at its
        // end.
        pieces.push_back(text->substr(from));
        valueB = pieces;
    }
};
DESCRIBE(SplitString, InstantTask, FIELDS(valueA, delimiter, valueB))

}

}
