/*
 * Lets a graph fetch table texts, format values and exchange text with the clipboard, with the
 * results kept in blackboard variables. The three tasks have no state in common and do their work
 * in one call of Perform. Two of them gather arguments into a vector of Value, whose order decides
 * which placeholder gets which value, and store the finished text through saveAs. The clipboard
 * task works on a variable in place instead, and its accessType gives the direction.
 */
#include <fmt/format.h>

#include "blackboard/tasks/ChangeVariable.h"
#include "core/text/StringTableUtils.h"
#include "engine/app/Input.h"
#include "engine/text/Format.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Keeps a text of a string table, with the values at any paths in it. A missing value reads as empty.
class GetStringFromStringTable : public InstantOn<Blackboard> {
    OBJECT(GetStringFromStringTable)

    Parameter<std::string> key;
    StringTableType tableType = StringTableType::Global;
    Parameter<List<std::string>> argsList;
    Parameter<std::string> saveAs;

    std::string info() const override { return fmt::format("GetString({0}) save as {1}", key.Text(), saveAs.Text()); }

protected:
    void Perform() override {
        std::vector<Value> values;
        for (const std::string& path : argsList.Get()) {
            const Value value = BlackboardUtils::FindValue(agent, path);
            // IsNone comes first, so GetType is asked only of a value that is there.
            const bool isEmpty = value.IsNone() || value.GetType()->IsNone(value.Data());
            // A path without a value still takes its place in the list. With three paths and the
            // second one missing, the third value stays at index 2.
            values.push_back(isEmpty ? Value("") : value);
        }
        bool isMissing = false;
        // The text is stored before isMissing is looked at, so with an unknown key saveAs is
        // overwritten too, and then the task fails.
        saveAs = values.empty() ? StringTableUtils::GetString(tableType, key.Get(), &isMissing)
                                : StringTableUtils::GetString(tableType, key.Get(), values, &isMissing);
        FailUnless(!isMissing);
    }
};
DESCRIBE(GetStringFromStringTable, InstantTask, FIELDS(key, tableType, argsList, saveAs))

// Keeps values in a format of its own: "{0} of {1}". Without one it changes nothing.
class GetStringFromCustomFormat : public InstantOn<Blackboard> {
    OBJECT(GetStringFromCustomFormat)

    Parameter<std::string> format;
    std::vector<FreeParameter> argsList;
    Parameter<std::string> saveAs;

    std::string info() const override { return saveAs.Text() + " = Format(format, argsList)"; }

protected:
    void Perform() override {
        std::vector<Value> values;
        for (const FreeParameter& argument : argsList) values.push_back(argument.Get());
        if (const std::string text = format; !text.empty()) saveAs = FormatText(text, values);
    }
};
DESCRIBE(GetStringFromCustomFormat, InstantTask, FIELDS(format, argsList, saveAs))

enum class AccessClipboardType { Get, Set };
ENUM_NAMES(AccessClipboardType, Get, Set)

// Copies the text at a path to the clipboard, or the other way round.
class AccessStringFromClipboard : public InstantOn<Blackboard> {
    OBJECT(AccessStringFromClipboard)

    AccessClipboardType accessType = AccessClipboardType::Get;
    Parameter<std::string> valueA;

    std::string info() const override {
        switch (accessType) {
        case AccessClipboardType::Get: return valueA.Text() + " = Clipboard";
        case AccessClipboardType::Set: return "Clipboard = " + valueA.Text();
        }
        return "Clipboard";
    }

protected:
    void Perform() override {
        const auto text = BlackboardUtils::GetOrCreateVariable<std::string>(agent, valueA.Get());
        if (!text) ReportMissing(agent, "variableA", valueA);
        else if (accessType == AccessClipboardType::Set) Input::SetClipboard(*text);
        else if (accessType == AccessClipboardType::Get) text.Set(Input::GetClipboard());
        // Success hangs on the variable and not on its content: copying an empty text succeeds.
        FailUnless(bool(text));
    }
};
DESCRIBE(AccessStringFromClipboard, InstantTask, FIELDS(accessType, valueA))

}

}
