/*
 * Loads each file of a folder as JSON when the component is created and writes its texts into one
 * shared string table. If two files have the same key, the one read later wins.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/text/StringTable.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Korvane {

// Fills a string table from a folder of the content, where each feature has its own file: {"BUTTON_OK": "OK"}.
class StringTableFolder : public Component {
    OBJECT(StringTableFolder)

    StringTableType tableType = StringTableType::Global;
    std::string folder;

    void OnCreate() override {
        Blackboard* const table = StringTable::Get(tableType);
        for (const Files::Entry& file : Files::List(folder)) {
            // Caught file by file, so that a parse error costs only the texts of that file.
            try {
                Add(*table, Json::Parse(Files::Read(file.path)));
            } catch (const Json::ParseError& error) {
                Fault("broken texts", "{}: {}", file.path.string(), error.what());
            }
        }
    }

private:
    static void Add(Blackboard& table, const Json& texts) {
        // JSON has no comments, so keys that begin with "//" serve as such and are left out.
        for (const auto& [key, text] : texts.Members())
            if (!key.starts_with("//")) BlackboardUtils::SetOrCreateValue(&table, key, text.Text());
    }
};

DESCRIBE(StringTableFolder, Component, FIELDS(tableType, folder))

}
