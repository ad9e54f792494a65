#include "blackboard/BlackboardUtils.h"
#include "core/text/StringTable.h"
#include "core/text/StringTableObject.h"

namespace RedoDoror {

// Brings the texts of an asset into a string table. Those that the table has already stay, and the asset follows them.
class RegisterStringTable : public Component {
    OBJECT(RegisterStringTable)

    StringTableType tableType = StringTableType::Content;
    Ref<StringTableObject> table;

    void OnCreate() override {
        Blackboard* const texts = StringTable::Get(tableType);
        if (!texts) return;
        for (const auto& [key, text] : texts->GetVariables())
            if (text->Is<std::string>()) table->SetString(key.Text(), text->Get<std::string>());
        for (const auto& [key, text] : table->stringTable)
            if (!texts->GetVariable(key)) BlackboardUtils::SetOrCreateValue(texts, key, text);
    }
};

DESCRIBE(RegisterStringTable, Component, FIELDS(tableType, table))

}
