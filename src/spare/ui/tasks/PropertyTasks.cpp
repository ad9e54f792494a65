/*
 * Reads and writes the bool, int and float properties of UI elements as one-step graph tasks.
 * Templates hold the logic: a getter stores the property in a parameter, while a changer reads it,
 * passes it through Change and writes the result back. The Form parameter is the base task that
 * finds the element, so the same change works for both ways of finding one. The concrete classes
 * at the end choose form and property, and add the text shown for the task where the template has
 * none.
 */
#include <fmt/format.h>

#include "core/graph/OperationUtils.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// These overloads give the three property interfaces one pair of names, so that the templates
// below need no case for each type. Another kind of property would need its own Read and Write
// here.
bool Read(const IContextBooleanProperty& element) { return element.GetBooleanProperty(); }
int Read(const IContextIntProperty& element) { return element.GetIntProperty(); }
float Read(const IContextFloatProperty& element) { return element.GetFloatProperty(); }
void Write(IContextBooleanProperty& element, bool value) { element.SetBooleanProperty(value); }
void Write(IContextIntProperty& element, int value) { element.SetIntProperty(value); }
void Write(IContextFloatProperty& element, float value) { element.SetFloatProperty(value); }

// Takes the value type from what Read returns, so IContextIntProperty gives int. The expression is
// only looked at for its type and never run.
template <class Property>
using ValueOf = decltype(Read(std::declval<Property&>()));

// Stores the current value of the property in saveAs.
template <class Property>
class GetProperty : public AgentElementTask {
public:
    Parameter<ValueOf<Property>> saveAs;

protected:
    std::string Describe(std::string_view getter) const {
        return fmt::format("{0} = {1}.{2}()", saveAs.Text(), ElementText(), getter);
    }
    // Fails when there is no such element, and saveAs then keeps what it held before.
    bool Run() override {
        const auto* const element = Expect<Property>();
        if (element) saveAs = Read(*element);
        return element;
    }
};

// Gives the property another value, which may depend on the one that it has.
template <class Form, class Property>
class ChangeProperty : public Form {
protected:
    // Works out the new value from the current one. It is const and gets no element, so the
    // reading and writing stay in Run.
    virtual ValueOf<Property> Change(ValueOf<Property> value) const = 0;
    // Reads, changes and writes in one go, so nothing else in the graph comes between. Without the
    // element nothing is written and the task fails.
    bool Run() override {
        auto* const element = this->template Expect<Property>();
        if (element) Write(*element, Change(Read(*element)));
        return element;
    }
};

// What the flag setters share, whichever way they find their element: the name to look for and the
// text for what is changed.
template <class Form>
class ChangeFlag : public ChangeProperty<Form, IContextBooleanProperty> {
protected:
    // The agent's, also where another element is meant.
    std::string ElementName() const override { return this->agentObject->name; }
    // With the agent form the text is that of the element itself if it can be found now; otherwise
    // it falls back to the general element text.
    std::string Changed() const {
        if constexpr (std::is_same_v<Form, AgentElementTask>)
            if (const ContextElement* const element = this->FindElement()) return element->ToString();
        return this->ElementText();
    }
};

// Sets the flag by a fixed mode, which may depend on the current value, as Toggle does.
template <class Form>
class SetFlagByMode : public ChangeFlag<Form> {
public:
    BoolSetModes setTo = BoolSetModes::True;

    std::string info() const override {
        // Toggle has no value to name, so it gets a wording of its own.
        if (setTo == BoolSetModes::Toggle) return "Toggle " + this->Changed();
        return fmt::format("Set {0} to {1}", this->Changed(), TypeOf<BoolSetModes>().Text(&setTo));
    }

protected:
    bool Change(bool value) const override { return OperationUtils::Operate(value, setTo); }
};

// Sets the flag to a parameter that is read when the task runs; the current value plays no part.
template <class Form>
class SetFlag : public ChangeFlag<Form> {
public:
    Parameter<bool> arg;

    std::string info() const override { return fmt::format("Set {0} to {1}", this->Changed(), arg.Text()); }

protected:
    bool Change(bool) const override { return arg; }
};

// Combines the number with an operand. The operand has the type of the property, so an int
// property is never changed by a float.
template <class Form, class Property>
class SetNumber : public ChangeProperty<Form, Property> {
public:
    OperationMethod Operation = OperationMethod::Set;
    Parameter<ValueOf<Property>> valueB;

protected:
    // As "{0}", "{1}" and "{2}" of the pattern: the element, the operation and the operand.
    std::string Describe(std::string_view pattern) const {
        // The pattern comes in as an argument, so fmt can't check it while compiling; fmt::runtime
        // puts the check off until the call. A pattern that asks for more than these three
        // arguments would throw there.
        return fmt::format(fmt::runtime(pattern), this->ElementText(), OperationUtils::GetOperationString(Operation),
                           valueB.Text());
    }
    ValueOf<Property> Change(ValueOf<Property> value) const override {
        // The current value goes first and the operand second; swapping them would turn round any
        // operation in which the order counts.
        return OperationUtils::Operate(value, valueB.Get(), Operation);
    }
};

class GetContextBooleanProperty : public GetProperty<IContextBooleanProperty> {
    OBJECT(GetContextBooleanProperty)
    std::string info() const override { return Describe("GetBool"); }
};
// Names the form as the base, not the template between, and lists the field that the template
// declares. A field added to one of the templates therefore has to be listed for each concrete
// class that should describe it.
DESCRIBE(GetContextBooleanProperty, AgentElementTask, FIELDS(saveAs))
class GetContextIntProperty : public GetProperty<IContextIntProperty> {
    OBJECT(GetContextIntProperty)
    std::string info() const override { return Describe("GetInt"); }
};
DESCRIBE(GetContextIntProperty, AgentElementTask, FIELDS(saveAs))
class GetContextFloatProperty : public GetProperty<IContextFloatProperty> {
    OBJECT(GetContextFloatProperty)
    std::string info() const override { return Describe("GetFloat"); }
};
DESCRIBE(GetContextFloatProperty, AgentElementTask, FIELDS(saveAs))

class SetContextBooleanProperty : public SetFlagByMode<AgentElementTask> {
    OBJECT(SetContextBooleanProperty)
};
DESCRIBE(SetContextBooleanProperty, AgentElementTask, FIELDS(setTo))
class SetContextBooleanProperty1 : public SetFlag<AgentElementTask> {
    OBJECT(SetContextBooleanProperty1)
};
DESCRIBE(SetContextBooleanProperty1, AgentElementTask, FIELDS(arg))
class SimpleSetContextBoolProperty : public SetFlagByMode<NamedElementTask> {
    OBJECT(SimpleSetContextBoolProperty)
};
DESCRIBE(SimpleSetContextBoolProperty, NamedElementTask, FIELDS(setTo))
class SimpleSetContextBoolProperty1 : public SetFlag<NamedElementTask> {
    OBJECT(SimpleSetContextBoolProperty1)
};
DESCRIBE(SimpleSetContextBoolProperty1, NamedElementTask, FIELDS(arg))

class SetContextIntProperty : public SetNumber<AgentElementTask, IContextIntProperty> {
    OBJECT(SetContextIntProperty)
    std::string info() const override { return Describe("{0}.value{1}{2}"); }
};
DESCRIBE(SetContextIntProperty, AgentElementTask, FIELDS(Operation, valueB))
class SetContextFloatProperty : public SetNumber<AgentElementTask, IContextFloatProperty> {
    OBJECT(SetContextFloatProperty)
    std::string info() const override { return Describe("{0}{1}{2}"); }
};
DESCRIBE(SetContextFloatProperty, AgentElementTask, FIELDS(Operation, valueB))
class SimpleSetContextIntProperty : public SetNumber<NamedElementTask, IContextIntProperty> {
    OBJECT(SimpleSetContextIntProperty)
    std::string info() const override { return Describe("{0}.intProperty {1} {2}"); }
};
DESCRIBE(SimpleSetContextIntProperty, NamedElementTask, FIELDS(Operation, valueB))
class SimpleSetContextFloatProperty : public SetNumber<NamedElementTask, IContextFloatProperty> {
    OBJECT(SimpleSetContextFloatProperty)
    std::string info() const override { return Describe("{0}.floatProperty {1} {2})"); }
};
DESCRIBE(SimpleSetContextFloatProperty, NamedElementTask, FIELDS(Operation, valueB))

// The same with a value at a path.
class SimpleSetContextIntProperty0 : public NamedElementTask {
    OBJECT(SimpleSetContextIntProperty0)

    OperationMethod Operation = OperationMethod::Set;
    // The path at which the operand is found, not the operand itself.
    Parameter<std::string> arg;

    std::string info() const override {
        return fmt::format("{0}.intProperty {1} {2}", ElementText(), OperationUtils::GetOperationString(Operation),
                           arg.Text());
    }

protected:
    std::string ElementName() const override { return agentObject->name; }
    bool Run() override {
        // Looked up before the element, so a path that leads to nothing fails the task with the
        // property untouched.
        const Value operand = FindArgument(arg);
        if (operand.IsNone()) return false;
        auto* const element = Expect<IContextIntProperty>();
        if (element) Write(*element, OperationUtils::Operate(Read(*element), operand.To<int>(), Operation));
        return element;
    }
};
DESCRIBE(SimpleSetContextIntProperty0, NamedElementTask, FIELDS(Operation, arg))

}

}
