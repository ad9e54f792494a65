#include "core/text/StringTableUtils.h"
#include "engine/ui/graphic/Label.h"

namespace RedoDoror {

// Gives the label beside it a text of a string table, unless code has given it one before it first showed.
class TextByKey : public Component {
    OBJECT(TextByKey)

    std::string key;
    StringTableType table = StringTableType::Global;

    void OnCreate() override {
        const Ref label = Get<Label>();
        if (!key.empty() && label->GetText().empty()) label->SetText(StringTableUtils::GetString(table, key));
    }
};

DESCRIBE(TextByKey, Component, FIELDS(key, table))

}
