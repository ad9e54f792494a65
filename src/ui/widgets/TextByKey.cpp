#include "core/text/StringTableUtils.h"
#include "engine/ui/graphic/Label.h"

namespace RedoDoror {

// Gives the label beside it a text of a string table, once. Without a key it leaves that to code.
class TextByKey : public Component {
    OBJECT(TextByKey)

    std::string key;
    StringTableType table = StringTableType::Global;

    void OnCreate() override {
        if (!key.empty()) Ref(Get<Label>())->SetText(StringTableUtils::GetString(table, key));
    }
};

DESCRIBE(TextByKey, Component, FIELDS(key, table))

}
