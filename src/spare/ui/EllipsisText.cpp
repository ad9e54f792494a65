#include "core/Namespaces.h"
#include "engine/ui/graphic/Label.h"

namespace RedoDoror {

namespace {

// A line that ends with "…" where its rectangle does. Its text stays whole.
class EllipsisText : public Label {
    OBJECT(EllipsisText)

    std::string ellipsis;  // some content names the mark, which is "…" always

    EllipsisText() {
        TextStyle line = GetStyle();
        line.wrapping = false;
        line.overflow = TextOverflow::Ellipsis;
        SetStyle(line);
    }
};
DESCRIBE(EllipsisText, Label, FIELDS(ellipsis))

}

}
