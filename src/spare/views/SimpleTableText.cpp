#include "core/text/StringTableUtils.h"
#include "views/Element.h"

namespace Korvane {

// Shows a text of a table in the element beside it.
class SimpleTableText : public Component {
    OBJECT(SimpleTableText)

    std::string tableKey;
    StringTableType tableType = StringTableType::Global;

    void OnFirstFrame() override { Element::Of(sceneObject).SetText(StringTableUtils::GetString(tableType, tableKey)); }
};
DESCRIBE(SimpleTableText, Component, FIELDS(tableKey, tableType))

}
