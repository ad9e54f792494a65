/*
 * Puts texts on context elements, and reads one back, as steps of a graph. A task looks up its
 * element, builds a string from a string table, a blackboard value or a format, and hands it to
 * IContextText::SetText. Two templates hold the shared Run for families that differ in how the
 * element is found or how many values they take. The tasks differ in the order of lookups and in
 * whether a missing element counts as failure, so graphs that branch on the result depend on both.
 */
#include <fmt/format.h>

#include "core/settings/ApplicationSettings.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/text/Format.h"
#include "graph/AnyParameter.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

std::string Text(StringTableType table) { return TypeOf<StringTableType>().Text(&table); }

class GetContextText : public AgentElementTask {
    OBJECT(GetContextText)

    Parameter<std::string> saveAs;

    std::string info() const override { return fmt::format("{0} = {1}.text", saveAs.Text(), AgentText()); }

protected:
    bool Run() override {
        const auto* const text = Expect<IContextText>();
        // Without a text on the element saveAs is left as it was, and the null pointer returned
        // below makes the task fail.
        if (text) saveAs = text->GetText();
        return text;
    }
};
DESCRIBE(GetContextText, AgentElementTask, FIELDS(saveAs))

// Shows a text of a string table as it is stored.
class SetContextText : public AgentElementTask {
    OBJECT(SetContextText)

    Parameter<std::string> key;
    StringTableType tableType = StringTableType::Global;

    std::string info() const override {
        return fmt::format("{0}.text = {1}.{2}", AgentText(), Text(tableType), key.Text());
    }

protected:
    bool Run() override {
        auto* const text = Find<IContextText>();
        if (!text) return false;
        bool isMissing = false;
        // The element gets whatever the lookup gives, even for a missing key; isMissing then
        // decides the result.
        text->SetText(StringTableUtils::GetString(tableType, key.Get(), &isMissing));
        return !isMissing;
    }
};
DESCRIBE(SetContextText, AgentElementTask, FIELDS(key, tableType))

void WarnOfMissing(const std::string& elementName) {
    Fault("missing element", "[Context] {} is not exist", elementName);
}

// The same on a named element. Whether that is there is no matter of success.
class SimpleSetContextText : public NamedElementTask {
    OBJECT(SimpleSetContextText)

    Parameter<std::string> key;
    StringTableType tableType = StringTableType::Global;

    std::string info() const override {
        return fmt::format("{0}.text = ({1}){2}", elementName.Text(), Text(tableType), key.Text());
    }

protected:
    bool Run() override {
        auto* const text = Find<IContextText>();
        // The comma reports the element and then yields true. A graph goes on past an absent
        // element, while a missing key still makes the task fail.
        if (!text) return WarnOfMissing(elementName), true;
        bool isMissing = false;
        text->SetText(StringTableUtils::GetString(tableType, key.Get(), &isMissing));
        return !isMissing;
    }
};
DESCRIBE(SimpleSetContextText, NamedElementTask, FIELDS(key, tableType))

// Shows the value at a path.
template <class Form>
class SetValueText : public Form {
public:
    Parameter<std::string> arg0;

    std::string info() const override { return fmt::format("{0}.text = {1}", this->ElementText(), arg0.Text()); }

protected:
    // Called by Run when there is a value but no element. It does nothing unless a form overrides
    // it to report.
    virtual void OnMissing() {}
    bool Run() override {
        // The value is looked up before the element, so a path without one fails the task and
        // leaves the shown text alone.
        const Value value = this->FindArgument(arg0);
        if (value.IsNone()) return false;
        if (auto* const text = this->template Find<IContextText>()) text->SetText(value.Text());
        else OnMissing();
        return true;
    }
};

class SetContextText0 : public SetValueText<ElementTask> {
    OBJECT(SetContextText0)
};
DESCRIBE(SetContextText0, ElementTask, FIELDS(arg0))

class SimpleSetContextText0 : public SetValueText<NamedElementTask> {
    OBJECT(SimpleSetContextText0)

protected:
    void OnMissing() override { WarnOfMissing(elementName); }
};
DESCRIBE(SimpleSetContextText0, NamedElementTask, FIELDS(arg0))

// Shows a text of a string table with the values at one to six paths in it.
template <class Form, int COUNT>
class SetFormattedText : public Form {
public:
    using Self = SetFormattedText;
    // Chosen at compile time from the base: it selects the info layout and lets the named form
    // report a missing element.
    static constexpr bool IS_SIMPLE = std::is_same_v<Form, NamedElementTask>;
    static Fields GetFields() {
        // The list starts with the two fixed fields and is cut after COUNT paths: for COUNT 2 it
        // keeps key, tableType, arg1 and arg2. The order matters, since resize drops from the end.
        Fields fields = FIELDS(key, tableType, arg1, arg2, arg3, arg4, arg5, arg6);
        fields.resize(2 + COUNT);
        return fields;
    }

    Parameter<std::string> key;
    StringTableType tableType = StringTableType::Global;
    Parameter<std::string> arg1, arg2, arg3, arg4, arg5, arg6;

    std::string info() const override {
        std::vector<std::string> paths;
        for (const auto* path : GetPaths()) paths.push_back(path->Text());
        return fmt::format(IS_SIMPLE ? "{0}.text = {1}.{2}({3})" : "{0}.text = ({1}){2}({3})", this->ElementText(),
                           Text(tableType), key.Text(), fmt::join(paths, ", "));
    }

protected:
    bool Run() override {
        std::vector<Value> values;
        for (const auto* path : GetPaths()) values.push_back(this->FindArgument(*path));
        // One missing value ends the task before the element is touched, so no text appears with a
        // gap in it.
        if (std::ranges::any_of(values, &Value::IsNone)) return false;
        auto* const text = this->template Find<IContextText>();
        if (!text) {
            // The constexpr test drops this line for forms that are not named, which need not have
            // an elementName.
            if constexpr (IS_SIMPLE) Fault("missing element", "[Context] {} is not exist", this->elementName.Get());
            return false;
        }
        bool isMissing = false;
        text->SetText(StringTableUtils::GetString(tableType, key.Get(), values, &isMissing));
        return !isMissing;
    }

private:
    std::span<const Parameter<std::string>* const, COUNT> GetPaths() const {
        // The fixed extent makes a COUNT above 6 a compile error.
        return std::span(paths).template first<COUNT>();
    }
    // The order is that in which values reach the format. The pointers refer to members of this
    // very object, so a memberwise copy would go on reading the paths of its source.
    const Parameter<std::string>* const paths[6] = {&arg1, &arg2, &arg3, &arg4, &arg5, &arg6};
};

// Gives one instance of the template a class name of its own. GetFields is that of the base, so
// the description lists as many paths as the class uses.
#define FORMATTED_TEXT(Self_, Form_, COUNT_)               \
    class Self_ : public SetFormattedText<Form_, COUNT_> { \
        OBJECT(Self_)                                      \
    };                                                     \
    DESCRIBE(Self_, Form_, GetFields())
FORMATTED_TEXT(SetContextText1, ElementTask, 1)
FORMATTED_TEXT(SetContextText2, ElementTask, 2)
FORMATTED_TEXT(SetContextText3, ElementTask, 3)
FORMATTED_TEXT(SetContextText4, ElementTask, 4)
FORMATTED_TEXT(SetContextText5, ElementTask, 5)
FORMATTED_TEXT(SetContextText6, ElementTask, 6)
FORMATTED_TEXT(SimpleSetContextText1, NamedElementTask, 1)
FORMATTED_TEXT(SimpleSetContextText2, NamedElementTask, 2)
FORMATTED_TEXT(SimpleSetContextText3, NamedElementTask, 3)
FORMATTED_TEXT(SimpleSetContextText4, NamedElementTask, 4)
FORMATTED_TEXT(SimpleSetContextText5, NamedElementTask, 5)
FORMATTED_TEXT(SimpleSetContextText6, NamedElementTask, 6)

// Shows a text of a string table with any values in it, or without a key the first value alone.
class SetContextTextFull : public NamedElementTask {
    OBJECT(SetContextTextFull)

    Parameter<std::string> key;
    StringTableType tableType = StringTableType::Global;
    std::vector<FreeParameter> args;

    std::string info() const override {
        if (!HasKey())
            return fmt::format("{0}.Find({1}).text = {2}", AgentText(), elementName.Text(),
                               args.empty() ? "<b>NULL</b>" : args[0].Text());
        std::string arguments;
        for (const FreeParameter& argument : args) arguments += ", " + argument.Text();
        return fmt::format("{0}.Find({1}).text = ({2})({3}{4})", AgentText(), elementName.Text(), Text(tableType),
                           key.Text(), arguments);
    }

protected:
    bool Run() override {
        auto* const text = Find<IContextText>();
        if (!text) {
            Fault("missing element", "[Context] {} is not exist.", elementName.Get());
            return false;
        }
        std::vector<Value> values;
        for (const FreeParameter& argument : args) values.push_back(argument.Get());
        bool isMissing = false;
        // Without a key isMissing stays false, so showing the first value counts as success.
        text->SetText(HasKey() ? StringTableUtils::GetString(tableType, key.Get(), values, &isMissing)
                               : values.at(0).Text());
        return !isMissing;
    }

private:
    // A bound key counts as a key even while its value is empty; an unbound one must have text in
    // it.
    bool HasKey() const { return key.IsBound() || !key.Get().empty(); }
};
DESCRIBE(SetContextTextFull, NamedElementTask, FIELDS(key, tableType, args))

// Shows a number in a format of its own: "{0:SimpleNumber}".
class SetContextTextLong : public ElementTask {
    OBJECT(SetContextTextLong)

    Parameter<std::string> format;
    Parameter<int64_t> arg1;

    std::string info() const override {
        return fmt::format("{0}.text = {1}({2})", element.Text(), format.Text(), arg1.Text());
    }

protected:
    bool Run() override {
        const Value values[] = {arg1.Get()};
        // An absent element is passed over in silence, and the task still succeeds.
        if (auto* const text = Find<IContextText>())
            text->SetText(FormatText(format.Get(), values, StringTableUtils::customProvider));
        return true;
    }
};
DESCRIBE(SetContextTextLong, ElementTask, FIELDS(format, arg1))

}

}
