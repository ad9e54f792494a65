/*
 * Tasks that work on the content blackboard are run on hand-made data: reel strips, bonus results,
 * jackpots, credits and the reset before a new game. The data goes into the content first, then a
 * task runs, and its outcome is read back from the content, from the global reel strips or from
 * the key the task was told to save to. Steps inside a test build on each other, so later
 * expectations depend on what earlier runs have left behind.
 */
#include <numeric>

#include "core/text/StringTable.h"
#include "engine/base/Random.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/tasks/DeckWorld.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace {

struct ContentTasksTest : DeckWorld {
    Blackboard* const content = ContentBlackboard::Get();

    // Sets are appended to the list, so the order of the calls decides the index by which a set is
    // found later.
    void AddReelSet(const std::vector<List<int>>& sequences) {
        Blackboard* const reelSet = CreateBlackboard("reelSet");
        AddLists(reelSet, "reelSequenceList", sequences);
        AddToBlackboardList(GetOrCreateBlackboard(content, "game"), "reelSetList", reelSet);
    }
    // The symbols of each strip; x for one that is out of play.
    static std::string Text(const ReelStrips& set) {
        std::string text;
        for (const auto& strip : set.reelStrips) {
            // The index stored in a strip has to match its place in the list, which is checked on
            // the way for whatever set is printed.
            EXPECT_EQ(strip->stripIndex, set.reelStrips.IndexOf(strip));
            for (const auto& symbol : strip->strip)
                text += SymbolMask::HasReject(*symbol) ? "x" : std::to_string(symbol->symbol);
            text += " ";
        }
        return text;
    }
    static std::string Set(int index) { return Text(*GlobalReelStrips::Instance()->GetReelStrips(index)); }

    // The credits are stored as int64_t while deltaMs is an int, the same types with which the
    // tests read them back. min, max and alarm are fixed, so a test that needs another value
    // overwrites it through the returned board.
    Blackboard* AddJackpot(const char* key, int64_t prev, int64_t current, int deltaMs) {
        Blackboard* const jackpot = CreateBlackboard("jackpot");
        SetOrCreateValue(jackpot, "prev", prev);
        SetOrCreateValue(jackpot, "current", current);
        SetOrCreateValue(jackpot, "deltaMs", deltaMs);
        SetOrCreateValue(jackpot, "min", int64_t{1});
        SetOrCreateValue(jackpot, "max", int64_t{99});
        SetOrCreateValue(jackpot, "alarm", true);
        AddToBlackboardList(content, key, jackpot);
        return jackpot;
    }
};

}

TEST_F(ContentTasksTest, TheStripsComeFromTheContent) {
    AddReelSet({{1, 2, 3}, {4, -1}});
    AddReelSet({{5}, {6}});
    Run("CreateReelStripsManager");
    // The -1 in the second list shows up as a symbol that is out of play.
    EXPECT_EQ(Set(0), "123 4x ");
    EXPECT_EQ(Set(1), "5 6 ");
    Run("CreateReelStrips", R"("reelSetIndex": 1, "saveAs": {"$": "local"})");
    EXPECT_EQ(Text(*Result<Ref<SceneObject>>("local")->Get<ReelStrips>()), "5 6 ");
    // CreateReelStrips has built a separate object for the set with index 1; the global list still
    // has its two sets.
    EXPECT_EQ(GlobalReelStrips::Instance()->stripsCount(), 2);

    Blackboard* const response = GetOrCreateBlackboard(content, "response");
    SetOrCreateValue(response, "currentIndex", 0);
    SetOrCreateValue(response, "nextIndex", 1);
    Blackboard* const indices = GetOrCreateBlackboard(GetOrCreateBlackboard(content, "game"), "reelSetIndex");
    // Changing the set takes two steps: this one copies nextIndex from the response into the
    // game's reelSetIndex, and ApplyReelStripsIndex then makes that set the current one, which
    // GetReelStrips returns when it gets no index.
    Run("UpdateReelStripsIndex", R"("key": "response")");
    EXPECT_EQ(indices->GetValue<int>("nextIndex"), 1);
    Run("ApplyReelStripsIndex");
    EXPECT_EQ(Text(*GlobalReelStrips::Instance()->GetReelStrips()), "5 6 ");
    // One offset is given for two strips; the strip without an entry keeps 0.
    Run("UpdateSubSymbolOffsets", R"("subSymbolOffsets": [4])");
    EXPECT_EQ(GlobalReelStrips::Instance()->GetReelStrips()->GetReelStrip(0)->stripSubSymbolOffset, 4);
    EXPECT_EQ(GlobalReelStrips::Instance()->GetReelStrips()->GetReelStrip(1)->stripSubSymbolOffset, 0);
}

TEST_F(ContentTasksTest, StripsCanBeRandom) {
    // The fixed seed makes the drawn symbols repeatable; the tolerance further down leaves room
    // for the spread of the draw itself.
    Random::Seed(1);
    // Here the lists are weights and the position is the symbol. In the first, 1 and 3 have 5 of
    // 10 each, so about 100 of 200 symbols are expected for each; in the second only 2 can be
    // drawn. With a stripsCount of 2 per list the set has 2 x 2 = 4 strips.
    AddReelSet({{0, 5, 0, 5}, {0, 0, 1}});
    AddReelSet({{1}});
    Run("CreateRandomReelStripsManager", R"("stripsCount": 2, "stripCount": 200)");
    const ReelStrips& set = *GlobalReelStrips::Instance()->GetReelStrips(0);
    ASSERT_EQ(set.reelCount(), 4);
    const auto count = [&](int strip, char symbol) {
        std::string text = Text(set);
        // Text ends each strip with a space, so cutting after the first space drops one strip. One
        // character stands for one symbol, which holds as long as the symbols have a single digit.
        for (; strip > 0; --strip) text = text.substr(text.find(' ') + 1);
        return std::count(text.begin(), text.begin() + text.find(' '), symbol);
    };
    EXPECT_EQ(count(1, '1') + count(1, '3'), 200);
    EXPECT_NEAR(count(1, '1'), 100, 30);
    EXPECT_EQ(count(2, '2'), 200) << "from the second list of weights";

    // Kept to show that the update refills the existing strip objects instead of replacing them,
    // so references to a strip stay good. With 3 strips per list the set grows to 6, and the last
    // three come from the second list.
    const auto first = set.reelStrips[0];
    const std::string other = Set(1);
    Run("UpdateRandomReelStripsManager", R"("stripsCount": 3, "stripLength": 2)");
    EXPECT_EQ(set.reelCount(), 6);
    EXPECT_EQ(set.reelStrips[0], first);
    EXPECT_EQ(first->stripCount(), 2);
    EXPECT_TRUE(Set(0).ends_with(" 22 22 22 ")) << Set(0);
    EXPECT_EQ(Set(1), other);
}

TEST_F(ContentTasksTest, BonusesOfTheSpinAreFoundOneByOne) {
    Run("GetBonusResponse", R"("bonusId": 3)", Status::Failure);
    Blackboard* const spin = GetOrCreateBlackboard(content, "spin");
    Blackboard* const response = GetOrCreateBlackboard(spin, "response");
    Run("GetBonusResponse", R"("bonusId": 3, "response": {"$": "bonus"})");
    // A response without results counts as a success with a null bonus, so a caller has to look at
    // the value and not just at the status.
    EXPECT_FALSE(Result<Ref<Blackboard>>("bonus"));
    std::vector<Blackboard*> results;
    for (const int id : {3, 5, 3}) {
        results.push_back(CreateBlackboard("result"));
        SetOrCreateValue(results.back(), "bonusId", id);
        AddToBlackboardList(response, "bonusResult", results.back());
    }
    // The third result is spent from the start. The other two have no "used" value at all, which
    // counts as unused.
    SetOrCreateValue(results[2], "used", true);

    Run("GetBonusResponse", R"("bonusId": 5, "response": {"$": "bonus"})");
    EXPECT_EQ(Result<Ref<Blackboard>>("bonus"), results[1]);
    Run("GetBonusResponseList", R"("bonusId": 3, "responseList": {"$": "bonuses"})");
    EXPECT_EQ(Result<BlackboardList>("bonuses").size(), 2u);
    const auto next = [&](const char* task, Status expected = Status::Success) {
        Run(task, R"("response": {"$": "bonus"})", expected);
        return Result<Ref<Blackboard>>("bonus").Get();
    };
    EXPECT_EQ(next("GetNextUnusedBonusResponse"), results[0]);
    SetOrCreateValue(results[0], "used", true);
    EXPECT_EQ(next("GetNextUnusedBonusResponse"), results[1]);
    // The one bonus still unused has the id 5. Both with the id 3 are marked, so the search by id
    // fails.
    Run("GetNextUnusedBonusResponseWithId", R"("bonusId": 3, "response": {"$": "bonus"})", Status::Failure);
    SetOrCreateValue(results[1], "used", true);
    // The output is null after a failure and does not keep the bonus that was found before.
    EXPECT_EQ(next("GetNextUnusedBonusResponse", Status::Failure), nullptr);
}

TEST_F(ContentTasksTest, JackpotsAreTakenOver) {
    Blackboard* const source = AddJackpot("source", 10, 20, 0);
    AddJackpot("source", 0, 0, 1500);
    Run("UpdateJackpotInfo", R"("jackpotList": "./source")");
    // Fetched once and read to the end of the test: the size of 3 further down is seen through
    // this same variable, so the task has to extend the existing list and update its boards in
    // place.
    const auto list = content->GetValue<BlackboardList>("jackpotList");
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0]->GetName(), "jackpotInfo");
    EXPECT_EQ(list[1]->GetValue<int64_t>("max"), 99);

    // Just max changes, while prev and current stay at 10 and 20. The task takes a jackpot over
    // when its credits differ, so the new max is ignored until the update is forced.
    SetOrCreateValue(source, "max", int64_t{500});
    Run("UpdateJackpotInfo", R"("jackpotList": "./source")");
    EXPECT_EQ(list[0]->GetValue<int64_t>("max"), 99) << "the credits are the same";
    Run("UpdateJackpotInfo", R"("jackpotList": "./source", "forceUpdate": true)");
    EXPECT_EQ(list[0]->GetValue<int64_t>("max"), 500);
    SetOrCreateValue(source, "current", int64_t{21});
    AddJackpot("source", 7, 8, 9);
    Run("UpdateJackpotInfo", R"("jackpotList": "./source")");
    EXPECT_EQ(list[0]->GetValue<int64_t>("current"), 21);
    EXPECT_EQ(list.size(), 3u) << "one that is new";

    const auto show = [&](int index) {
        Run("UpdateJackpotCreditInfo", fmt::format(R"("jackpotIndex": {}, "jackpotList": "./jackpotList",
            "current": {{"$": "current"}}, "deltaMs": {{"$": "deltaMs"}}, "endTime": {{"$": "endTime"}})",
                                                   index));
        return fmt::format("{} {} {}", Result<int64_t>("current"), Result<int>("deltaMs"), Result<float>("endTime"));
    };
    // The first jackpot has a deltaMs of 0, for which 60000 ms is used, giving an end time of 60
    // seconds. The second keeps its own 1500 ms.
    EXPECT_EQ(show(0), "21 60000 60");
    EXPECT_EQ(show(1), "0 1500 1.5");
    Run("GetIngameJackpotMultiplier", R"("baseBet": 4, "bet": 10, "multiplier": {"$": "multiplier"})");
    // The bet divided by the base bet, 10 / 4, without rounding to a whole number.
    EXPECT_EQ(Result<double>("multiplier"), 2.5);
}

TEST_F(ContentTasksTest, CreditsAreCutToWhatFits) {
    const auto cut = [&](int64_t credit, int64_t preferred) {
        Run("PreferredCreditLength", fmt::format(R"("credit": {}, "preferredCredit": {}, "saveAs": {{"$": "credit"}},
            "saveUnit": {{"$": "unit"}})",
                                                 credit, preferred));
        return fmt::format("{} x {}", Result<int64_t>("credit"), Result<int64_t>("unit"));
    };
    // The credit is cut in steps of a thousand until it is no larger than the preferred one:
    // 1234567 becomes 1234 with the unit 1000, and the remaining 567 is dropped.
    EXPECT_EQ(cut(1'234'567, 9'999), "1234 x 1000");
    EXPECT_EQ(cut(9'999, 9'999), "9999 x 1");
    // No credit can be as low as -1. 5000 goes to 5 and then to 0, and the cutting ends there with
    // the unit 1000000.
    EXPECT_EQ(cut(5'000, -1), "0 x 1000000") << "nothing fits";
    const auto split = [&](int64_t credit) {
        Run("SplitCredit", fmt::format(R"("credit": {}, "saveAs": {{"$": "digits"}})", credit));
        const auto digits = Result<List<int64_t>>("digits");
        return fmt::format("{}", fmt::join(digits.begin(), digits.end(), ""));
    };
    // The digits come lowest first, so 305 gives 5, 0, 3. Zero has no digits and gives an empty
    // list.
    EXPECT_EQ(split(305), "503");
    EXPECT_EQ(split(1000), "0001");
    EXPECT_EQ(split(0), "");
}

TEST_F(ContentTasksTest, AGameBeginsWithoutTheDataOfTheLast) {
    SceneObject& texts = SceneObject::Create("Texts", &game);
    auto& holder = texts.Add<BlackboardHolder>();
    texts.Add<StringTable>([&](StringTable& table) { table.contentBlackboard = &holder; });
    SetOrCreateValue(StringTable::Content(), "TITLE", "Gold");
    GSManager& sounds = SceneObject::Create("Sounds").Add<GSManager>(
        [&](GSManager& sounds) { sounds.handlers = {&holder, &holder, &holder}; });
    // Something that belongs to the last game. It must be gone afterwards, when the content holds
    // just the bet and spin variables, in the order in which they are listed below.
    SetOrCreateValue(content, "turn", CreateBlackboard("turn"));
    Run("ClearContentData");
    std::string names;
    for (const auto& [name, variable] : content->GetVariables()) names += name.Text() + " ";
    EXPECT_EQ(names,
              "betCredit extraBetCredit totalBetCredit maxBetCredit betIndex extraBetRatioIndex maxBetIndex "
              "autoSpin isGameSpin ");
    EXPECT_TRUE(StringTable::Content()->GetVariables().empty());
    // The same holder was entered three times, and one entry is left after the reset.
    EXPECT_EQ(sounds.handlers.size(), 1u);
}
