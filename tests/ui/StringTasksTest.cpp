/*
 * Runs text tasks against a global string table and compares their status, the texts they save and
 * the lines they log. The fixture puts two entries into the table, so a test can tell whether a
 * task replaced it, merged into it or left it alone. Within a test, later checks rest on what
 * earlier tasks left behind.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include <stdlib.h>

#include <fstream>

#include "BuildScene.h"
#include "blackboard/RunTask.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/text/StringTableUtils.h"
#include "engine/app/Input.h"
#include "engine/content/BundleOpening.h"
#include "engine/text/Utf8.h"
#include "engine/ui/graphic/Label.h"

using namespace RedoDoror;

namespace {

struct StringTasksTest : testing::Test, RunTask {
    StringTasksTest() {
        SceneObject::Create("Strings").Add<StringTable>([&](StringTable& table) {
            table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>();
        });
        StringTableUtils::UpdateString(StringTableType::Global, {{"OLD", "old"}, {"WIN", "{0} wins {1}"}});
    }
    // Gives "none" for a key that the table lacks, so that several lookups can be joined into one
    // string to compare.
    static std::string Text(const char* key) {
        const auto text = StringTableUtils::GetVariable(StringTableType::Global, key);
        return text ? *text : "none";
    }
};

}

TEST_F(StringTasksTest, ALabelKeepsWhatItWasToldBeforeItShows) {
    const char* const label = R"({"name": "Label", "active": false, "Label": {}, "TextByKey": {"key": "OLD"}})";
    SceneObject &plain = ::Build(label), &told = ::Build(label);
    // A text set while the label is inactive must outlast activation, when the plain one gets its
    // text by key.
    told.Get<Label>()->SetText("new");
    for (SceneObject* const each : {&plain, &told}) each->SetActive(true);
    EXPECT_EQ(plain.Get<Label>()->GetText(), "old");
    EXPECT_EQ(told.Get<Label>()->GetText(), "new");
}

TEST_F(StringTasksTest, TablesComeOutOfBundles) {
    // With this type the bundle name "texts" becomes "texts1"; the language turns the asset name
    // "Main" into "EN_Main".
    boards.settings.applicationType = 1;
    const auto folder = Files::GetFolders().content / "texts1";
    std::filesystem::create_directories(folder);
    const auto add = [&](const std::string& name, const char* pairs) {
        std::ofstream(folder / (name + ".json"))
            << R"({"type": "RedoDoror.StringTableObject", "stringTable": [)" << pairs << "]}";
    };
    add("EN_Main", R"({"key": "YES", "value": "Yes"}, {"key": "NO", "value": "No"})");
    add("EN_More", R"({"key": "NO", "value": "Never"}, {"key": "NEW", "value": "New"})");
    add(ToLower(ApplicationSettings::GetDeviceLanguage()), R"({"key": "YES", "value": "Ja"})");
    AssetBundleManager::SetLoadedAssetBundle("texts1", OpenBundle("texts1"));

    EXPECT_EQ(Do("LoadStringTable", R"("bundleName": "texts1", "assetName": "Lost")"), Status::Failure);
    // A load that fails leaves the table as it was, while one that succeeds replaces it, so OLD is
    // gone below.
    EXPECT_EQ(Text("OLD"), "old");
    const auto load = Read<ActionTask>("LoadStringTable", R"("bundleName": "texts", "assetName": "Main",
        "combineApplicationType": true, "combineApplicationLanguage": true)");
    EXPECT_EQ(load->Execute(&owner, &main), Status::Success);
    EXPECT_EQ(load->info(), "Load EN_Main");
    EXPECT_EQ(Text("OLD") + Text("YES") + Text("NO"), "noneYesNo");

    // The list is matched against the full bundle name: "texts" is not "texts1", so nothing is
    // updated.
    Do("UpdateStringTable", R"("dlcList": ["texts"], "bundleName": "texts", "assetName": "More")");
    EXPECT_EQ(Text("NO"), "No");
    Do("UpdateStringTable", R"("dlcList": ["other1", "texts1"], "bundleName": "texts", "assetName": "More")");
    // An update merges: YES stays, NO is overwritten and NEW is added.
    EXPECT_EQ(Text("YES") + Text("NO") + Text("NEW"), "YesNeverNew");
    EXPECT_EQ(Do("UpdateStringTableFromDeviceLanguage", R"("bundleName": "texts")"), Status::Success);
    EXPECT_EQ(Text("YES") + Text("NO"), "JaNever");
    EXPECT_EQ(Do("UpdateStringTableFromDeviceLanguage", R"("bundleName": "other")"), Status::Success);

    // The JSON key "type" already holds the class name, so the field called type goes by a
    // qualified key. The short form is read, the full one written.
    const Owned<ActionTask> other = Read<ActionTask>("UpdateStringTable", R"("UpdateStringTable.type": "Badword")");
    const Json written = TypeOf<Owned<ActionTask>>().Write(&other);
    EXPECT_EQ(written["type"].Text(), "RedoDoror.Tasks.Actions.UpdateStringTable");
    EXPECT_EQ(written["RedoDoror.Tasks.Actions.UpdateStringTable.type"], Json(int(StringTableType::Badword)));
}

TEST_F(StringTasksTest, TextsAreKept) {
    main.SetValue("name", std::string("Ann"));
    // The cases run in order and share "out": the last has no format and expects the text that the
    // case before it saved. An argument that is not found becomes empty text, and a missing key
    // saves a marker although the task fails.
    const struct {
        const char *task, *fields;
        Status status;
        const char* text;
    } cases[] = {
        {"GetStringFromStringTable", R"("key": "WIN")", Status::Success, "{0} wins {1}"},
        {"GetStringFromStringTable", R"("key": "WIN", "argsList": ["name", "lost"])", Status::Success, "Ann wins "},
        {"GetStringFromStringTable", R"("key": "LOSE")", Status::Failure, "<color=red>$LOSE</color>"},
        {"GetStringFromCustomFormat", R"("format": "{1}: {0:N0}", "argsList": [{"int": 1234}, {"$": "name"}])",
         Status::Success, "Ann: 1,234"},
        {"GetStringFromCustomFormat", R"("argsList": [{"int": 1234}])", Status::Success, "Ann: 1,234"},
    };
    for (const auto& [task, fields, status, text] : cases) {
        EXPECT_EQ(Do(task, fmt::format(R"({}, "saveAs": {{"$": "out"}})", fields)), status);
        EXPECT_EQ(At("out"), text) << task;
    }
}

TEST_F(StringTasksTest, TextsGoOverTheClipboard) {
    // SDL picks its video driver on initialisation, so this has to come first; the dummy driver
    // needs no display.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    main.SetValue("name", std::string("Ann"));
    EXPECT_EQ(Do("AccessStringFromClipboard", R"("accessType": "Set", "valueA": "name")"), Status::Success);
    EXPECT_EQ(Do("AccessStringFromClipboard", R"("valueA": "copy")"), Status::Success);
    EXPECT_EQ(At("copy"), "Ann");
    EXPECT_EQ(Do("AccessStringFromClipboard", R"("valueA": "lost/copy")"), Status::Failure);
    EXPECT_EQ(boards.log.lines.back().text, "[Blackboard] Null variableA founded in lost/copyin Main");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
