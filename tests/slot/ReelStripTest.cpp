/*
 * Checks the ring of symbols a reel is read from: how an index finds its place, how edits are
 * undone and redone, how two strips share one content, and how a weighted strip draws at random.
 * The fixture starts with the digits 0 to 9, and Text turns a strip into a string so that its
 * whole state can be compared. Within a test the edits build on one another, so their order
 * matters.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "slot/engine/reels/strips/ReelStrip.h"
#include "spare/slot/engine/ProbabilityReelStrip.h"

using namespace RedoDoror;

namespace {

SymbolList Symbols(std::initializer_list<int> indices) {
    SymbolList symbols = SymbolList::Empty();
    for (const int index : indices) symbols.push_back(Shared(SymbolInfo{.symbol = index}));
    return symbols;
}

struct ReelStripTest : testing::Test {
    World world;
    ReelStrip& strip = SceneObject::Create("Strip").Add<ReelStrip>(
        [](ReelStrip& strip) { strip.strip = Symbols({0, 1, 2, 3, 4, 5, 6, 7, 8, 9}); });

    static std::string Text(const BaseReelStrip& strip) {
        std::string text;
        for (const auto& symbol : strip.strip) text += std::to_string(symbol->symbol);
        return text;
    }
};

}

TEST_F(ReelStripTest, AnyIndexLiesOnTheRing) {
    // Indices wrap in both directions: with ten symbols, 23 falls on 3, and -11 leaves -1, which
    // counts from the end as 9.
    for (const auto& [index, place] : std::vector<std::pair<int, int>>{{-1, 9}, {0, 0}, {10, 0}, {23, 3}, {-11, 9}})
        EXPECT_EQ(strip.CalcIndex(index), place) << index;
    // An empty strip has no length to wrap by, so the index becomes 0 and the symbol null.
    strip.Clear();
    EXPECT_EQ(strip.CalcIndex(3), 0);
    EXPECT_EQ(strip.GetSymbol(0), nullptr);
}

TEST_F(ReelStripTest, EveryEditCanBeUndoneAndDoneAgain) {
    // Replacing wraps, inserting does not. Three symbols from 8 land on 8, 9 and 0; eleven from 19
    // start at 9, go once round and overwrite place 9 with the 7. Index 10 in a strip of ten is
    // its end, so 5 and 6 are appended.
    const std::pair<std::function<void()>, const char*> edits[] = {
        {[&] { strip.ReplaceRange(8, Symbols({1, 2, 3})); }, "3123456712"},
        {[&] { strip.ReplaceRange(19, Symbols({1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 7})); }, "1111111117"},
        {[&] { strip.InsertRange(10, Symbols({5, 6})); }, "111111111756"},
        {[&] { strip.RemoveRange(1, 8); }, "1756"},
        {[&] { strip.Clear(); }, ""},
        {[&] { strip.InsertRange(0, Symbols({4})); }, "4"},
    };
    std::vector<std::string> texts{Text(strip)};
    for (const auto& [edit, text] : edits) {
        edit();
        EXPECT_EQ(Text(strip), text);
        texts.push_back(text);
    }
    for (int round = 0; round < 2; ++round) {
        for (size_t i = texts.size() - 1; i-- > 0;) {
            EXPECT_TRUE(strip.UnDo());
            EXPECT_EQ(Text(strip), texts[i]);
        }
        EXPECT_FALSE(strip.UnDo());
        for (size_t i = 1; i < texts.size(); ++i) {
            EXPECT_TRUE(strip.ReDo());
            EXPECT_EQ(Text(strip), texts[i]);
        }
        EXPECT_FALSE(strip.ReDo());
    }
}

TEST_F(ReelStripTest, AnEditForgetsWhatWasUndoneAndAFailedOneChangesNothing) {
    strip.InsertRange(0, Symbols({1}));
    strip.InsertRange(0, Symbols({2}));
    strip.UnDo();
    // One insertion is left, so there are 11 symbols and 5 + 7 = 12 runs past the end. The throw
    // must keep the undone step for the ReDo below.
    EXPECT_THROW(strip.RemoveRange(5, 7), std::out_of_range);
    EXPECT_TRUE(strip.ReDo());
    strip.UnDo();
    strip.RemoveRange(0, 2);
    EXPECT_FALSE(strip.ReDo());
    EXPECT_TRUE(strip.UnDo());
    EXPECT_TRUE(strip.UnDo());
    EXPECT_FALSE(strip.UnDo());
    EXPECT_EQ(Text(strip), "0123456789");
}

TEST_F(ReelStripTest, JoinedStripsShareEditsAndHistory) {
    ReelStrip& other = SceneObject::Create("Other").Add<ReelStrip>();
    other.CopyFrom(strip);
    strip.RemoveRange(3, 7);
    EXPECT_EQ(Text(other), "012");
    EXPECT_TRUE(other.UnDo());
    // The history held one edit, and the other strip has already taken it back.
    EXPECT_FALSE(strip.UnDo());
    other.Clear();
    strip.UnDo();
    EXPECT_EQ(Text(other), "0123456789");
}

TEST_F(ReelStripTest, ProbabilitiesPickSymbolsByWeight) {
    auto& random = SceneObject::Create("Random").Add<ProbabilityReelStrip>();
    EXPECT_EQ(random.GetSymbol(0), nullptr);
    random.strip = Symbols({0, 1, 2});
    random.probabilities = {1, 0, 3};
    random.NormalizeProbabilities();
    // Weights become running sums of their shares: 1/4, 1/4 + 0, 1/4 + 3/4. Symbol 1 gets a span
    // of no width, and symbol 0 about 1000 of 4000 draws.
    EXPECT_EQ(*random.probabilities, (std::vector<float>{0.25f, 0.25f, 1}));
    Random::Seed(1);
    int counts[3]{};
    for (int i = 0; i < 4000; ++i) ++counts[random.GetSymbol(i)->symbol];
    EXPECT_NEAR(counts[0], 1000, 100);
    EXPECT_EQ(counts[1], 0);
}
