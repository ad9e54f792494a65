/*
 * Checks the calculators of wins against decks written as text, first by single examples and at
 * the end by random decks. SetDeck turns the text into a deck, Make builds a calculator from JSON
 * and adds the common fields that it knows, and Run executes it and fetches the wins from the
 * blackboard. Wins does these steps in a row and writes the result as text, which Check compares.
 * The random test pays the same decks by a second, simple set of rules and compares the totals.
 * The deck, the pay tables and the lines are shared through the slot and the content blackboard,
 * so the deck has to be set before a calculator runs.
 */
#include <fmt/format.h>

#include <functional>
#include <map>

#include "core/random/RandomUtils.h"
#include "engine/base/Random.h"
#include "graph/tasks/ActionTask.h"
#include "slot/SlotWorld.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SymbolWin.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace {

// The symbols by their index: W is wild, B and C are bars, S is a seven, T a scatter. X stands in the pay table for any
// bars. A small letter is the same symbol with a multiplier of 2, and # a cell that is out of play.
constexpr std::string_view SYMBOLS = "WADBCSTX#";
// Entry n - 1 is for n symbols. The value is multiplied by the bet of a line: three A have 10 and
// earn 20.
const std::vector<std::vector<int64_t>> PAYS = {
    {0, 9, 30, 100, 500},  // W
    {0, 2, 10, 20, 50},    // A
    {0, 1, 5, 15, 40},     // D
    {0, 2, 8, 16, 30},     // B
    {0, 2, 8, 16, 30},     // C
    {1, 4, 20, 60, 300},   // S
    {0, 0, 0, 0, 0},       // T
    {0, 0, 4, 12, 20},     // X
};
// Without the check a count of 0 would wrap around to a huge index. # has no row in the table, so
// callers have to keep it out.
int64_t Pay(char symbol, size_t count) { return count == 0 ? 0 : PAYS[SYMBOLS.find(symbol)][count - 1]; }

// A row is a text with a symbol for each reel.
using Rows = std::vector<std::string>;

// A slot of five reels. The bet of a line is 2, and the bet of all 20.
struct WinsTest : SlotWorld {
    WinsTest() {
        using enum SymbolAttribute;
        // In the order of SYMBOLS: B and C share Bar, and the last one, Reject, is what takes a
        // cell out of play.
        slot.symbolMask.mask = {Wild, {}, {}, Bar, Bar, Seven, Scatter1, {}, Reject};
        // Five places that accept a bar of either kind pay as symbol 7, which is X.
        slot.mixedLineWinInfos = {{7, {Bar, Bar, Bar, Bar, Bar}}};
        SetList("payTable", PAYS);
        // The single line is for decks of one row, the five lines for decks of three.
        SetList<int>("line", {{0, 0, 0, 0, 0}});
        SetList<int>("lines", LINES);
        SetList<int>("cells", {{0, 1, 2, 3, 4}});
        SetList<int>("linesByCell", LINES_BY_CELL);
        // CalcLineWin fails when there is no spin to credit.
        GetOrCreateBlackboard(&content, "spin");
    }

    template <class T>
    void SetList(std::string_view name, const std::vector<std::vector<T>>& lists) {
        // Each inner list becomes a blackboard of its own with the numbers under "value".
        SetOrCreateList<std::vector<T>>(
            &content, name, List(lists),
            [](Blackboard& element, const std::vector<T>& list) { SetOrCreateValue(&element, "value", List(list)); });
    }

    void SetDeck(const Rows& rows) {
        slot.deck = Shared(Deck());
        slot.deck->deck = List<SymbolList>::Empty();
        slot.deck->hitMap = List<List<bool>>::Empty();
        // The text is by row and the deck by reel, so the reels are the outer loop. The first row
        // gives their number, which means that there has to be one and that the others must be as
        // long.
        for (size_t reel = 0; reel < rows[0].size(); ++reel) {
            // A fresh map with no cell marked, so marks found later come from the run on this
            // deck.
            slot.deck->hitMap.push_back(List(std::vector<bool>(rows.size())));
            slot.deck->deck.push_back(SymbolList::Empty());
            for (const std::string& row : rows) {
                // Small letters are looked up as capitals, and their case is used for the
                // multiplier below.
                const int index = static_cast<int>(SYMBOLS.find(static_cast<char>(std::toupper(row[reel]))));
                // A # gets the number of the wild but the mask of index 8, Reject. A calculator
                // that went by the number alone would take it for a wild.
                const Shared symbol(SymbolInfo{.symbol = row[reel] == '#' ? 0 : index,
                                               .multiplier = std::islower(row[reel]) ? 2 : 1,
                                               .mask = slot.symbolMask.GetMask(index)});
                slot.deck->deck.back().push_back(symbol);
            }
        }
    }

    // The task with what each calculator needs of these.
    Owned<ActionTask> Make(std::string_view type, std::string fields, std::string_view lines) {
        const std::string name = fmt::format("Korvane.Tasks.Actions.Contents.{}", type);
        const Class* const described = Class::Find(name);
        // A wrong name of a calculator should stop the test here rather than look like a run
        // without wins.
        if (!described) throw std::runtime_error(name);
        const std::pair<std::string_view, std::string> common[] = {
            {"column", "5"},
            {"row", lines == "line" ? "1" : "3"},
            {"reelCount", lines == "line" ? "5" : "15"},
            {"betCredit", "20"},
            {"baseWager", "10"},
            {"payTable", R"({"$": "payTable"})"},
            {"notMultiplied", "[false, false, false, false, false, false, false, false]"},
            {"payLine", fmt::format(R"({{"$": "{}"}})", lines)},
            {"payLineByCell", fmt::format(R"({{"$": "{}"}})", lines == "line" ? "cells" : "linesByCell")},
            {"saveAs", R"({"$": "wins"})"},
        };
        // A field is added if the class has it and the caller hasn't named it. The search is for
        // the quoted name anywhere in the text, so the caller's own value wins.
        for (const auto& [field, value] : common)
            if (described->FindField(field) && fields.find(fmt::format("\"{}\"", field)) == std::string::npos)
                fields += fmt::format(R"({}"{}": {})", fields.empty() ? "" : ", ", field, value);
        Content graph("graph.json");
        Owned<ActionTask> task;
        const std::string json = fmt::format(R"({{"type": "{}", {}}})", name, fields);
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(json), graph);
        // A field that can't be read counts as a fault, so a bad case is noticed before the task
        // runs.
        EXPECT_EQ(graph.GetFaults(), 0) << json;
        return task;
    }

    std::vector<SymbolWin> Run(ActionTask& task) {
        // Otherwise a task that saves nothing would seem to have the wins of the run before.
        content.RemoveVariable("wins");
        EXPECT_EQ(task.Execute(nullptr, &content), Status::Success);
        const Variable* const wins = content.GetVariable("wins");
        if (!wins) return {};
        // Some calculators save one win and others a list, and callers get a list for both.
        if (wins->Is<SymbolWin>()) return {wins->Get<SymbolWin>()};
        return *wins->Get<List<SymbolWin>>();
    }

    // "A3 012 20": three A on the first reels earn 20. Where there are more rows the cells are named by both numbers. A
    // multiplier follows, and - for a win from right to left.
    std::string Wins(std::string_view type, const Rows& rows, const std::string& fields = "") {
        // Sets the deck anew for each call. One row selects "line" and more rows "lines", which
        // also decides the row and stop counts in Make.
        SetDeck(rows);
        std::string text;
        for (const SymbolWin& win : Run(*Make(type, fields, rows.size() == 1 ? "line" : "lines"))) {
            text += fmt::format("{}{}{} ", text.empty() ? "" : ", ", SYMBOLS[win.symbolIndex], win.hitCount);
            for (const Cell& cell : win.cells)
                text += rows.size() == 1 ? fmt::to_string(cell.column) : fmt::format("{}{}.", cell.column, cell.row);
            text += fmt::format(" {}", win.earnCredit);
            if (win.multiplier != 1) text += fmt::format(" x{}", win.multiplier);
            if (win.direction < 0) text += " -";
        }
        return text;
    }

    struct Case {
        const char* type;
        Rows rows;
        const char* fields;
        const char* wins;
    };
    // The type and the deck go into the message, as the cases of one test share a line number. An
    // empty text is expected where nothing is won.
    void Check(const std::vector<Case>& cases) {
        for (const auto& [type, rows, fields, wins] : cases)
            EXPECT_EQ(Wins(type, rows, fields), wins)
                << type << " of " << fmt::to_string(fmt::join(rows, "/")) << fields;
    }

    // For each reel the row that the line crosses. The order matters, as LINES_BY_CELL lists the
    // same lines.
    static inline const std::vector<std::vector<int>> LINES{
        {0, 0, 0, 0, 0}, {1, 1, 1, 1, 1}, {2, 2, 2, 2, 2}, {0, 1, 2, 1, 0}, {2, 1, 0, 1, 2}};
    // The same lines by cell number, row * 5 + reel: the fourth has rows 0, 1, 2, 1, 0, which
    // gives 0, 6, 12, 8, 4.
    static inline const std::vector<std::vector<int>> LINES_BY_CELL{
        {0, 1, 2, 3, 4}, {5, 6, 7, 8, 9}, {10, 11, 12, 13, 14}, {0, 6, 12, 8, 4}, {10, 6, 2, 8, 14}};

    // The order of these members matters: the slot data is added to the game, and the list in the
    // last one points to the slot.
    Blackboard& content = *ContentBlackboard::Get();
    SceneObject& game = SceneObject::Create("Game");
    SlotData& slot = game.Add<SlotData>();
    ContentCustomData& data =
        game.Add<ContentCustomData>([&](ContentCustomData& data) { data.slotDataList = {&slot}; });
};

}

TEST_F(WinsTest, LinesPayFromTheirStart) {
    const char* const bothWays = R"("bidirectional": true)";
    // The better reading of a line wins: WWAAD pays 20 * 2 as four A, but WWDAA pays 9 * 2 as two
    // wilds, since three D give only 5 * 2. The masks go by symbol, so A, with false, isn't paid
    // from the right in DDAAA. Multipliers are multiplied, 2 * 2 * 2 * 3 = 24, or added, 2 + 2 + 2
    // = 6. The wild factor counts once for two wilds. BBCSS pays more as three bars, 4 * 2, than
    // as two B, 2 * 2.
    Check({
        {"CalcLineWin", {"WWAAD"}, "", "A4 0123 40"},
        {"CalcLineWin", {"WWDDA"}, "", "D4 0123 30"},
        {"CalcLineWin", {"WWDAA"}, "", "W2 01 18"},
        {"CalcLineWin", {"AWAWA"}, "", "A5 01234 100"},
        {"CalcLineWin", {"AA#AA"}, "", "A2 01 4"},
        {"CalcLineWin", {"#WAAA"}, "", ""},
        {"CalcLineWin", {"AAAAA"}, bothWays, "A5 01234 100, A5 43210 100 -"},
        {"CalcLineWin", {"AAAAA"}, R"("bidirectional": true, "excludeMaxLine": true)", "A5 01234 100"},
        {"CalcLineWin",
         {"DDAAA"},
         R"("bidirectional": true, "checkAll": false, "masks": [true, false, true])",
         "D2 01 2"},
        {"CalcLineWin", {"AAATT"}, R"("multiplier": 3, "symbolMultipliers": [1, 2])", "A3 012 480 x24"},
        {"CalcLineWin", {"AAATT"}, R"("symbolMultipliers": [1, 2], "MultiplierOperation": "Add")", "A3 012 120 x6"},
        {"CalcLineWin", {"AAATT"}, R"("MultiplierOperation": "Add")", "A3 012 20"},
        {"CalcLineWin", {"WWAAD"}, R"("wildFactor": 2)", "A4 0123 80 x2"},
        {"CalcLineWin", {"AAADD"}, R"("wildFactor": 2)", "A3 012 20"},
        {"CalcLineWin1", {"aaATT"}, "", "A3 012 80 x4"},
        {"CalcLineWin1", {"DaAAD"}, R"("column": 3, "columnOffset": 1)", "A3 123 40 x2"},

        {"CalcMixedLineWin", {"BCBSS"}, "", "X3 012 8"},
        {"CalcMixedLineWin", {"WBCWB"}, "", "X5 01234 40"},
        {"CalcMixedLineWin", {"BBCSS"}, "", "X3 012 8"},
        {"CalcMixedLineWin", {"BBBCS"}, "", "X4 0123 24"},
        {"CalcMixedLineWin", {"WWBCS"}, "", "X4 01 24"},
        {"CalcMixedLineWin", {"WWBSS"}, "", "W2 01 18"},
        {"CalcMixedLineWin", {"B#CBB"}, "", ""},
        {"CalcMixedLineWin", {"SSCBB"}, bothWays, "S2 01 8, X3 432 8 -"},
        {"CalcMixedLineWinWithMultiplier", {"bcBSS"}, "", "X3 012 32 x4"},
        {"CalcMixedLineWinWithMultiplier", {"bcBSS"}, R"("MultiplierOperation": "Add")", "X3 012 32 x4"},

        {"CalcLineWinByCell", {"WWAAD"}, "", "A4 0123 40"},
        {"CalcLineWinByCell", {"WBCTT"}, "", "X3 012 8"},
        {"CalcLineWinByCell", {"#AAAA"}, "", ""},
        {"CalcLineWinByCell", {"aAAAT"}, R"("multiplierOperation": "Add")", "A4 0123 200 x5"},
        {"CalcLineWinByCell", {"AaTTT"}, R"("multiplierOperation": "Add")", "A2 01 8 x2"},
    });
}

TEST_F(WinsTest, ClassicLinesPayForPatternsAndNumbers) {
    // Pays just in the last place, for five symbols, and the same goes for the next table. The
    // unusual values 25 and 7 show in the results which table was used.
    SetList<int64_t>("specials", {{0, 0, 0, 0, 25}});
    SetList<int64_t>("anyMixes", {{0, 0, 0, 0, 7}});
    // The special pay is a pattern by place, seven, seven, bar and two of anything. The mixed pay
    // asks for one seven and two bars in whatever places.
    const std::string pays = R"("specialPay": [["Seven", "Seven", "Bar", 0, 0]], "specialPayTable": {"$": "specials"},
        "anyMixedPay": [[{"mask": "Seven", "symbolCount": 1}, {"mask": "Bar", "symbolCount": 2}]],
        "anyMixedPayTable": {"$": "anyMixes"})";
    const std::string bothWays = pays + R"(, "bidirectional": true, "excludeMaxLine": true)";
    const std::string lists = pays + R"(, "symbolMultipliers": [1, 1, 1, 1, 1, 2], "subSymbolMultipliers": [1, 3])";
    // SSBAD fits the pattern and earns 25 * 2, and a multiplier on its bar changes nothing. ABDSC
    // has a seven and two bars and earns 7 * 2, with the cells in the order of the pattern: 3,
    // then 1 and 4. ABBSC has a bar too many and gets nothing. Three S with a multiplier of 2 each
    // earn 40 * 8 = 320.
    Check({
        {"CalcClassicLineWin", {"SSBAD"}, pays.c_str(), "S5 01234 50"},
        {"CalcClassicLineWin1", {"SSbAD"}, pays.c_str(), "S5 01234 50"},
        {"CalcClassicLineWin1", {"sssAD"}, pays.c_str(), "S3 012 320 x8"},
        {"CalcClassicLineWin", {"ABDSC"}, pays.c_str(), "A5 314 14"},
        {"CalcClassicLineWin", {"ABBSC"}, pays.c_str(), ""},
        {"CalcClassicLineWin", {"ABDSC"}, bothWays.c_str(), "A5 314 14"},
        {"CalcClassicLineWin", {"SSSAD"}, lists.c_str(), "S3 012 320 x8"},
    });
    SetDeck({"SSSAD"});
    // The S on the second reel now carries sub-symbol 1, whose multiplier is 3. It counts 2 * 3 =
    // 6 between two others of 2, so the win has 24.
    slot.deck->deck[1][0]->subSymbol = Shared(SubSymbolInfo{1});
    EXPECT_EQ(Run(*Make("CalcClassicLineWin", lists, "line")).at(0).multiplier, 2 * 6 * 2);
}

TEST_F(WinsTest, SomeLinesPayAnywhere) {
    const char* const scatters =
        R"("payTable": [0, 5, 10, 20, 50], "symbolMask": "Scatter1", "symbolIndex": 6, "symbolCount": 2)";
    // Three scatters have no credit but ten free spins, which is enough for a win of 0 to be
    // listed. One scatter has neither and gives no win.
    const char* const freeSpins =
        R"("payTable": [0, 5, 0, 20, 50], "symbolMask": "Scatter1", "freeSpinCounts": [0, 5, 10, 15, 20],
        "bidirectional": true, "saveAsTotalFreeSpinCount": {"$": "freeSpins"})";
    // CalcAdjacentLineWin finds a run anywhere but lets no wild stand in, and the first of two
    // equal runs is taken. CalcDiscontinuousLineWin counts a symbol over gaps: ADAWD has three A.
    // Two wilds pay in WDTTW, as 9 is more than the 5 of three D, yet a line of nothing but wilds
    // pays nothing. An ignored attribute removes the sevens, so DD#SS pays D with 1 * 2 * 3 * 3 =
    // 18.
    Check({
        {"CalcAdjacentLineWin", {"DAAAD"}, "", "A3 123 20"},
        {"CalcAdjacentLineWin", {"AADAA"}, "", "A2 01 4"},
        {"CalcAdjacentLineWin", {"AWAWA"}, "", ""},
        {"CalcAdjacentLineWin", {"AA#AA"}, "", "A2 01 4"},
        {"CalcAdjacentLineWin",
         {"DD#SS"},
         R"("ignoreSymbolAttribute": "Seven", "symbolMultipliers": [1, 1, 3])",
         "D2 01 18 x9"},

        {"CalcDiscontinuousLineWin", {"ADAWD"}, "", "A3 023 20"},
        {"CalcDiscontinuousLineWin", {"BCBWC"}, "", "B3 023 16"},
        {"CalcDiscontinuousLineWin", {"WWWWW"}, "", ""},
        {"CalcDiscontinuousLineWin", {"WDTTW"}, "", "W2 04 18"},
        {"CalcDiscontinuousLineWin", {"AWAAA"}, R"("excludeMaxLine": true)", ""},
        {"CalcDiscontinuousLineWin", {"SAAAT"}, R"("ignoreSymbolAttribute": "Seven")", "A3 123 20"},

        {"CalcMixedScatterLineWin", {"AWADW"}, "", "A4 0124 40"},
        {"CalcMixedScatterLineWin", {"WWWWW"}, "", ""},
        {"CalcMixedScatterLineWin", {"BTCTB"}, "", "X3 024 8"},
        {"CalcMixedScatterLineWin",
         {"ATATA"},
         R"("multiplier": 3, "symbolMultipliers": [1, 2, 1, 1, 1, 1, 1])",
         "A3 024 160 x24"},
        {"CalcMixedScatterLineWin",
         {"ATATA"},
         R"("symbolMultipliers": [1, 2, 1, 1, 1, 1, 1], "notMultiplied": [false, true, false, false, false, false, false, false])",
         "A3 024 20"},

        {"CalcScatterLineWin", {"TTATT"}, freeSpins, "T2 01 10, T2 43 10 -"},
        {"CalcScatterLineWin", {"TTTAA"}, freeSpins, "T3 012 0"},
        {"CalcScatterLineWin", {"TAAAA"}, freeSpins, ""},
        {"CalcScatterAdjacentLineWin", {"TATTT"}, scatters, "T3 234 20"},
        {"CalcScatterAdjacentLineWin", {"TTATT"}, scatters, "T2 01 10"},
        {"CalcScatterAdjacentLineWin", {"TATAT"}, scatters, ""},
    });
    // The last scatter run had one T. The total is written in each run, also when it is 0, so an
    // old number can't remain.
    EXPECT_EQ(FindValue<int>("./freeSpins"), 0) << "of the last run";
    Wins("CalcScatterLineWin", {"TTATT"}, freeSpins);
    // Two scatters from each side bring 5 + 5.
    EXPECT_EQ(FindValue<int>("./freeSpins"), 10);
}

TEST_F(WinsTest, ReelsPayForEachWayThroughThem) {
    const char* const bothWays = R"("bidirectional": true, "excludeMaxWay": true)";
    // For CalcWayWin a wild itself counts every symbol, so such games don't pay it.
    SetList<int64_t>("symbolPays", {{0, 0, 0, 0, 0}, PAYS[1], PAYS[2]});
    const std::string symbols = R"("payTable": {"$": "symbolPays"})";
    const std::string multiplied = symbols + R"(, "useSymbolInfoMultiplier": true)";
    // The ways are the product of the matching cells on each reel: 2 * 1 * 3 = 6 for three A, so 6
    // * 10 * 2 = 120. In the first case the second reel has no A, and a single reel pays nothing.
    // With excludeMaxWay a full width of A is paid once, while AAADD pays its A from the left and
    // its D from the right.
    Check({
        {"CalcWayWin", {"ADASS", "ASAST", "TTATT"}, symbols.c_str(), ""},
        {"CalcWayWin", {"AAASS", "ASAST", "TTATT"}, symbols.c_str(), "A3 00.01.10.20.21.22. 120"},
        {"CalcWayWin", {"TWTSS", "ASAST", "TTTTT"}, symbols.c_str(), "A3 01.10.21. 20"},
        {"CalcWayWin", {"aaAST", "TTTTT", "TTTTT"}, multiplied.c_str(), "A3 00.10.20. 80 x4"},
        {"CalcWayWin", {"ADTTT"}, "", "W5 01234 1000"},
        {"CalcWayWinWithWildPay", {"WWWTT", "TTTTT", "TTTTT"}, "", "W3 00.10.20. 60"},
        {"CalcWayWinWithWildPay", {"AwATT", "TTTTT", "TTTTT"}, "", "A3 00.10.20. 40 x2"},
        {"CalcWayWinWithWildPay", {"AAAAA", "TTTTT", "TTTTT"}, bothWays, "A5 00.10.20.30.40. 100"},
        {"CalcWayWinWithWildPay", {"AAADD", "TTTTT", "TTTTT"}, bothWays, "A3 00.10.20. 20, D2 40.30. 2 -"},
    });
}

TEST_F(WinsTest, SymbolsPayByTheirNumber) {
    // The table ends at three symbols, so four scatters are paid like three, though the win keeps
    // all four cells.
    const std::string scatter = R"("payTable": [0, 2, 5], "symbolMask": "Scatter1", "symbolIndex": 6)";
    const std::string everywhere = scatter + R"(, "continuous": true)", counted = scatter + R"(, "symbolCount": 3)";
    // The unit of the bet is the bet credit divided by the base wager: 20 / 1 here instead of the
    // usual 20 / 10 = 2.
    const std::string withWilds = scatter + R"(, "includeWild": true)", wholeBet = scatter + R"(, "baseWager": 1)";
    const char* const listed = R"("symbolIndices": [2, 1])";
    // CalcScatterWin pays the whole bet, 2 * 20 = 40 for two, and the spots and ways pay the unit,
    // 2 * 2 = 4. Without "continuous" counting ends at the first gap, so TTATA has two, and with
    // it three. Spots are counted row by row. A symbolCount of 3 lists a win of 0 for three and
    // none for two. The ways multiply as before: 2 * 1 * 3 * 5 * 2 = 60. A wild counts for each
    // listed symbol in CalcSpotWin.
    Check({
        {"CalcScatterWin", {"TTATA"}, scatter.c_str(), "T2 01 40"},
        {"CalcScatterWin", {"TTATA"}, everywhere.c_str(), "T3 013 100"},
        {"CalcScatterWin", {"TTTTA"}, scatter.c_str(), "T3 0123 100"},
        {"CalcScatterWin", {"AAAAA"}, scatter.c_str(), ""},
        {"CalcScatterWin", {"TTTAA"}, counted.c_str(), "T3 012 0"},
        {"CalcScatterWin", {"TTAAA"}, counted.c_str(), ""},
        {"CalcScatterSpotWin", {"TTAAA", "TAAAA", "AAAAA"}, scatter.c_str(), "T2 00.10. 4"},
        {"CalcScatterSpotWin", {"TTAAA", "TAAAA", "AAAAA"}, everywhere.c_str(), "T3 00.10.01. 10"},
        {"CalcScatterDiscontinuousWayWin", {"TATAT", "TAAAT", "AAAAT"}, scatter.c_str(), "T3 00.01.20.40.41.42. 60"},
        {"CalcScatterDiscontinuousWayWin", {"TATAA"}, wholeBet.c_str(), "T2 02 40"},
        {"CalcScatterDiscontinuousWayWin", {"TAWAA"}, withWilds.c_str(), "T2 02 4"},
        {"CalcScatterDiscontinuousWayWin", {"WAWAA"}, withWilds.c_str(), "T0 02 0"},
        {"CalcSpotWin", {"ADTTT", "TTWTT", "TTTTA"}, listed, "A3 00.21.42. 20, D2 10.21. 2"},
    });
}

TEST_F(WinsTest, NeighboursPayTheValuesThatTheyCarry) {
    SetDeck({"AADDD", "AASTS", "DSDSD"});
    const int values[] = {2, 0, -1, 3};
    // Fills the square of A reel by reel: 2 and 0 on the first, -1 and 3 on the second.
    for (int i = 0; i < 4; ++i)
        slot.deck->deck[i / 2][i % 2]->customData = Dictionary<std::string, Value>{{"value", values[i]}};
    const auto task = Make("CalcMatchScatterWin", R"("matchCount": 4, "customDataKey": "value")", "lines");
    const auto wins = Run(*task);
    ASSERT_EQ(wins.size(), 1u) << "neither the three in a row nor those that only touch at a corner";
    // The bet of 2 times the sum of the positive values. The 0 and the -1 add nothing and take
    // nothing away.
    EXPECT_EQ(wins[0].earnCredit, 2 * (2 + 3));
    // The cells are listed going around the square, not row by row.
    const std::vector<Cell> cells{{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    EXPECT_EQ(*wins[0].cells, cells);

    // A cell of the match without the key makes the task fail, rather than count as 0.
    slot.deck->deck[0][0]->customData = {};
    EXPECT_EQ(task->Execute(nullptr, &content), Status::Failure);
}

TEST_F(WinsTest, SpotsAreGroupedBySymbol) {
    SetDeck({"BTTTW", "TTBTT", "TTBTT"});
    const auto groups = [&](const char* fields) {
        // The fields of the caller come first, so there has to be at least one before the comma.
        Run(*Make("UpdateSpotWin", std::string(fields) + R"(, "saveAsAddedSymbolList": {"$": "groups"},
            "saveAsSymbolIndices": {"$": "found"})",
                  "lines"));
        std::string text;
        for (const int index : FindValue<List<int>>("./found")) text += SYMBOLS[index];
        for (const List<Cell>& group : FindValue<List<List<Cell>>>("./groups")) {
            text += ' ';
            for (const Cell& cell : group) text += fmt::format("{}{}.", cell.column, cell.row);
        }
        return text;
    };
    // The symbolCount of 5 limits the search to the indices 0 to 4: T, with index 6, fills eleven
    // cells and isn't found. B has three cells and the wild at 40, which makes the four that are
    // needed.
    EXPECT_EQ(groups(R"("symbolCount": 5, "minimumSymbolCount": 4)"), "B 00.40.21.22.");
    // The given indices set the order of the groups. Neither C nor D is on the deck, so the wild
    // is the one cell of each.
    EXPECT_EQ(groups(R"("symbolCount": 5, "minimumSymbolCount": 1, "symbolIndices": [4, 2])"), "CD 40. 40.");
    // As an overlay the wild is left out, and B is down to its own three cells.
    slot.deck->deck[4][0]->mask = SymbolAttribute::Wild | SymbolAttribute::Overlay;
    EXPECT_EQ(groups(R"("symbolCount": 5, "minimumSymbolCount": 3, "ignoreOveray": true)"), "B 00.21.22.");
}

// Where the wins go, what they are credited to, and whether the cells are marked.
TEST_F(WinsTest, WinsGoToTheSpinOrToTheGraph) {
    const char* const scatter = R"("payTable": [0, 2, 5, 9, 9], "symbolMask": "Scatter1")";
    const char* const unlimited = R"("payTable": [0, 2, 5, 9, 9], "symbolMask": "Scatter1", "symbolCount": {"$": ""})";
    const char* const freeSpins =
        R"("payTable": [0, 2, 5, 9, 9], "symbolMask": "Scatter1", "freeSpinCounts": [1, 1, 1, 1, 1])";
    // Each case has the calculator, the deck, its fields, the list in the spin that gets the wins
    // or null for none, the credit of the spin and whether cells are marked in the hit map. A
    // losing CalcLineWin still leaves a winList there, though an empty one.
    // CalcLineWinWithoutApply marks cells but credits nothing, and CalcScatterWin credits 2 * 20
    // without a list.
    const std::tuple<const char*, const char*, const char*, const char*, int64_t, bool> cases[] = {
        {"CalcLineWin", "AAATT", "", "winList", 20, true},
        {"CalcLineWin", "TTAAA", "", "winList", 0, false},
        {"CalcLineWinWithoutApply", "AAATT", "", nullptr, 0, true},
        {"CalcLineWinByCell", "AAATT", "", nullptr, 0, true},
        {"CalcAdjacentLineWin", "AAATT", "", "winList", 20, true},
        {"CalcAdjacentLineWin", "AAATT", R"("creditPath": "")", nullptr, 0, true},
        {"CalcAdjacentLineWin", "ADADA", "", nullptr, 0, false},
        {"CalcMixedScatterLineWin", "AAATT", "", "winList", 20, false},
        {"CalcScatterLineWin", "TTAAA", freeSpins, "scatterWinList", 4, false},
        {"CalcScatterLineWin", "TAAAA", freeSpins, nullptr, 0, false},
        {"CalcScatterAdjacentLineWin", "ATTAA", scatter, "winList", 4, false},
        {"CalcScatterWin", "TTAAA", scatter, nullptr, 40, false},
        {"CalcScatterWin", "TTAAA", unlimited, nullptr, 40, false},
        {"CalcWayWinWithWildPay", "AAATT", "", "winList", 20, true},
    };
    for (const auto& [type, row, fields, list, credit, marks] : cases) {
        Blackboard& spin = *GetOrCreateBlackboard(&content, "spin");
        // The lists and the credit of the case before would otherwise be taken for those of this
        // one.
        spin.Clear();
        Wins(type, {row}, fields);
        const std::string what = std::string(type) + " of " + row;
        EXPECT_EQ(spin.GetValue<int64_t>("earnCredit"), credit) << what;
        for (const char* name : {"winList", "scatterWinList"}) {
            // Both names are looked at in each case, so wins in the wrong list are noticed too.
            const bool isThere = list && std::string_view(list) == name;
            EXPECT_EQ(spin.GetVariable(name) != nullptr, isThere) << what;
            if (!isThere) continue;
            EXPECT_EQ(spin.GetValue<List<SymbolWin>>(name), FindValue<List<SymbolWin>>("./wins")) << what;
        }
        const auto marked = [](const List<bool>& reel) { return reel.Contains(true); };
        EXPECT_EQ(std::any_of(slot.deck->hitMap.begin(), slot.deck->hitMap.end(), marked), marks) << what;
    }
    // Without a spin there is nothing to credit, and the task has to fail although the deck has a
    // win.
    content.RemoveVariable("spin");
    SetDeck({"AAATT"});
    EXPECT_EQ(Make("CalcLineWin", "", "line")->Execute(nullptr, &content), Status::Failure);
}

namespace {

// The rules as a player would tell them.

size_t Prefix(std::string_view line, const std::string& symbols) {
    // If the whole line matches, the search gives npos, and the minimum turns that into the
    // length.
    return std::min(line.find_first_not_of(symbols), line.size());
}
size_t Count(std::string_view line, const std::string& symbols) {
    return std::count_if(line.begin(), line.end(), [&](char c) { return symbols.find(c) != std::string_view::npos; });
}

int64_t FromTheLeft(std::string_view line) {
    int64_t best = Pay('W', Prefix(line, "W"));
    // Tries each symbol of the line together with wilds. The symbol itself has to be in the run:
    // in WWDAA the run for A is just WW, which pays as two wilds and not as two A.
    for (const char symbol : line)
        if (const size_t run = Prefix(line, {symbol, 'W'}); Count(line.substr(0, run), {symbol}) > 0 && symbol != '#')
            best = std::max(best, Pay(symbol, run));
    return best;
}
int64_t WithAnyBars(std::string_view line) {
    const size_t bars = Prefix(line, "WBC");
    // At least one real bar has to be in the run, as for any other symbol.
    return std::max(FromTheLeft(line), Count(line.substr(0, bars), "BC") > 0 ? Pay('X', bars) : 0);
}
// A run of wilds alone counts as bars as well. With PAYS the result is the same, because wilds pay
// more: 30 for three against 4.
int64_t WithAnyBarsOrWilds(std::string_view line) { return std::max(FromTheLeft(line), Pay('X', Prefix(line, "WBC"))); }
int64_t SideBySide(std::string_view line) {
    int64_t best = 0;
    // A run may start on any reel. It has one kind of symbol, so a wild is next to its like or
    // ends the run. A cell out of play is skipped, as it has no pay.
    for (size_t i = 0; i < line.size(); ++i)
        if (line[i] != '#') best = std::max(best, Pay(line[i], Prefix(line.substr(i), {line[i]})));
    return best;
}
int64_t Anywhere(std::string_view line, bool anyBars) {
    int64_t best = 0;
    // The symbol itself has to be on the line at least once, and then each wild adds to its
    // number.
    for (const char symbol : std::string_view("ADBCST"))
        if (Count(line, {symbol}) > 0) best = std::max(best, Pay(symbol, Count(line, {symbol, 'W'})));
    if (anyBars && Count(line, "BC") > 0) best = std::max(best, Pay('X', Count(line, "WBC")));
    // Wilds pay for themselves only beside another win, and only without the bars. WDTTW has 5 for
    // three D and so gets the 9 of two wilds, while WWWWW gets 0.
    return !anyBars && best > 0 ? std::max(best, Pay('W', Count(line, "W"))) : best;
}

auto OnLines(std::function<int64_t(std::string_view)> pay) {
    // The rule is copied into the result, which is called long after OnLines has returned.
    return [=](const Rows& rows) {
        int64_t total = 0;
        for (const auto& rowsOfLine : WinsTest::LINES) {
            std::string line;
            for (size_t reel = 0; reel < 5; ++reel) line += rows[rowsOfLine[reel]][reel];
            total += pay(line);
        }
        return total;
    };
}

// Goes every way from reel to reel, and keeps for each symbol the longest ones.
int64_t EachWay(const Rows& rows) {
    int64_t total = 0;
    for (const char symbol : std::string_view("WADBCST")) {
        // One empty way to begin with, so that the first reel can extend it like the later ones
        // do.
        std::vector<std::string> ways{""};
        for (size_t reel = 0; reel < 5; ++reel) {
            std::vector<std::string> longer;
            for (const std::string& way : ways)
                for (const std::string& row : rows)
                    if (row[reel] == symbol || row[reel] == 'W') longer.push_back(way + row[reel]);
            // Keeps the ways up to the reel before. If even the first reel has no match, the empty
            // way remains and pays for 0 symbols, which is nothing.
            if (longer.empty()) break;
            ways = longer;
        }
        const bool onlyWilds = std::all_of(ways.begin(), ways.end(),
                                           [](const std::string& way) { return Prefix(way, "W") == way.size(); });
        // Ways of wilds alone pay as W and aren't paid again for each other symbol. As soon as one
        // way has the symbol itself, all of its ways count, including those of wilds.
        if (symbol == 'W' || !onlyWilds) total += Pay(symbol, ways[0].size()) * static_cast<int64_t>(ways.size());
    }
    return total;
}

}

TEST_F(WinsTest, RandomDecksPayWhatTheRulesSay) {
    // Pairs each calculator with the rule that it should follow. CalcClassicLineWin has no special
    // patterns here, so it has to pay like the mixed lines.
    const std::tuple<const char*, const char*, std::function<int64_t(const Rows&)>> calculators[] = {
        {"CalcLineWin", "", OnLines(FromTheLeft)},
        {"CalcMixedLineWin", "", OnLines(WithAnyBars)},
        {"CalcClassicLineWin", "", OnLines(WithAnyBars)},
        {"CalcLineWinByCell", "", OnLines(WithAnyBarsOrWilds)},
        {"CalcAdjacentLineWin", "", OnLines(SideBySide)},
        {"CalcDiscontinuousLineWin", "", OnLines([](std::string_view line) { return Anywhere(line, false); })},
        {"CalcMixedScatterLineWin", "", OnLines([](std::string_view line) { return Anywhere(line, true); })},
        {"CalcWayWinWithWildPay", "", EachWay},
    };
    // A fixed seed gives the same decks in every run, so a failure can be repeated.
    Random::Seed(1);
    for (const auto& [type, fields, rules] : calculators) {
        // One task serves all 3000 decks, so it must not keep anything of a deck that it has seen.
        const auto task = Make(type, fields, "lines");
        for (int i = 0; i < 3000; ++i) {
            Rows rows(3, std::string(5, ' '));
            // Draws from 14 letters, the upper bound being exclusive. Most are there twice, while
            // T and # have one chance in 14. There are no small letters, as the rules above know
            // no multipliers.
            for (std::string& row : rows)
                for (char& symbol : row) symbol = "WWAADDBBCCSST#"[Random::Range(0, 14)];
            SetDeck(rows);
            int64_t total = 0;
            for (const SymbolWin& win : Run(*task)) total += win.earnCredit;
            // The rules work without a bet, so their total is multiplied by the 2 of a line. The
            // first deck that differs ends the test and is printed.
            ASSERT_EQ(total, 2 * rules(rows)) << type << " of " << fmt::to_string(fmt::join(rows, "/"));
        }
    }
}
