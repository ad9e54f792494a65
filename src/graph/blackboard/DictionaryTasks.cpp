#include "graph/blackboard/BlackboardTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Reads one entry of a dictionary that a variable holds. The key is of the dictionary's own type, never converted.
template <class Key, class Item>
class ReadEntry : public BlackboardTask {
public:
    Parameter<std::string> valueA;
    Parameter<Key> key;
    Item saveAs;

    std::string info() const override { return fmt::format("{0} = {1}[{2}]", saveAs.Text(), valueA.Text(), key.Text()); }

protected:
    bool Run() override {
        const Variable* const found = FindDictionary<Key>(*this, valueA, saveAs.GetType());
        if (!found) return ReportMissing(valueA);
        const Key wanted = key;
        const void* const entry = found->GetType().AsDictionary()->find(found->GetValue().Data(), &wanted);
        return entry && saveAs.Set(Value(saveAs.GetType(), entry));
    }
};

}

}

}
