/*
 * Takes the golden machine through MachineTour's steps and checks credit, blackboard and stage,
 * along with music, celebrations and pay table. Rounds are asked for as JSON wishes, given to
 * Begin or Play, and Prepare reaches into the local server's player and catalogue between them.
 * GoldenRules counts line wins by itself, as a measure for both the reels and the server's rounds.
 */
#include <regex>

#include "blackboard/BlackboardTree.h"
#include "core/text/FormatUtility.h"
#include "engine/app/Screen.h"
#include "engine/base/Random.h"
#include "engine/ui/graphic/Image.h"
#include "local/Messages.h"
#include "local/rounds/Pays.h"
#include "machines/MachineTour.h"
#include "slot/engine/reels/strips/FillDeck.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

namespace {

// Places on the strips: no win, 58 and 460 times the bet of a line, and three scatters.
const std::string NOTHING = R"({"stops": [2, 19, 1, 17, 30]})", SMALL = R"({"stops": [26, 9, 1, 18, 27]})",
                  BIG = R"({"stops": [2, 9, 4, 11, 27]})", SCATTERS = R"({"stops": [5, 26, 18, 26, 0]})";

// What the lines pay by the rules of the game, as its help would tell them: the longest run of one symbol from the
// left, wilds standing for any but the bonus, and never less than the wilds in front are worth by themselves.
struct GoldenRules {
    static constexpr int WILD = 0, BONUS = 1;

    // Reads the first set of lines and of pays from the running game, so the player must have sat
    // down before.
    GoldenRules() {
        for (Blackboard* const line : BlackboardUtils::FindValue<BlackboardList>("./game/payLines/0/value"))
            lines.push_back(line->GetValue<List<int>>("value"));
        for (Blackboard* const symbol : BlackboardUtils::FindValue<BlackboardList>("./game/paytables/0/value"))
            pays.push_back(symbol->GetValue<List<int64_t>>("value"));
        for (const auto& strip : GlobalReelStrips::Instance()->GetReelStrips()->reelStrips) {
            strips.emplace_back();
            for (const auto& symbol : strip->strip) strips.back().push_back(symbol->symbol);
        }
    }

    // The result is in bets of a line, so callers multiply it by 50 at a bet of 1,000. Each line
    // pays once, for its best symbol.
    int64_t Pay(const List<int>& stops) const {
        int64_t total = 0;
        for (const List<int>& line : lines) {
            int64_t best = 0;
            for (int symbol = 0; symbol < static_cast<int>(pays.size()); ++symbol) {
                if (symbol == BONUS) continue;
                int run = 0;
                // A run made of wilds alone belongs to the wild. On 0, 0, 0, 4, 5 the wild has
                // three and symbol 4 has four, while symbol 5 stops at three without occurring and
                // is passed over.
                bool occurs = false;
                for (; run < 5; ++run) {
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

    // The row of each line on each reel; added to the stop, it gives the place on the strip.
    std::vector<List<int>> lines;
    // By symbol, then by length of run less one.
    std::vector<List<int64_t>> pays;
    std::vector<std::vector<int>> strips;
};

struct GoldenTour : MachineTour {
    GoldenTour() : MachineTour("golden") {}

    int64_t Credit() const { return Get("/me/credit"); }
    bool IsPayTableOpen() const { return Find("Popup Manager/Pay Table"); }
    void OpenPayTable() {
        Tap("In Game/Button Info");
        WaitFor("Popup Manager/Pay Table");
        // The popup exists before this wait, which gives it 0.4 seconds until a test taps in it.
        Run(0.4);
    }
};

TEST_F(GoldenTour, PlaysTheBaseGame) { TourBaseGame(NOTHING, SMALL); }
TEST_F(GoldenTour, PlaysFreeSpins) { TourFeature(R"({"feature": 0})"); }
TEST_F(GoldenTour, AwaitsTheLastScatter) {
    Sit();
    Begin(SCATTERS);
    // Both watches are set before any waiting, so neither event can pass unheard.
    const EventWatch suspense("OnSlotDetailEvent", "BeginExpectation"), relief("OnSlotDetailEvent", "EndExpectation");
    WaitUntil("suspense", [&] { return suspense.heard.has_value(); });
    Run(0.8);
    const auto scatters = flow().reels().FindShown(SymbolAttribute::Scatter1);
    // While the last scatter is awaited, exactly the two that have landed play their expecting
    // look.
    EXPECT_EQ(
        std::ranges::count_if(
            scatters,
            [&](const auto& scatter) {
                return scatter->sceneObject->Find("Anchor/Look")->template Get<Animator>()->GetState().Is("Expect");
            }),
        2);
    Stop("suspense");
    WaitUntil("relief", [&] { return relief.heard.has_value(); });
    EXPECT_GT(Finish([this] { Hurry(); }), 0);
}

TEST_F(GoldenTour, AwaitsNoMoreScattersThanWinSomething) {
    // At stop 0 the first reel shows symbol 1 three times and the second shows it once. On the
    // other reels it is in the fourth place, just out of sight.
    Rewrite(R"({"strips": [["1114", "1467", "7461", "7461", "7461"]]})");
    Sit();
    const EventWatch suspense("OnSlotDetailEvent", "BeginExpectation");
    Begin(R"({"stops": [0, 0, 0, 0, 0]})");
    WaitFor("Popup Manager/Banner");
    EXPECT_FALSE(suspense.heard);
    Finish([this] { Hurry(); });
}

// Each of several wins is shown for a while, one after the other.
TEST_F(GoldenTour, ItsReelsStayDarkFromOneWinToTheNext) {
    Sit();
    Play(SMALL);
    WaitForText("LINE");
    Run(0.5);
    std::string sign = Text("Front/Sign");
    // Runs until the sign has changed twice, which is the third win, and checks the veil in every
    // frame on the way, so that a short flash between two wins is caught.
    for (int wins = 1; wins < 3;) {
        Run(FRAME);
        EXPECT_GT(WaitFor("Stage/Reels/Veil").Get<Image>()->color.a, 0.6f);
        if (sign != Text("Front/Sign")) sign = Text("Front/Sign"), ++wins;
    }
}

TEST_F(GoldenTour, ItsSceneryFillsAWindowThatIsMadeToStand) {
    Sit();
    // A copy, since the screen is shared and has to be put back before the test ends.
    const Screen before = Screen::Current();
    const SceneObject &stage = *Find("Stage"), &sky = *Find("Stage/Sky");
    // Width and height change places, which turns a lying window into a standing one.
    std::swap(Screen::Current().width, Screen::Current().height);
    Stop("standing");
    EXPECT_GT(sky.transform.scale.y, 1);
    EXPECT_LT(stage.transform.position.y, 0) << "clear of the seats";
    Screen::Current() = before;
    Stop("lying");
    EXPECT_EQ(std::pair(sky.transform.scale.y, stage.transform.position.y), std::pair(1.0f, 0.0f));
}

TEST_F(GoldenTour, MusicRestsWhenNobodyPlays) {
    const auto plays = [] { return GSManager::Find("Music").GetUseCount() > 0; };
    Sit();
    Play(NOTHING);
    EXPECT_TRUE(plays());
    // After 14 seconds without a spin the music is no longer in use; the next play has to bring it
    // back.
    Run(14);
    EXPECT_FALSE(plays());
    EXPECT_GT(GSManager::Instance()->GetAudioMixerGroup(GSMixerGroup::Music)->gain->value, 0)
        << "a screen over the game has music too";
    Play(NOTHING);
    EXPECT_TRUE(plays());
}

TEST_F(GoldenTour, TheTitleSwaysWithTheMusicOfFreeSpins) {
    Sit();
    Begin(R"({"feature": 0})");
    const IGSHandler& music = GSManager::Find("Free_Spins_Music");
    const Ref<Animator> title = Find("Game Contents/Stage/Title")->Get<Animator>();
    int beats = 0;
    bool swayed = false;
    Finish([&] {
        const bool sways = title->GetState().Is("Beat");
        // Counts only the frame in which the swaying begins. The exchange is skipped while the
        // title rests, so the assignment below has to clear the flag.
        if (sways && !std::exchange(swayed, sways)) {
            ++beats;
            // The remainder is the distance to the nearest beat, before or after it: 7.9 gives
            // -0.1 and 8.2 gives 0.2.
            EXPECT_LT(std::abs(std::remainder(music.GetBeat(), 1)), 0.26) << "two frames";
        }
        swayed = sways;
    });
    EXPECT_GT(beats, 20);
}

TEST_F(GoldenTour, ItsMusicComesBackWhileItStillFadesOut) {
    Sit();
    flow().ChangeMusic("Bonus_Music");
    // Asked for in the same frame, before the first change could go anywhere. Exactly one use
    // afterwards means that the music was neither lost nor started twice.
    flow().ChangeMusic("Music");
    Run(4);
    EXPECT_EQ(GSManager::Find("Music").GetUseCount(), 1);
}

TEST_F(GoldenTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(GoldenTour, LineWinsOfClientAndServerAreThoseOfTheRules) {
    Sit();
    Begin(NOTHING);
    Json machine;
    // Copies the machine's entry out of the server's catalogue, so that the server's own counting
    // can be run on the same stops.
    Prepare([&](Korvane::Local::Call& call) { machine = call.catalogue["machines/golden"]; });
    const GoldenRules rules;
    ReelWindow& reels = flow().reels();
    int64_t before = 0;
    for (int i = 0; i < 20'000; ++i) {
        List<int> stops = List<int>::Empty();
        for (const auto& strip : rules.strips) stops.push_back(Random::Range(0, static_cast<int>(strip.size())));
        const Json::List indices(stops.begin(), stops.end());
        // The symbols are put straight into the reels' data and counted there, so no reel has to
        // turn for the 20,000 rounds.
        FillDeck(reels.data(), *GlobalReelStrips::Instance()->GetReelStrips(), stops);
        reels.CountWins(1);
        const int64_t earned = Get("./spin/earnCredit");
        // The credit earned keeps adding up, so the exchange takes the old total and stores the
        // new one in a single step.
        ASSERT_EQ(earned - std::exchange(before, earned), rules.Pay(stops) * 50) << Json(indices).Write();
        using namespace Korvane::Local::Rounds;
        // The server's count is in bets of a line, like that of the rules, and needs no factor.
        ASSERT_EQ(Pay(machine, Show(machine["strips"].Items()[0].Items(), machine["heights"].Items(), indices)),
                  rules.Pay(stops));
    }
}

TEST_F(GoldenTour, PaysWhatTheReelsShow) {
    Sit();
    Play(NOTHING);
    EXPECT_EQ(Credit(), 999'000);
    EXPECT_EQ(Play(SMALL), 58 * 50);
    EXPECT_EQ(Credit(), 998'000 + 58 * 50);
    SetBet(400);
    Begin(BIG);
    // The big win has to be on the stage before the round is finished, or its celebration could be
    // missed.
    WaitUntil("the celebration", [&] { return Find("Big Win/Parts"); });
    Stop("big win");
    Finish();
    EXPECT_EQ(Credit(), 998'000 + 58 * 50 - 400 + 460 * 20);
}

TEST_F(GoldenTour, PlaysFreeSpinsAtDoublePay) {
    Sit();
    Json wish = Json::Parse(SCATTERS);
    Json::List spins(16, Json::Parse(NOTHING));
    spins[1] = Json::Parse(SMALL);
    // This copy is taken before the spins are attached, so it brings three scatters and no list of
    // its own. The 16 entries are then the eight first spins and the eight that it adds.
    spins[2] = wish;
    wish.Set("spins", spins);
    EXPECT_EQ(Play(wish.Write()), 2 * 58 * 50);
    // The spin that was paid for counts too.
    EXPECT_EQ(Get<int>("./game/spinCount"), 1 + 16) << "8 spins, and 8 more for the scatters among them";
    EXPECT_EQ(Credit(), 999'000 + 2 * 58 * 50);
}

TEST_F(GoldenTour, GreatWinsCountToTheirEndAndHaveTheStageForThemselves) {
    Sit();
    Begin(fmt::format(R"({{"stops": [5, 26, 18, 26, 0], "spins": [{}, {}]}})", BIG, NOTHING));
    std::string title;
    int spins = 0, celebrated = 0;
    Finish([&] {
        const std::string now = Text("Stage/Title");
        // A new title that starts with FREE SPINS marks the next spin. When the second one begins,
        // the meter must already show all that the big win before it brought.
        if (std::exchange(title, now) != now && now.starts_with("FREE SPINS") && ++spins == 2)
            EXPECT_EQ(Text("In Game/Win/Text Win"), FormatUtility::CommaNumberFormat(Get("./turn/earnCredit")));
        EXPECT_FALSE(Find("Stage/Front/Sign")) << "the next spin would cut it off";
        // Counts frames, only to prove that there was a celebration at all.
        if (Find("Big Win/Parts")) ++celebrated;
    });
    EXPECT_GT(spins, 1);
    EXPECT_GT(celebrated, 0);

    Begin(BIG);
    Finish([&] {
        if (Find("Big Win/Parts")) EXPECT_FALSE(Find("Stage/Front/Sign"));
    });
    // In the base game the sign is held back during the celebration, and it has to come after it.
    WaitFor("Stage/Front/Sign");
}
TEST_F(GoldenTour, SurvivesBadAnswers) {
    Sit();
    // Stops outside the strips are played as a whole turn; the answers below are damaged in their
    // structure instead.
    Play(R"({"stops": [-1, 99, 32, 1000, -500]})");
    ExpectToSurvive(R"({"damage": {"result": {"reel_output_list": [1, 2]}}})");
    ExpectToSurvive(R"({"damage": {"symbol_data": [{"column": 9}]}})");
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 77}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 1, "spins": [{"result": {"reel_output_list": []}}]}]}})");
}

TEST_F(GoldenTour, EndsTheTurnWhenAClaimFails) {
    Sit();
    Tolerate("CommonError");
    Begin(R"({"stops": [2, 19, 1, 17, 30],
              "damage": {"bonus_result": [{"bonus_id": 1, "uid": "unknown", "needs_claim": true, "earn_credit": 5}]}})");
    // PassTotal is called at each check, before the flow is asked whether it is ready.
    WaitUntil("the end of the turn", [&] { return PassTotal(), flow().IsReady(); });
    EXPECT_TRUE(Get<bool>("./turn/askedClaims/unknown"));
    // The bet is spent, and the 5 that could not be claimed are not added.
    EXPECT_EQ(Credit(), CREDIT - BET);
}

TEST_F(GoldenTour, GivesBackTheBetOfASpinThatFails) {
    Sit();
    Tolerate("CommonError");
    Tolerate("refused with NOT_ENOUGH_CREDIT_ERROR");
    // Emptied only on the server and after sitting down, so the game still believes that it can
    // pay and the refusal comes from the server.
    Prepare([](Korvane::Local::Call& call) { call.player.me.credit = 0; });
    Begin(NOTHING);
    WaitUntil("the reels", [&] { return flow().IsReady(); });
    EXPECT_EQ(Credit(), CREDIT);
}

TEST_F(GoldenTour, SpinsByItselfWhileTheCreditLastsAndNobodyBetsMoreThanHeHas) {
    // Two bets of 1,000 and a rest of 500 that can't pay for a third.
    Sit(2500);
    NextRound(NOTHING);
    NextRound(NOTHING);
    // Holding the button starts the automatic play, where a tap would start one spin.
    Hold("In Game/Button Spin", 1.2);
    WaitForText("NOT ENOUGH COINS");
    EXPECT_FALSE(Get<bool>("./autoSpin"));
    Stop("broke");
    Tap("In Game/Button Spin");
    Run(1);
    EXPECT_EQ(Credit(), 500);
    // The tap with 500 left has begun no turn.
    EXPECT_EQ(Get<int>("./game/turnCount"), 2);
}

TEST_F(GoldenTour, PayTableTellsWhatIsPaid) {
    Sit();
    const GoldenRules rules;
    for (const int64_t bet : {1000, 2000}) {
        SetBet(bet);
        OpenPayTable();
        const auto entries = Find("Pay Table/Pays")->GetChildren();
        ASSERT_EQ(entries.size(), rules.pays.size() - 1) << "all but the bonus pay";
        for (int symbol = 0; const auto& entry : entries) {
            // The entries leave out the bonus, so its number is stepped over: the second entry is
            // symbol 2.
            symbol += symbol == GoldenRules::BONUS;
            std::string expected;
            for (int count = 5; count > 0; --count)
                if (const int64_t pay = rules.pays.at(symbol)[count - 1])
                    expected += fmt::format("{}{}\n", count, FormatUtility::CommaNumberFormat(pay * bet / 20));
            const std::string& text = entry->Find("Text")->Get<Label>()->GetText();
            EXPECT_EQ(std::regex_replace(text, std::regex("<[^>]*>"), "") + "\n", expected) << symbol;
            // The symbol moves on here, after its last use for this entry.
            EXPECT_EQ(entry->Find("Icon")->Get<Image>()->GetPicture(), SymbolTable::Current().GetSprite(symbol++, 0));
        }

        Tap("Pay Table/Button Back");
        const auto lines = Find("Pay Table/Lines")->GetChildren();
        ASSERT_EQ(lines.size(), rules.lines.size());
        for (size_t i = 0; i < lines.size(); ++i) {
            // Images come in threes, one for each row of a reel. The cell has to be counted for
            // the dim ones too, or the rows after them would shift.
            std::vector<int> lit;
            for (int cell = 0; const Image* const image : lines[i]->GetAllBelow<Image>())
                if (const int row = cell++ % 3; image->color.a == 1) lit.push_back(row);
            EXPECT_TRUE(std::ranges::equal(lit, rules.lines[i])) << i;
        }
        Tap("Pay Table/Button Close");
        WaitUntilGone("Pay Table");
    }
}

TEST_F(GoldenTour, PayTableOpensAndClosesWhileTheReelsSpin) {
    Sit();
    Begin(SMALL);
    // Opened by its event while the reels turn, once to be closed with Back and once to stay open
    // until the round ends.
    MachineEvents::SendContentUIEvent("OpenPaytable");
    Back();
    WaitUntilGone("Pay Table");
    MachineEvents::SendContentUIEvent("OpenPaytable");
    EXPECT_EQ(Finish(), 58 * 50);
    EXPECT_TRUE(IsPayTableOpen());
    // The open table covers the button, even with the reels at rest.
    EXPECT_FALSE(CanTap("In Game/Button Spin"));
}

}

TEST_F(GoldenTour, ARefusedSpinBringsNoLevel) {
    // With a single point missing, any spin that counted would raise the level.
    Prepare([](Korvane::Local::Call& call) { call.player.me.requiredExp = 1; });
    Start();
    Enter("golden");
    WaitFor("In Game/Button Spin");
    const int64_t coins = Get("/me/credit");
    // Done after the coins were read, so these are still what the player sees when the server
    // refuses.
    Prepare([](Korvane::Local::Call& call) { call.player.me.credit = 0; });
    Tolerate("/v3/slot/spin: 31");
    Tolerate("refused with NOT_ENOUGH_CREDIT_ERROR");
    Tap("Button Spin");
    Run(3);
    Stop("refused");
    EXPECT_FALSE(Find("Popup Level Up Full"));
    // Level, missing experience and coins all have to be as they were before the tap.
    EXPECT_EQ(std::tuple(Get<int>("/me/level"), Get("/me/requiredExp"), Get("/me/credit")),
              std::tuple(1, int64_t{1}, coins));
}

}
