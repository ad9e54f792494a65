/*
 * Reads and writes single entries of dictionaries that live in variables of the agent blackboard.
 * EntryTask does the work through the DictionaryAccess that the variable's type supplies, with
 * keys and entries passed as untyped pointers. The macros below add the graph tasks around it:
 * their fields, an info text, and a Run that forwards to Read or Write. Both go through
 * FindDictionary first, so a path that leads nowhere and a dictionary of other types fail alike,
 * with a log entry.
 */
#include "blackboard/typed/BlackboardTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// An entry of a dictionary that a variable holds, by its key. Key and entry are of the dictionary's own types: nothing
// is converted. Item is AnyParameter for one value, AnyListParameter for a list of them.
template <class Key, class Item>
class EntryTask : public BlackboardTask {
protected:
    // Both types must match exactly, because Read and Write hand over raw pointers that the
    // dictionary takes for its own key and entry types. A task with int keys therefore rejects a
    // dictionary with int64_t keys, even where the numbers would fit. AsDictionary gives null for
    // a variable that holds something else, which is reported in the same way.
    Variable* FindDictionary(const Parameter<std::string>& path, const Type& entry) const {
        Variable* const found = BlackboardUtils::FindVariable(agent, path.Get());
        const DictionaryAccess* const entries = found ? found->GetType().AsDictionary() : nullptr;
        if (entries && entries->key == TypeOf<Key>() && entries->value == entry) return found;
        ReportMissing(path);
        return nullptr;
    }

    bool Read(const Parameter<std::string>& path, const Parameter<Key>& key, Item& saveAs) const {
        const Variable* const found = FindDictionary(path, saveAs.GetType());
        if (!found) return false;
        // The lookup takes the address of a key, so the parameter is first resolved into a local
        // of exactly the type Key.
        const Key wanted = key;
        const void* const entry = found->GetType().AsDictionary()->find(found->GetValue().Data(), &wanted);
        // A key that isn't there gives a null entry: the task fails without a log entry, and
        // saveAs keeps what it had.
        return entry && saveAs.Set(Value(saveAs.GetType(), entry));
    }

    // Unlike Read, this needs no existing entry, but it does need the variable: a missing
    // dictionary is reported, not created.
    bool Write(const Parameter<std::string>& path, const Parameter<Key>& key, const Item& value) const {
        Variable* const found = FindDictionary(path, value.GetType());
        if (!found) return false;
        const Key wanted = key;
        // The dictionary is shared: a change through any copy of it is a change for all.
        Value dictionary = found->GetValue();
        // This already changes the shared dictionary. Setting the variable afterwards passes the
        // change through the variable as well, instead of only altering what it refers to.
        found->GetType().AsDictionary()->set(dictionary.Data(), &wanted, value.Get().Data());
        found->Set(dictionary);
        return true;
    }
};

// Makes one reading task. The name of the path field is an argument because the tasks differ in
// it: valueA for single values, source for the list. OBJECT_GENERIC and DESCRIBE take the same
// class name, and a field has to be listed in FIELDS to be part of the description.
#define READ_TASK(Name_, Key_, Item_, path_)                                               \
    class Name_ : public EntryTask<Key_, Item_> {                                          \
        OBJECT_GENERIC(Name_)                                                              \
        Parameter<std::string> path_;                                                      \
        Parameter<Key_> key;                                                               \
        Item_ saveAs;                                                                      \
        std::string info() const override {                                                \
            return fmt::format("{0} = {1}[{2}]", saveAs.Text(), path_.Text(), key.Text()); \
        }                                                                                  \
                                                                                           \
    protected:                                                                             \
        bool Run() override { return Read(path_, key, saveAs); }                           \
    };                                                                                     \
    DESCRIBE(Name_, BlackboardTask, FIELDS(path_, key, saveAs))

// With path "/a/b" and key "x", Run reads the entry "x" of the dictionary at "/a/b" into saveAs,
// whose own type decides which entry type the dictionary must have.
READ_TASK(GetBlackboardValueAtDictionary, std::string, AnyParameter, valueA)
READ_TASK(GetBlackboardValueAtDictionaryIntKey, int, AnyParameter, valueA)
READ_TASK(GetBlackboardValueAtDictionaryLongKey, int64_t, AnyParameter, valueA)
READ_TASK(GetBlackboardValueListAtDictionaryLongKey, int64_t, AnyListParameter, source)

#define WRITE_TASK(Name_, Key_, Item_)                                                          \
    class Name_ : public EntryTask<Key_, Item_> {                                               \
        OBJECT_GENERIC(Name_)                                                                   \
        Parameter<std::string> destination;                                                     \
        Parameter<Key_> key;                                                                    \
        Item_ value;                                                                            \
        std::string info() const override {                                                     \
            return fmt::format("{0}[{1}] = {2}", destination.Text(), key.Text(), value.Text()); \
        }                                                                                       \
                                                                                                \
    protected:                                                                                  \
        bool Run() override { return Write(destination, key, value); }                          \
    };                                                                                          \
    DESCRIBE(Name_, BlackboardTask, FIELDS(destination, key, value))

WRITE_TASK(SetBlackboardValueAtDictionaryIntKey, int, AnyParameter)
WRITE_TASK(SetBlackboardValueAtDictionaryLongKey, int64_t, AnyParameter)
WRITE_TASK(SetBlackboardValueListAtDictionaryLongKey, int64_t, AnyListParameter)

}

}
