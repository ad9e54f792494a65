/*
 * Builds one picture for each pay line by cloning a prefab under the target of its page. The first
 * frame starts Build, which waits, parses all the lines from the JSON file once and then adds them
 * page by page. The clone's IPayTableLineSegments does the drawing.
 */
#include "blackboard/BlackboardTree.h"
#include "blackboard/BlackboardUtils.h"
#include "engine/content/RawFile.h"
#include "engine/object/SceneObject.h"
#include "slot/engine/paytable/PayTableLineSegments.h"

namespace RedoDoror {

namespace {

// Makes the pictures of the pay lines when the machine has just opened, a page a frame.
class PayTableRuntimeBuilder : public Component {
    OBJECT(PayTableRuntimeBuilder)

    struct Page {
        RECORD(Page)

        int beginIndex = 0, endIndex = 0;  // its first and its last line, counted from 1
        Ref<SceneObject> target;           // they go below it
    };

    Ref<RawFile> json;  // the lines
    Ref<SceneObject> prefab;
    Color color;
    std::vector<Page> pages;

    void OnFirstFrame() override { Build(); }

private:
    using PayLines = std::vector<List<int>>;

    Routine Build() {
        co_await Seconds(0.5f);
        const PayLines payLines = Parse(*json);
        for (size_t page = 0; page < pages.size(); ++page) {
            // The first page follows the parsing in the same frame, and each later one waits a
            // frame, which spreads the cost of cloning.
            if (page > 0) co_await NextFrame();
            // Both ends are included, and line numbers are one above the list's indices: a page
            // from 11 to 20 takes payLines 10 to 19. A number outside the file's lines makes at()
            // throw, which ends the build.
            for (int line = pages[page].beginIndex; line <= pages[page].endIndex; ++line)
                AddLine(line, payLines.at(line - 1), *pages[page].target);
        }
    }

    void AddLine(int number, const List<int>& payLine, SceneObject& target) const {
        SceneObject& line = Clone(*prefab, &target);
        line.name = "Line " + std::to_string(number);
        // The prefab must carry a component that implements IPayTableLineSegments.
        line.Get<IPayTableLineSegments>()->SetPayLine(number, payLine, color);
    }

    static PayLines Parse(const RawFile& file) {
        PayLines payLines;
        Content content(file.name);
        TypeOf<PayLines>().Read(&payLines, Json::Parse(file.data), content);
        return payLines;
    }
};
DESCRIBE_RECORD(PayTableRuntimeBuilder::Page, FIELDS(beginIndex, endIndex, target))
DESCRIBE(PayTableRuntimeBuilder, Component, FIELDS(json, prefab, color, pages))

}

}
