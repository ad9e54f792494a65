#include "views/MetaContextElementUtils.h"
#include "views/View.h"

namespace Korvane {

namespace {

// Shows what the tasks of the graph beside it have left in its blackboard. Each table leads from the path of an element
// to that of a variable.
class ShownVariables : public View {
    OBJECT(ShownVariables)

    using Table = Dictionary<std::string, std::string>;
    Table texts, actives, bools, options;

    void Show() const {
        for (const auto& [element, path] : texts) SetText(element, Read<std::string>(path));
        for (const auto& [element, path] : actives) SetActive(element, Read<bool>(path));
        for (const auto& [element, path] : bools) Find(element).SetBool(Read<bool>(path));
        for (const auto& [element, path] : options)
            MetaContextElementUtils::SetDropdownStringOptions(Find(element), *Read<List<std::string>>(path));
    }
};
DESCRIBE(ShownVariables, View, FIELDS(texts, actives, bools, options), OPERATIONS(Show))

}

}
