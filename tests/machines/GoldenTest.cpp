/*
 * Checks the golden machine's wins, credit and pay table on the scene that GoldenMachine builds.
 * Tests queue stops, play turns and compare the credit with sums worked out by hand, or with
 * Rules, which counts line wins by itself from the machine's own tables. Rules reads the
 * blackboard and the global strips, so it can only be made once the scene is up. GoldenPayTable
 * adds pointer and key input.
 */
#include "machines/GoldenMachine.h"

#include <regex>

#include "blackboard/BlackboardTree.h"
#include "core/text/FormatUtility.h"
#include "engine/app/Input.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "graph/tasks/Lists.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engine/symbols/SymbolSprite.h"

using namespace RedoDoror;

namespace {

// Places on the strips: no win, 58 and 460 times the bet of a line, and three scatters.
const List<int> NOTHING{2, 19, 1, 17, 30}, SMALL{26, 9, 1, 18, 27}, BIG{2, 9, 4, 11, 27}, SCATTERS{5, 26, 18, 26, 0};

// What the lines pay by the rules of the game, as its help would tell them: the longest run of one symbol from the
// left, wilds standing for any but the bonus, and never less than the wilds in front are worth by themselves.
struct Rules {
    static constexpr int WILD = 0, BONUS = 1;

    Rules() {
        for (Blackboard* const line : BlackboardUtils::FindValue<BlackboardList>("./game/payLines"))
            lines.push_back(line->GetValue<List<int>>("value"));
        for (Blackboard* const symbol : BlackboardUtils::FindValue<BlackboardList>("./game/payTable"))
            pays.push_back(symbol->GetValue<List<int64_t>>("value"));
        for (const auto& strip : GlobalReelStrips::Instance()->GetReelStrips()->reelStrips) {
            strips.emplace_back();
            for (const auto& symbol : strip->strip) strips.back().push_back(symbol->symbol);
        }
    }

    // Sums the best pay of each line, in bets of a line: at a bet of 1,000 one unit is 50. Stops
    // must not be negative, because the remainder is taken with an unsigned size.
    int64_t Pay(const List<int>& stops) const {
        int64_t total = 0;
        for (const List<int>& line : lines) {
            int64_t best = 0;
            for (int symbol = 0; symbol < static_cast<int>(pays.size()); ++symbol) {
                if (symbol == BONUS) continue;
                int run = 0;
                // Without this, wilds alone would pay as whatever symbol they could stand for. On
                // a line of 0, 0, 7, 7, 3, symbol 7 has a run of four and the wild a run of two,
                // and the better pay counts; symbol 3 has a run of two but never occurs in it. It
                // also means that run is at least 1 when it is used as an index.
                bool occurs = false;
                for (; run < 5; ++run) {
                    // The strip is a ring: with 30 symbols on it, stop 29 and row 2 show place 1.
                    const int shown = strips[run][(stops[run] + line[run]) % strips[run].size()];
                    if (shown != symbol && shown != WILD) break;
                    occurs = occurs || shown == symbol;
                }
                if (occurs) best = std::max(best, pays[symbol][run - 1]);
            }
            total += best;
        }
        return total;
    }

    // For each line, the row it crosses on each reel, from the left.
    std::vector<List<int>> lines;
    // By symbol, then by length of run less one: pays[7][2] is for three of symbol 7.
    std::vector<List<int64_t>> pays;
    std::vector<std::vector<int>> strips;
};

}

TEST_F(GoldenMachine, LineWinsAreThoseOfTheRules) {
    Content content("graph.json");
    Owned<ActionTask> count;
    // These tasks take stops, payTable and payLines by name from the flow's blackboard, so a round
    // can be counted without turning the reels.
    TypeOf<Owned<ActionTask>>().Read(&count, Json::Parse(R"({"type": "ActionList", "actions": [
        {"type": "Korvane.Tasks.Actions.Contents.UpdateDeck", "indices": {"$": "stops"}},
        {"type": "Korvane.Tasks.Actions.Contents.ClearDeckMask"},
        {"type": "Korvane.Tasks.Actions.Contents.CalcLineWin", "column": 5, "row": 3, "betCredit": 20, "baseWager": 20,
         "payTable": {"$": "payTable"}, "payLine": {"$": "payLines"}, "multiplier": 1,
         "ignoreSymbolAttribute": "Scatter1", "saveAs": {"$": "wins"}}]})"),
                                     content);
    host->results = {NOTHING};
    Click("Spin");
    Run("Count");
    const Rules rules;
    auto* const flow = world.Find("Flow")->Get<GraphOwner>();
    // The credit earned adds up over the rounds, so each one is judged by its difference from the
    // total before.
    int64_t before = Get("./spin/earnCredit");
    // A fixed seed gives the same stops in each run, so a failure can be repeated.
    Random::Seed(1);
    for (int i = 0; i < 100'000; ++i) {
        List<int> stops = List<int>::Empty();
        for (const auto& strip : rules.strips) stops.push_back(Random::Range(0, static_cast<int>(strip.size())));
        flow->GetBlackboard()->SetValue("stops", stops);
        ASSERT_EQ(count->Execute(flow, flow->GetBlackboard()), Status::Success);
        const int64_t earned = Get("./spin/earnCredit");
        ASSERT_EQ(earned - before, rules.Pay(stops)) << TypeOf<List<int>>().Text(&stops);
        before = earned;
    }
}

TEST_F(GoldenMachine, PaysWhatTheReelsShow) {
    host->results = {NOTHING, SMALL, BIG};
    Play();
    EXPECT_EQ(Credit(), 999'000);
    Play();
    // Two bets of 1,000 are gone, and 58 line bets of 50 bring 2,900.
    EXPECT_EQ(Credit(), 998'000 + 58 * 50);
    EXPECT_EQ(Get("./turn/earnCredit"), 58 * 50);
    Click("Bet/Less");
    Run("Ready");
    Play();
    // The lower bet is 400, or 20 a line: 1,000,900 - 400 + 9,200 makes 1,009,700.
    EXPECT_EQ(Credit(), 998'000 + 58 * 50 - 400 + 460 * 20);
    // Anything in the log fails the test, even if the credit is right.
    for (const LogLine& line : log.lines) ADD_FAILURE() << line.text;
}

TEST_F(GoldenMachine, PlaysFreeSpinsAtDoublePay) {
    host->results = {SCATTERS, NOTHING, SMALL, SCATTERS};
    // With the four above this makes 17 results: the spin that is paid for and 16 free ones.
    for (int i = 0; i < 13; ++i) host->results.push_back(NOTHING);
    Play();
    EXPECT_TRUE(host->results.empty()) << "8 spins, and 8 more for the scatters among them";
    // Only the first spin costs a bet. The small win of 2,900 counts twice, which makes 1,004,800.
    EXPECT_EQ(Credit(), 999'000 + 2 * 58 * 50);
    EXPECT_EQ(Get("./turn/earnCredit"), 2 * 58 * 50);
}

TEST_F(GoldenMachine, SurvivesBadAnswers) {
    // The first answer has no stops at all, the second has stops far outside the strips, and the
    // third is sound.
    host->results = {{}, {-1, 99, 32, 1000, -500}, NOTHING};
    Play();
    EXPECT_EQ(Credit(), 1'000'000) << "the bet of a spin that failed comes back";
    Play();
    Play();
    // Two of the three turns kept their bets. What the odd stops pay is left open, so it is read
    // from the game rather than stated.
    EXPECT_EQ(Credit(), 998'000 + Get("./game/earnCredit"));
}

TEST_F(GoldenMachine, NobodyBetsMoreThanHeHas) {
    // Credit can only be added here, so the difference, which is negative, brings it to 500, half
    // a bet.
    MetaSystem::AddUserCredit(500 - Credit());
    Click("Spin");
    Run("Ready");
    EXPECT_EQ(Credit(), 500);
    EXPECT_TRUE(world.Find("Controls/Notice")->IsActive()) << "and he is told";
}

TEST_F(GoldenMachine, SpinsByItselfWhileTheCreditLasts) {
    // Enough for two bets of 1,000, with 500 left over; the third spin can't be paid, and that
    // ends the automatic play.
    MetaSystem::AddUserCredit(2500 - Credit());
    host->results = {NOTHING, NOTHING};
    Click("Auto");
    Run("Broke");
    EXPECT_EQ(Credit(), 500);
    Run("Ready");
    EXPECT_FALSE(Get<bool>("./autoSpin"));
}

namespace {

struct GoldenPayTable : GoldenMachine {
    GoldenPayTable() {
        for (int i = 0; i < 40; ++i) world.Frame(1 / 60.0);
    }
    // The event lasts for one frame. If it were not cleared, the next frame would meet it again.
    void Do(InputEvent event) {
        Input::Push(std::move(event));
        world.Frame(1 / 60.0);
        Input::Clear();
    }
    void Press(Vector2 place) {
        Do({.kind = InputEvent::Kind::PointerDown, .place = place});
        Do({.kind = InputEvent::Kind::PointerUp, .place = place});
    }
    // Aims at the object's origin on the screen, so what lies over it can take the press. Click,
    // in contrast, calls the button directly.
    void Press(std::string_view object) { Press(Canvas::LocalToScreen(*world.Find(object), {})); }
    bool IsOpen() const { return world.Find("Pay Table/Shade")->IsActive(); }
};

}

TEST_F(GoldenPayTable, TellsWhatIsPaid) {
    const Rules rules;
    const ContentCustomData& data = *ContentCustomData::Instance();
    const SceneObject& pages = *world.Find("Pay Table/Shade/Card/Pages/Row");
    for (const int64_t bet : {1000, 2000}) {
        Press("Controls/Pay Table");
        ASSERT_TRUE(IsOpen());
        EXPECT_EQ(pages.Find("Symbols")->GetChildren().size(), rules.pays.size() - 1) << "all but the bonus pay";
        for (const auto& entry : pages.Find("Symbols")->GetChildren()) {
            const int symbol = data.symbolName.IndexOf(entry->name);
            std::string expected;
            // Longest run first, leaving out those that pay nothing. The count stands right before
            // the amount once the tags are gone: five of a kind with a pay of 100 at a bet of
            // 1,000 give "55,000".
            for (int count = 5; count > 0; --count)
                if (const int64_t pay = rules.pays.at(symbol)[count - 1])
                    expected += fmt::format("{}{}\n", count, FormatUtility::CommaNumberFormat(pay * bet / 20));
            const std::string& text = entry->Find("Pays")->Get<Label>()->GetText();
            // The label has no line break after its last row, while the expected text has one
            // after each.
            EXPECT_EQ(std::regex_replace(text, std::regex("<[^>]*>"), "") + "\n", expected) << entry->name;
            EXPECT_EQ(entry->Find("Picture")->Get<Image>()->GetPicture(), data.symbolSprite->sprites[symbol]);
        }
        Press("Pay Table/Shade/Card/Close");
        Click("Bet/More");
        Run("Ready");
    }

    std::vector<List<int>> lines;
    for (const auto& line : pages.Find("Lines/Pictures")->GetChildren()) {
        lines.push_back(List<int>::Empty());
        const auto& segments = line->Find("Reels")->GetChildren();
        // The 15 segments go reel by reel with three rows each, and those of the line are fully
        // opaque. Segment 7 is the middle row of the third reel.
        for (int i = 0; i < 15; ++i)
            if (segments[i]->Get<Image>()->color.a == 1) lines.back().push_back(i % 3);
    }
    ASSERT_EQ(lines.size(), rules.lines.size());
    for (size_t i = 0; i < lines.size(); ++i) EXPECT_TRUE(std::ranges::equal(lines[i], rules.lines[i])) << i;
}

TEST_F(GoldenPayTable, OpensAndClosesWhileTheReelsSpin) {
    host->results = {SMALL};
    Press("Controls/Bar/Spin");
    Press("Controls/Pay Table");
    // A press on the card itself must not count as one beside it.
    Press("Pay Table/Shade/Card/Title");
    EXPECT_TRUE(IsOpen());
    Press("Pay Table/Shade/Card/Close");
    EXPECT_FALSE(IsOpen());
    Press("Controls/Pay Table");
    Do({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
    EXPECT_FALSE(IsOpen());
    Press("Controls/Pay Table");
    Press("Controls/Bar/Spin");
    EXPECT_FALSE(IsOpen()) << "a press beside it closes it, and does nothing else";
    Press("Controls/Pay Table");
    Run("Ready");
    // The second press on Spin has cost nothing: one bet is gone, and one small win has come.
    EXPECT_EQ(Credit(), 999'000 + 58 * 50);
    EXPECT_TRUE(IsOpen());
    for (const LogLine& line : log.lines) ADD_FAILURE() << line.text;
}
