/*
 * Tasks for a graph that check, fetch or change a preference found by its key. Templates hold the
 * behaviour: PreferenceTask joins the key and the default to the free functions Read and Write,
 * and CheckPreference, GetPreference and SetPreference build on it for the value types. The TASK
 * macro turns an instance of a template into a named class with its fields. Reading looks into the
 * debug preferences first, while writing goes to the current preferences alone.
 */
#include "core/graph/OperationUtils.h"
#include "core/settings/DebugPreferences.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/ConditionTask.h"

namespace RedoDoror::Tasks {

namespace {

// What the device keeps under a key. Flags are kept as 1 and 0.
template <class T>
T Read(const std::string& key, const T& other) {
    // The debug preferences may be absent, and they count only for the keys they hold. Such a key
    // hides the current value from readers, even straight after Write has changed it.
    const Preferences* const debug = DebugPreferences::Get();
    const Preferences& preferences = debug && debug->Has(key) ? *debug : Preferences::Current();
    // The default turns into 1 or 0 on its way in, and whatever is above zero comes out as true: 2
    // is true, 0 and -1 are false.
    if constexpr (std::is_same_v<T, bool>) return preferences.GetInt(key, other) > 0;
    else if constexpr (std::is_same_v<T, int>) return preferences.GetInt(key, other);
    else if constexpr (std::is_same_v<T, float>) return preferences.GetFloat(key, other);
    else return preferences.GetText(key, other);
}
template <class T>
void Write(const std::string& key, const T& value) {
    Preferences& preferences = Preferences::Current();
    // Bool and int both end in the last branch, so true is stored as 1, which Read turns back into
    // true.
    if constexpr (std::is_same_v<T, float>) preferences.SetFloat(key, value);
    else if constexpr (std::is_same_v<T, std::string>) preferences.SetText(key, value);
    else preferences.SetInt(key, value);
}

// A task on the preference with the key valueA, which reads as defaultValue while it is missing.
template <class Task, class T>
class PreferenceTask : public Task {
public:
    Parameter<std::string> valueA;
    Parameter<T> defaultValue;

protected:
    // The namespace has to be named, since inside the class this method hides the function of the
    // same name.
    T Read() const { return Tasks::Read<T>(valueA.Get(), defaultValue.Get()); }
    void Write(const T& value) const { Tasks::Write(valueA.Get(), value); }
};

template <class T>
class CheckPreference : public PreferenceTask<ConditionTask, T> {
public:
    CompareMethod checkType = CompareMethod::EqualTo;
    Parameter<T> valueB;
    // Handed to the comparison of floats only; the other types are compared without it.
    float differenceThreshold = 0.05f;

    std::string info() const override {
        return this->valueA.Text() + std::string(OperationUtils::GetCompareString(checkType)) + valueB.Text();
    }

protected:
    bool OnCheck() override {
        if constexpr (std::is_same_v<T, float>)
            return OperationUtils::Compare(this->Read(), valueB.Get(), checkType, differenceThreshold);
        else return OperationUtils::Compare(this->Read(), valueB.Get(), checkType);
    }
};

template <class T>
class GetPreference : public PreferenceTask<ActionTask, T> {
public:
    Parameter<T> saveAs;

protected:
    void OnExecute() override {
        saveAs = this->Read();
        this->EndAction();
    }
};

// Changes the preference by an operation with valueB.
template <class T>
class SetPreference : public PreferenceTask<ActionTask, T> {
public:
    OperationMethod Operation = OperationMethod::Set;
    Parameter<T> valueB;

protected:
    void OnExecute() override {
        // Numbers start from the stored value, or from defaultValue while the key is missing, so
        // that the operation has something to work on. Texts are simply replaced, and Operation
        // has no effect on them.
        if constexpr (std::is_arithmetic_v<T>)
            this->Write(OperationUtils::Operate(this->Read(), valueB.Get(), Operation));
        else this->Write(valueB.Get());
        // The work is done within this one call, so the action ends at once.
        this->EndAction();
    }
};

}

#define TASK(Name_, Base_, Task_, ...) \
    class Name_ : public Base_ {       \
        OBJECT(Name_)                  \
    };                                 \
    DESCRIBE(Name_, Task_, FIELDS(valueA, defaultValue, __VA_ARGS__))

namespace Conditions {
namespace {

// Bools and texts do not offer checkType as a field, so they keep its initial EqualTo.
TASK(CheckBooleanPlayerPrefs, CheckPreference<bool>, ConditionTask, valueB)
TASK(CheckIntPlayerPrefs, CheckPreference<int>, ConditionTask, checkType, valueB)
TASK(CheckFloatPlayerPrefs, CheckPreference<float>, ConditionTask, checkType, valueB, differenceThreshold)
TASK(CheckStringPlayerPrefs, CheckPreference<std::string>, ConditionTask, valueB)

}
}

namespace Actions {
namespace {

TASK(GetBooleanPlayerPrefs, GetPreference<bool>, ActionTask, saveAs)
TASK(GetIntPlayerPrefs, GetPreference<int>, ActionTask, saveAs)
TASK(GetFloatPlayerPrefs, GetPreference<float>, ActionTask, saveAs)
TASK(GetStringPlayerPrefs, GetPreference<std::string>, ActionTask, saveAs)
TASK(SetIntPlayerPrefs, SetPreference<int>, ActionTask, Operation, valueB)
TASK(SetFloatPlayerPrefs, SetPreference<float>, ActionTask, Operation, valueB)
TASK(SetStringPlayerPrefs, SetPreference<std::string>, ActionTask, valueB)

class SetBooleanPlayerPrefs : public PreferenceTask<ActionTask, bool> {
    OBJECT(SetBooleanPlayerPrefs)

    BoolSetModes setTo = BoolSetModes::True;

protected:
    void OnExecute() override {
        // The old value is needed for a toggle: a missing key with a default of false is then
        // stored as 1.
        Write(OperationUtils::Operate(Read(), setTo));
        EndAction();
    }
};
DESCRIBE(SetBooleanPlayerPrefs, ActionTask, FIELDS(valueA, defaultValue, setTo))

class SetBooleanPlayerPrefs1 : public PreferenceTask<ActionTask, bool> {
    OBJECT(SetBooleanPlayerPrefs1)

    Parameter<bool> arg;

protected:
    void OnExecute() override {
        // Stored as given, whatever the key held before.
        Write(arg.Get());
        EndAction();
    }
};
DESCRIBE(SetBooleanPlayerPrefs1, ActionTask, FIELDS(valueA, defaultValue, arg))

}
}

}
