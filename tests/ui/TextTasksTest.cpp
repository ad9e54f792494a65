/*
 * Runs the tasks that read or show texts on context elements, and compares three things at once:
 * whether the task succeeded, the text the element ends up with and the lines logged. Run builds a
 * task from JSON, resets the log and the element, and executes the task with the panel or the text
 * itself as its agent. Values come from the panel's own blackboard or, with a leading slash, from
 * the main one.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "LogText.h"
#include "blackboard/Boards.h"
#include "core/text/StringTableUtils.h"
#include "graph/tasks/ActionTask.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"

using namespace RedoDoror;

namespace {

// Keeps a plain string in place of a drawn label. Starting from "old" lets a test see whether a
// task wrote anything at all.
class ShownText : public ContextCompositor, public IContextText {
    OBJECT(ShownText)
    void SetText(const std::string& value) override { text = value; }
    std::string GetText() const override { return text; }

    std::string text = "old";
};
DESCRIBE(ShownText, ContextCompositor)

// A panel with a text below it, a blackboard of its own, and the texts of the app.
struct TextTasksTest : testing::Test, Boards {
    TextTasksTest() {
        SceneObject::Create("Strings").Add<StringTable>([&](StringTable& table) {
            table.globalBlackboard = &SceneObject::Create("Global").Add<BlackboardHolder>();
        });
        StringTableUtils::UpdateString(StringTableType::Global,
                                       {{"PLAIN", "{0}!"}, {"WIN", "{0} wins {1:N0}"}, {"ONE", "<{0}>"}});
        // The title is already below the panel here, since members are initialised before the
        // constructor body runs.
        root.UpdateContext(true);
        board.SetValue("name", std::string("Ann"));
        // Long enough to tell a plain argument, 12345, from one formatted with N0, 12,345.
        board.SetValue("credit", int64_t{12'345});
        board.SetValue("text", Ref<ContextElement>(&title));
    }

    struct Result {
        bool success;
        std::string text;
        std::string log;
        bool operator==(const Result&) const = default;
        // GoogleTest finds this by argument-dependent lookup and uses it to print both results
        // when a comparison fails.
        friend void PrintTo(const Result& result, std::ostream* out) {
            *out << result.success << " \"" << result.text << "\" " << result.log;
        }
    };
    // A task by its name and its fields. Its agent is the panel, or the text for those that work on their agent.
    Result Run(std::string_view name, std::string_view fields) {
        Content content("graph.json");
        const std::string json = fmt::format(R"({{"type": "RedoDoror.Tasks.Actions.{}", {}}})", name, fields);
        // Read into a member rather than a local, so that a test can still ask the task for its
        // info after Run returns.
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(json), content);
        EXPECT_EQ(content.GetFaults(), 0) << json;
        // Cleared after the reading, so that the result holds just what Execute logs.
        log.lines.clear();
        title.text = "old";
        const Status status = task->Execute(onText ? static_cast<Component*>(&title) : &root, &board);
        std::string lines;
        for (const LogLine& line : log.lines) lines += TextOf(line) + "\n";
        return {status == Status::Success, title.text, lines};
    }

    // The order of declaration matters: root, title and board use panel in their initialisers, so
    // it has to come before them.
    SceneObject& panel = SceneObject::Create("Panel");
    ContextCompositor& root = panel.Add<ContextCompositor>();
    ShownText& title = SceneObject::Create("Title", &panel).Add<ShownText>();
    Blackboard& board = panel.Add<BlackboardHolder>().GetBlackboard();
    Owned<ActionTask> task;
    bool onText = false;
};

}

TEST_F(TextTasksTest, ShowTextsAndValuesOfBlackboards) {
    // Stored on the main blackboard, unlike name and credit; the argument "/level" reaches it from
    // the panel's board.
    main.SetValue("level", 7);
    // Besides the plain cases, the table pins some less obvious ones. Without an element the task
    // fails, logs nothing and names the element "none" in its info. A task that takes no arguments
    // shows "{0}!" unfilled. SetContextTextFull without a key or a format shows its argument as it
    // is, 42.
    const struct {
        std::string_view task, fields;
        Result result;
        std::string_view info;
    } cases[] = {
        {"SetContextText0",
         R"("element": {"$": "text"}, "arg0": "credit")",
         {true, "12345", ""},
         "$text.text = credit"},
        {"SetContextText1",
         R"("element": {"$": "text"}, "key": "ONE", "arg1": "/level")",
         {true, "<7>", ""},
         "$text.text = (Global)ONE(/level)"},
        {"SetContextText2",
         R"("element": {"$": "text"}, "key": "WIN", "arg1": "name", "arg2": "credit")",
         {true, "Ann wins 12,345", ""},
         "$text.text = (Global)WIN(name, credit)"},
        {"SetContextText1", R"("key": "ONE", "arg1": "name")", {false, "old", ""}, "none.text = (Global)ONE(name)"},
        {"SetContextTextLong",
         R"("element": {"$": "text"}, "format": "{0:N0} credits", "arg1": {"$": "credit"})",
         {true, "12,345 credits", ""},
         "$text.text = {0:N0} credits($credit)"},
        {"SimpleSetContextText",
         R"("elementName": "Title", "key": "PLAIN")",
         {true, "{0}!", ""},
         "Title.text = (Global)PLAIN"},
        {"SimpleSetContextText0", R"("elementName": "Title", "arg0": "name")", {true, "Ann", ""}, "Title.text = name"},
        {"SimpleSetContextText2",
         R"("elementName": "Title", "searchingType": "FullNameSearch", "key": "WIN", "arg1": "name", "arg2": "credit")",
         {true, "Ann wins 12,345", ""},
         "Title.text = Global.WIN(name, credit)"},
        {"SetContextTextFull",
         R"("elementName": "Title", "key": "WIN", "args": [{"string": "Bob"}, {"$": "credit"}])",
         {true, "Bob wins 12,345", ""},
         "Owner.Find(Title).text = (Global)(WIN, Bob, $credit)"},
        {"SetContextTextFull",
         R"("elementName": "Title", "args": [{"int": 42}])",
         {true, "42", ""},
         "Owner.Find(Title).text = 42"},
    };
    for (const auto& [name, fields, result, info] : cases) {
        EXPECT_EQ(Run(name, fields), result) << name;
        EXPECT_EQ(task->info(), info);
    }
}

TEST_F(TextTasksTest, SayWhatIsMissing) {
    const std::string noKey = "[StringTable] Could not be found (Global) $NONE\n";
    const std::string noElement = "[Context] Gone is not exist\n";
    // A missing key fails the task, but the element is still given this marker in place of the
    // text.
    const std::string marker = "<color=red>$NONE</color>";
    // A missing element does not fail them all: SimpleSetContextText and SimpleSetContextText0
    // succeed and change nothing, while SimpleSetContextText1 and SetContextTextFull fail. The
    // line is logged in all four cases, and SetContextTextFull ends it with a full stop.
    const struct {
        std::string_view task, fields;
        Result result;
    } cases[] = {
        {"SetContextText1", R"("element": {"$": "text"}, "key": "NONE", "arg1": "name")", {false, marker, noKey}},
        {"SimpleSetContextText", R"("elementName": "Title", "key": "NONE")", {false, marker, noKey}},
        {"SimpleSetContextText", R"("elementName": "Gone", "key": "PLAIN")", {true, "old", noElement}},
        {"SimpleSetContextText0", R"("elementName": "Gone", "arg0": "name")", {true, "old", noElement}},
        {"SimpleSetContextText1", R"("elementName": "Gone", "key": "ONE", "arg1": "name")", {false, "old", noElement}},
        {"SetContextTextFull",
         R"("elementName": "Gone", "key": "ONE")",
         {false, "old", "[Context] Gone is not exist.\n"}},
    };
    for (const auto& [name, fields, result] : cases) EXPECT_EQ(Run(name, fields), result) << name;

    // Neither task is given an element here, yet the missing variable is the one thing logged.
    for (const char* name : {"SetContextText2", "SimpleSetContextText2"}) {
        const Result result = Run(name, R"("key": "WIN", "arg1": "name", "arg2": "nowhere")");
        EXPECT_FALSE(result.success);
        EXPECT_EQ(result.log, "[Blackboard](Panel) Null variable founded in nowhere\n");
    }
    // Emptying the filter makes no difference to this message: the same line is expected as in the
    // table above.
    settings.logFilter = {};
    EXPECT_EQ(Run("SimpleSetContextText", R"("elementName": "Gone", "key": "PLAIN")"),
              (Result{true, "old", noElement}));
}

TEST_F(TextTasksTest, WorkOnTheElementThatIsTheirAgent) {
    onText = true;
    EXPECT_EQ(Run("SetContextText", R"("key": "PLAIN")"), (Result{true, "{0}!", ""}));
    EXPECT_EQ(task->info(), "Owner.text = Global.PLAIN");
    // With SelfContext the agent is used and elementName ignored, so "Gone" causes neither a
    // failure nor a log line.
    EXPECT_EQ(Run("SimpleSetContextText0", R"("searchingType": "SelfContext", "elementName": "Gone", "arg0": "name")"),
              (Result{true, "Ann", ""}));
    EXPECT_EQ(Run("GetContextText", R"("saveAs": {"$": "copy"})"), (Result{true, "old", ""}));
    EXPECT_EQ(board.GetValue<std::string>("copy"), "old");
    EXPECT_EQ(Run("PrintContextElement", R"("logName": "here")"), (Result{true, "old", ""}));

    onText = false;
    // The panel is no IContextText, so both tasks fail, but GetContextText says why in the log and
    // SetContextText does not.
    EXPECT_EQ(Run("GetContextText", R"("saveAs": {"$": "copy"})"),
              (Result{false, "old", "[Context] Panel is not IContextText\n"}));
    EXPECT_EQ(Run("SetContextText", R"("key": "PLAIN")"), (Result{false, "old", ""}));
}
