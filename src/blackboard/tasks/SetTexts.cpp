/*
 * Tasks that put a text into an output parameter. _SetString takes it from a string table,
 * SetString0 from any blackboard value, and SetFormatted from a table with blackboard values
 * filled in. SetFormatted is written once for up to five arguments, and SET_FORMATTED makes the
 * named classes from it.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/text/StringTableUtils.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// The text of a key, as it is stored.
class _SetString : public InstantOn<Blackboard> {
    OBJECT(_SetString)

    Parameter<std::string> key;
    StringTableType tableType = StringTableType::Global;
    Parameter<std::string> saveAs;

    std::string info() const override { return fmt::format("{0} = {1}", saveAs.Text(), key.Text()); }

protected:
    void Perform() override { saveAs = StringTableUtils::GetString(tableType, key.Get()); }
};
DESCRIBE(_SetString, InstantTask, FIELDS(key, tableType, saveAs))

class SetString0 : public InstantOn<Blackboard> {
    OBJECT(SetString0)

    Parameter<std::string> arg0;
    Parameter<std::string> saveAs;

    std::string info() const override { return fmt::format("{0} = {1}", saveAs.Text(), arg0.Text()); }

protected:
    void Perform() override {
        // The parameter is a path, not the text itself. The value there may be of any kind, since
        // it is turned into text afterwards.
        const Value value = BlackboardUtils::FindValue(agent, arg0.Get());
        if (value.IsNone()) return Fail();
        saveAs = value.Text();
    }
};
DESCRIBE(SetString0, InstantTask, FIELDS(arg0, saveAs))

// The text of a key with the values at some paths in it. Fails where a value or the key is missing.
template <size_t COUNT>
class SetFormatted : public InstantOn<Blackboard> {
public:
    Parameter<std::string> key;
    StringTableType tableType = StringTableType::Global;
    // All five exist whatever COUNT is, but only the first COUNT are read or shown.
    Parameter<std::string> arg1, arg2, arg3, arg4, arg5;
    Parameter<std::string> saveAs;

    std::string info() const override {
        std::string paths;
        for (size_t i = 0; i < COUNT; ++i) paths += (i > 0 ? ", " : "") + (this->*PATHS[i]).Text();
        return fmt::format("{0} = ({1}){2}({3})", saveAs.Text(), TypeOf<StringTableType>().Text(&tableType), key.Text(),
                           paths);
    }

protected:
    void Perform() override {
        Value arguments[COUNT];
        // All values are fetched and checked before the table is asked, so a missing one fails
        // with saveAs untouched.
        for (size_t i = 0; i < COUNT; ++i) arguments[i] = BlackboardUtils::FindValue(agent, (this->*PATHS[i]).Get());
        for (const Value& argument : arguments)
            if (argument.IsNone()) return Fail();
        bool error = false;
        // The result is stored before the error is looked at, so saveAs changes even when the task
        // then fails.
        saveAs = StringTableUtils::GetString(tableType, key.Get(), arguments, &error);
        FailUnless(!error);
    }

private:
    // Pointers to the members let the loops reach them by index: PATHS[0] is arg1. COUNT must not
    // exceed the five entries.
    static constexpr Parameter<std::string> SetFormatted::* PATHS[] = {
        &SetFormatted::arg1, &SetFormatted::arg2, &SetFormatted::arg3, &SetFormatted::arg4, &SetFormatted::arg5};
};

// The count and the arguments listed as fields have to agree; an argument that is read but not
// listed would be missing from the description.
#define SET_FORMATTED(Name_, Count_, ...)       \
    class Name_ : public SetFormatted<Count_> { \
        OBJECT(Name_)                           \
    };                                          \
    DESCRIBE(Name_, ActionTask, FIELDS(key, tableType, saveAs, __VA_ARGS__))

SET_FORMATTED(SetString1, 1, arg1)
SET_FORMATTED(SetString2, 2, arg1, arg2)
SET_FORMATTED(SetString3, 3, arg1, arg2, arg3)
SET_FORMATTED(SetString4, 4, arg1, arg2, arg3, arg4)
SET_FORMATTED(SetString5, 5, arg1, arg2, arg3, arg4, arg5)

}

}
