/*
 * Checks the components that fill a pay table page: texts with the pays, drawings of the pay
 * lines, and images of the symbols. The fixture publishes format strings through a string table
 * and puts pays into the "game" blackboard, where the components look them up. Each test then
 * builds small scenes from JSON and compares the resulting labels, colours and pictures. The pay
 * line test also runs frames, since its lines appear over time.
 */
#include <fmt/format.h>

#include "BuildScene.h"
#include "SlotWorld.h"
#include "engine/content/RawFile.h"
#include "engine/motion/TestAssets.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "slot/engine/symbols/SymbolSprite.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace {

struct PayTableTest : SlotWorld {
    PayTableTest() {
        Build(R"({"name": "Texts", "components": [
            {"type": "BlackboardHolder", "variables": {
                "PLAIN": {"string": "{0}"}, "ONE": {"string": "<{0:N0}>"}, "TWO": {"string": "{0} {1}"},
                "THREE": {"string": "{0} {1} {2}"}, "EIGHT": {"string": "{0} {7}"}}},
            {"type": "RedoDoror.StringTable", "contentBlackboard": "."}]})");
        // The second symbol of the second table pays 1,011 for one of a kind, 1,012 for two, and so on.
        SetOrCreateList(game, Name("paytables"), "Table", 2, [](Blackboard& table, size_t i) {
            SetOrCreateList(&table, Name("value"), "Symbol", 2, [i](Blackboard& symbol, size_t j) {
                List<int64_t> pays = List<int64_t>::Empty();
                // Every pay names its own place, so a wrong table, symbol or count shows up in the
                // text. Table 1, symbol 1 and k = 5 give 1000 + 10 + 5 = 1015.
                for (size_t k = 1; k <= 8; ++k) pays.push_back(static_cast<int64_t>(i * 1000 + j * 10 + k));
                SetOrCreateValue(&symbol, "value", pays);
            });
        });
        // Indexed from one of a kind: four of a kind pays the 20 at index 3.
        SetOrCreateValue(game, "scatterPays", List<int64_t>{0, 2, 5, 20, 100});
    }

    // What a text says when that component has come to it.
    std::string Show(std::string_view component, std::string_view fields) {
        // The label starts with "as before", so a component that writes nothing can be told from
        // one that writes an empty text. Doubled braces are literal ones for fmt. The label is
        // read straight after building, without a frame in between.
        return Build(fmt::format(R"({{"name": "Field", "components": [
            {{"type": "Label", "text": "as before"}}, {{"type": "RedoDoror.ContextRichText", "richText": "."}},
            {{"type": "RedoDoror.{}", "tableType": "Content", "staticField": ".", {}}}]}})",
                                 component, fields))
            .Get<Label>()
            ->GetText();
    }

    // Initialized before the constructor's body runs, which already fills it.
    Blackboard* const game = GetOrCreateBlackboard(ContentBlackboard::Get(), "game");
};

}

TEST_F(PayTableTest, TextsSayWhatTheGamePays) {
    // The index of a single pay counts from zero, so 4 is five of a kind, while pay counts begin
    // at one. Without counts, the pays for three to five of a kind are taken, as in "13 14 15". A
    // plain field leaves its placeholders alone, and an unknown key shows itself in red. Five pays
    // at once, or a single scatter pay, leave the label untouched.
    const struct {
        const char *component, *fields, *text;
    } cases[] = {
        {"StaticField", R"("key": "PLAIN")", "{0}"},
        {"StaticField", R"("key": "OTHER")", "<color=red>$OTHER</color>"},
        {"SymbolNameStaticField", R"("key": "ONE", "symbol": 7)", "<7>"},
        {"SymbolPayStaticField", R"("key": "ONE", "symbol": 1, "paytableIndex": 1, "index": 4)", "<1,015>"},
        {"SymbolPaysStaticField", R"("key": "THREE", "symbol": 1)", "13 14 15"},
        {"SymbolPaysStaticField", R"("key": "ONE", "startPayCount": 5)", "<5>"},
        {"SymbolPaysStaticField", R"("key": "EIGHT", "startPayCount": 1, "endPayCount": 8)", "1 8"},
        {"SymbolPaysStaticField", R"("key": "ONE", "startPayCount": 1, "endPayCount": 5)", "as before"},
        {"ScatterPaysStaticField", R"("key": "TWO", "payTablePath": "./game/scatterPays", "startPayCount": 4)",
         "20 100"},
        {"ScatterPaysStaticField", R"("key": "ONE", "payTablePath": "./game/scatterPays", "endPayCount": 3)",
         "as before"},
    };
    for (const auto& [component, fields, text] : cases) EXPECT_EQ(Show(component, fields), text) << fields;
}

TEST_F(PayTableTest, DrawsThePayLinesPageByPage) {
    ::Test::TestAssets assets;
    // The same three lines written in two ways. Rows gives the row for each of the five columns;
    // Cells numbers the cells row by row, row * 5 + column. Row 1 in column 3 is thus cell 8.
    assets.Add<RawFile>("Rows", "").data = "[[0, 1, 2, 1, 0], [1, 1, 1, 1, 1], [2, 2, 2, 2, 2]]";
    assets.Add<RawFile>("Cells", "").data = "[[0, 6, 12, 8, 4], [5, 6, 7, 8, 9], [10, 11, 12, 13, 14]]";
    std::string segments, names;
    for (int i = 0; i < 15; ++i) {
        // One image for each of the 5 * 3 cells, named by its index, so that the lit ones can be
        // listed by name.
        segments += fmt::format(R"({}{{"name": "{}", "components": [{{"type": "Image"}}]}})", i ? ", " : "", i);
        names += fmt::format(R"({}"{}")", i ? ", " : "", i);
    }
    const struct {
        const char *kind, *json;
    } cases[] = {{"PayTableLineSegments", R"("json": "Rows",)"}, {"PayTableLineByCellSegments", R"("json": "Cells",)"}};
    for (const auto& [kind, json] : cases) {
        Content content("test", &assets);
        // Page indices count from one and include the end, so the first page takes two lines and
        // the second takes one. The template is inactive and stands at (3, 4), a place its copies
        // have to keep.
        const SceneObject& table = BuildSceneObject(Json::Parse(fmt::format(R"({{"name": "Pay Table", "components": [
                {{"type": "RedoDoror.PayTableRuntimeBuilder", {} "prefab": "Line", "color": [1, 0, 0, 1], "pages": [
                    {{"beginIndex": 1, "endIndex": 2, "target": "First"}},
                    {{"beginIndex": 3, "endIndex": 3, "target": "Second"}}]}}], "children": [
                {{"name": "First"}}, {{"name": "Second"}},
                {{"name": "Line", "active": false, "at": [3, 4], "components": [
                    {{"type": "RedoDoror.{}", "number": "Number", "segments": [{}]}}], "children": [
                    {{"name": "Number", "components": [{{"type": "Label"}}]}}, {}]}}]}})",
                                                                            json, kind, names, segments)),
                                                    nullptr, content);
        // Stops here when the JSON was not read completely, since the checks below would then fail
        // for misleading reasons.
        ASSERT_EQ(content.GetFaults(), 0);
        const auto lines = [&](const char* page) { return table.Find(page)->GetChildren(); };
        // 49 frames make 0.49 seconds, just short of the half second after which the first page
        // appears.
        for (int i = 0; i < 49; ++i) world.Frame(0.01);
        EXPECT_EQ(lines("First").size(), 0u);
        // Leaves a few frames of room, because sums of 0.01 need not reach the limit exactly. From
        // there on, each frame brings one page.
        for (int i = 0; i < 5 && lines("First").empty(); ++i) world.Frame(0.01);
        ASSERT_EQ(lines("First").size(), 2u);
        EXPECT_EQ(lines("Second").size(), 0u);
        world.Frame(0.01);
        ASSERT_EQ(lines("Second").size(), 1u);

        std::string shown;
        for (const SceneObject* const line :
             {lines("First")[0].get(), lines("First")[1].get(), lines("Second")[0].get()}) {
            // Writes each line as its name, its number and the segments that took the builder's
            // colour, so one string covers both pages.
            shown += line->name + " " + line->Find("Number")->Get<Label>()->GetText() + ":";
            for (int i = 0; i < 15; ++i)
                if (line->Find(std::to_string(i))->Get<Image>()->color == Color{1, 0, 0, 1})
                    shown += " " + std::to_string(i);
            shown += "\n";
            EXPECT_EQ(line->transform.position.x, 3) << "as it stands in the template";
        }
        // Segments run column by column, column * 3 + row, in both cases. Cell 6 is column 1, row
        // 1 and lights segment 4; cell 8 is column 3, row 1 and lights segment 10.
        EXPECT_EQ(shown, "Line 1 1: 0 4 8 10 12\nLine 2 2: 1 4 7 10 13\nLine 3 3: 2 5 8 11 14\n") << kind << json;
    }
}

TEST_F(PayTableTest, ImagesShowTheMachinesSymbols) {
    Picture seven, gold;
    SceneObject& data = Build(R"({"name": "Data", "components": [{"type": "BlackboardHolder"},
        {"type": "RedoDoror.SymbolSprite"}, {"type": "RedoDoror.ContentCustomData", "symbolSprite": "."}]})");
    // Index 0 is left empty, so a component that ignored its "symbol": 1 would show no picture.
    data.Get<SymbolSprite>()->sprites = {nullptr, &seven};
    Blackboard::Of(data)->SetValue("golden", List<Ref<Picture>>{nullptr, &gold});
    const auto show = [](std::string_view component) {
        return Build(fmt::format(R"({{"name": "Picture", "components": [{{"type": "Image"}},
            {{"type": "RedoDoror.ContextImage", "image": "."}}, {{"type": "RedoDoror.{}", "image": ".", "symbol": 1}}]}})",
                                 component))
            .Get<Image>()
            ->GetPicture();
    };
    EXPECT_EQ(show("SymbolStaticImage"), &seven);
    // The argument closes the quotes of the type and opens another field, so the format puts
    // "blackBoardKey": "golden" into the same component.
    EXPECT_EQ(show(R"(SymbolBBImage", "blackBoardKey": "golden)"), &gold);
}
