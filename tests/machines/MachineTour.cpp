/*
 * Drives a whole slot machine as a player would and holds the client against the local server at
 * the end of each turn. A turn is a pair of calls: Begin notes the server's tally and starts the
 * spin, and Finish plays along until the game is ready and measures the pay from that note. Tours
 * are chains of such turns, with pictures, hurrying, auto spin and leaving midway. The fairness
 * check works without the client and runs the server's rounds in bulk to measure payback.
 */
#include "machines/MachineTour.h"

#include "blackboard/ContentBlackboard.h"
#include "core/text/FormatUtility.h"
#include "local/Messages.h"
#include "local/features/Turns.h"
#include "local/rounds/Rounds.h"
#include "slot/machine/MachineEvents.h"
#include "ui/popup/PopupManager.h"
#include "wire/messages/Play.h"

namespace ZaruDovido::Slot {

namespace Local = Korvane::Local;

namespace {

// A running sum over all turns, kept with the player. Paid reads it, and the difference between
// two readings is what the turns in between have won.
void CountPaid(Local::Call& call) { call.player.Number("tours/paid") += call.turn.win; }
const Local::TurnRule PAID{CountPaid};

// Text that is no number counts as 0, not as the usual value.
int Wanted(const char* variable, int usual) {
    const char* const wanted = std::getenv(variable);
    return wanted ? std::atoi(wanted) : usual;
}

// What a game's bonus costs wherever it is sold, in bets. A buck is worth the coins that the shop's first offer has for
// it.
std::vector<double> GetBonusPrices(const Local::Catalogue& catalogue, int64_t gameId) {
    // Up to three sources are looked through, and one that does not sell this game's bonus adds
    // nothing. Say the first offer gives 1,000,000 coins for 5 bucks: a ticket of 10 bucks is then
    // worth 2,000,000 coins, which at a ticket bet of 1,000 is a price of 2,000 bets.
    const std::string id = std::to_string(gameId);
    const Json &bets = catalogue["bonus_sale"]["betsForCoins"][id],
               &hundredths = catalogue.GetAnswer("LobbyResponseV8")["winxNumeratorDict"][id],
               &coins = catalogue["shop"]["shops"].Items().at(0)["products"].Items().at(0);
    std::vector<double> prices;
    if (!bets.IsNull()) prices.push_back(bets.Number());
    if (!hundredths.IsNull()) prices.push_back(hundredths.Number() / 100);
    for (const Json* const product : catalogue.GetProducts())
        for (const Json& item : (*product)["itemList"].Items()) {
            const Json& ticket = item["itemDetailInfo"];
            if (!item["itemType"].Text().starts_with("TICKETED_BONUS_TICKET") ||
                Local::Whole(ticket["gameId"]) != gameId)
                continue;
            const double worth =
                (*product)["price"].Number() * coins["item"]["baseCredit"].Number() / coins["price"].Number();
            prices.push_back(worth / ticket["bet"].Number());
        }
    return prices;
}

}

void MachineTour::Sit(int64_t credit) {
    // The player is made ready before the start, so that the client enters with this credit and
    // level.
    Prepare([&](Local::Call& call) {
        call.player.me.credit = credit;
        call.player.me.level = 500;  // where no new level comes in between
    });
    Start();
    Return();
}

void MachineTour::Return() {
    Enter(title);
    WaitUntil("the machine", [&] { return game().IsReady(); });
    SetBet(BET);
}

void MachineTour::SetBet(int64_t bet) {
    // The event takes the index of a bet, not its amount. The bet has to be in the machine's list,
    // and the check after it fails if it did not take.
    MachineEvents::SendCreditEvent("UpdateBetIndex", Get<List<int64_t>>("./betList").IndexOf(bet));
    ASSERT_EQ(Get("./betCredit"), bet);
}

void MachineTour::Rewrite(std::string_view json) {
    // Each member named is set to null first, so that its old contents go instead of mixing with
    // the new ones. Members not named stay as they are.
    const Json members = Json::Parse(json);
    for (const auto& [key, value] : members.Members())
        Amend("machines/" + title, fmt::format(R"({{"{}": null}})", key));
    Amend("machines/" + title, json);
}

std::string MachineTour::TextUnderPointer(const std::string& wheel, const std::string& segments) const {
    const Vector3 pointer = Find(wheel + "/Pointer")->WorldPosition();
    const auto distance = [&](const Label* text) { return Length(text->sceneObject->WorldPosition() - pointer); };
    // Picks the label whose place in the world is nearest to the pointer, so there has to be at
    // least one label below the segments. Line breaks become spaces, so that a text in two lines
    // can be compared as one.
    std::string text = std::ranges::min(Find(wheel + "/" + segments)->GetAllBelow<Label>(), {}, distance)->GetText();
    std::ranges::replace(text, '\n', ' ');
    return text;
}

int64_t MachineTour::Paid() {
    int64_t paid = 0;
    Prepare([&](Local::Call& call) { paid = call.player.Number("tours/paid"); });
    return paid;
}

void MachineTour::Begin(std::string_view wish) {
    // Both notes and the wish have to come before the tap: the spin may be counted and paid at
    // once, and would then be missed.
    paidBefore = Paid();
    turnsBefore = Get<int>("./game/turnCount");
    NextRound(wish);
    Tap("In Game/Button Spin");
    WaitUntil("the spin", [&] { return Get<int>("./game/turnCount") > turnsBefore; });
}

int64_t MachineTour::Finish(const std::function<void()>& meanwhile) {
    // Asks for readiness first, so the caller's function no longer runs once the turn is over. It
    // runs before the total is passed on, and can thus still read what the popup says.
    const auto hasEnded = [&] {
        if (game().IsReady()) return true;
        if (meanwhile) meanwhile();
        PassTotal();
        PlayAlong();
        return false;
    };
    WaitUntil("the end of the turn", hasEnded, 600);
    // Needs paidBefore from Begin, or set by hand where a turn starts in another way. The client's
    // own sum and its credit are both held against the server's.
    const int64_t win = Paid() - paidBefore;
    EXPECT_EQ(Get("./turn/earnCredit"), win);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    // Before the next turn clears it, which auto spin may begin at once.
    if (win > 0) EXPECT_NE(Text("In Game/Win").find(FormatUtility::CommaNumberFormat(win)), std::string::npos);
    return win;
}

void MachineTour::TourBaseGame(std::string_view loss, std::string_view win) {
    Sit();
    Stop("entered");
    EXPECT_EQ(Play(loss), 0);
    EXPECT_GT(Play(win), 0);
    Stop("win");
    MachineEvents::SendContentUIEvent("OpenPaytable");
    for (const char* const page : {"pays", "features", "lines"}) {
        Stop(page);
        TryTap("Pay Table/Button Next");  // one page needs none
    }
    Tap("Pay Table/Button Close");
    WaitUntilGone("Pay Table");
}

void MachineTour::TourFeature(std::string_view wish, double secondsBetweenPictures, std::string_view leadUp) {
    Sit();
    const Clock& clock = World::Current().clock;
    // Each of the four rounds needs the lead-up anew, as the feature's turn before it has used it
    // up.
    const auto playLeadUp = [&] {
        if (!leadUp.empty()) Play(leadUp);
    };
    playLeadUp();
    Begin(wish);
    double next = clock.time + secondsBetweenPictures;
    int pictures = 0;
    const double begun = clock.time;
    EXPECT_GT(Finish([&] {
                  // At most nine pictures are taken, however long the feature lasts.
                  if (clock.time < next || pictures == 9) return;
                  Stop(fmt::format("feature {}", ++pictures));
                  next = clock.time + secondsBetweenPictures;
              }),
              0);
    // The length of the round at its own pace, by which the last round knows when to leave.
    const double watched = clock.time - begun;

    playLeadUp();
    Begin(wish);
    Finish([&] { Hurry(); });
    AwaitRest("a rest");

    playLeadUp();
    // No Begin here, since the button is held rather than tapped, so the note that Finish measures
    // from is taken by hand.
    paidBefore = Paid();
    NextRound(wish);
    Hold("In Game/Button Spin", 1.2);
    ASSERT_TRUE(Get<bool>("./autoSpin"));
    Finish();
    // Only once another turn runs by itself is auto spin proven, and the tap then ends it.
    WaitUntil("the next turn", [&] { return !game().IsReady(); });
    Tap("In Game/Button Spin");
    AwaitRest("the end of auto spin");

    playLeadUp();
    Begin(wish);
    // Leaves in the midst of the feature: after 10 seconds if it took 30 when watched. The game
    // must then be gone without a popup left, and be playable again on return.
    for (const double end = clock.time + watched / 3; clock.time < end; Frame()) PlayAlong();
    MachineEvents::SendContentEvent("LeaveGame");
    WaitFor("Main Canvas/Lobby");
    WaitUntilGone("Curtain");
    EXPECT_FALSE(Find("Game Canvas")->GetBelow<GameFlow>(true));
    EXPECT_FALSE(PopupManager::Instance()->Exist());
    Return();
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    Play("{}");
}

int64_t MachineTour::PlayBoughtBonus() {
    // The bought spin starts without the spin button, so the count of turns and the tally are
    // noted before the purchase.
    const int turns = Get<int>("./game/turnCount");
    paidBefore = Paid();
    Tap("Button Instant Bonus");
    WaitFor("IAM Buy Button");
    Run(1);
    Stop("offer");
    Tap("IAM Buy Button");
    WaitForText("with your bucks?");
    Tap("Button Yes");
    WaitFor("Button Boost");
    Back();
    WaitUntil("the spin", [&] { return Get<int>("./game/turnCount") > turns; });
    return Finish();
}

void MachineTour::AwaitRest(std::string_view what) {
    // Unlike Finish this compares no pay, so it also suits turns that are cut short. The game is
    // asked again at the end, because passing the total or playing along may have brought it to
    // rest.
    const auto rests = [&] {
        PassTotal();
        if (!game().IsReady()) PlayAlong();
        return game().IsReady();
    };
    WaitUntil(what, rests, 600);
}

void MachineTour::Hurry() {
    // A popup in the way is tapped off first; only without one does the press go to the spin
    // button.
    if (!TryTap("Popup Manager/Shade")) MachineEvents::Channel{MachineEvents::SPIN_BUTTON}(MachineEvents::SPIN_BUTTON);
}

void MachineTour::PlayEachRound(int feature) {
    size_t count = 0;
    Prepare([&](Local::Call& call) {
        count = call.catalogue["machines/" + title]["features"].Items().at(feature)["rounds"].Items().size();
    });
    for (size_t round = 0; round < count; ++round)
        Play(fmt::format(R"({{"feature": {}, "round": {}}})", feature, round));
}

void MachineTour::ExpectToSurvive(std::string_view wish) {
    // The complaint is expected here and must not fail the test. After the bad turn the credit has
    // to agree, no bonus may be left over, and a plain turn has to play to its end.
    Tolerate("The turn ends early");
    Begin(wish);
    AwaitRest("the end of the turn");
    EXPECT_EQ(Get("/me/credit"), Me().credit) << wish;
    EXPECT_FALSE(ContentBlackboard::Bonus());
    Run(1);
    Begin("{}");
    AwaitRest("the end of the next turn");
    EXPECT_EQ(Get("/me/credit"), Me().credit) << wish;
}

int64_t MachineTour::Collect(const Local::Rounds::Table& table, const Json::List&) {
    return Local::Rounds::Settle(table);
}

void MachineTour::ExpectFairRounds(int enoughToJudge) {
    // The sanitizers need only see every kind of round, and so does who builds quickly; the figures are the same there.
#ifdef __SANITIZE_ADDRESS__
    const int usual = 3'000;
#else
    const int usual = enoughToJudge;
#endif
    const int spins = Wanted("PAYBACK_SPINS", usual);
    const int bet = Wanted("PAYBACK_BET", BET);
    // With fewer spins than this the figures scatter too much, so only the bonuses for nothing are
    // checked.
    const bool isJudged = spins >= enoughToJudge;
    Json machine, kept;
    std::vector<double> prices;
    Prepare([&](Local::Call& call) {
        machine = call.catalogue["machines/" + title];
        prices = GetBonusPrices(call.catalogue, Local::Whole(machine["game"]["gameId"]));
    });
    // A fixed seed, so that the same count of spins gives the same figures in every run.
    std::mt19937_64 chance(1);
    const Local::Rounds::Table table{machine, kept, chance};
    int64_t win = 0, inLines = 0;
    int bonuses = 0, bonusesForNothing = 0;
    const auto play = [&](const Json& wish) {
        const auto outcome = Local::Rounds::Spin(table, Json::Object{{"bet", bet}}, wish);
        const Json::List& won = outcome.contents["bonus_result"].Items();
        const int64_t paid = outcome.win + Collect(table, won),
                      paidInLines = Local::Whole(outcome.contents["result"]["earn_credit"]);
        win += paid;
        inLines += paidInLines;
        if (won.empty()) return;
        ++bonuses;
        // A lone bonus of this kind is already counted in the lines, so it was for nothing if the
        // whole round paid 0. Any other has to add something to what the lines paid.
        const bool isInLines = won.size() == 1 && lineBonus > 0 && won[0]["bonus_id"] == lineBonus;
        bonusesForNothing += paid == (isInLines ? 0 : paidInLines);
    };
    for (int i = 0; i < spins; ++i) play(Json());
    const Json extra = Local::Rounds::Enter(table)["extra_bet_ratio_list"].Items().at(0);
    // The extra bet is part of the stake. With a ratio of 1 to 4, 100 spins at 1,000 stake
    // 125,000.
    const double staked = bet * (1 + extra["numerator"].Number() / extra["denominator"].Number()) * spins;
    const double payback = 100.0 * win / staked, spinsToBonus = 1.0 * spins / bonuses;
    fmt::print("{} pays back {:.1f} of a hundred, {:.1f} in its lines; a bonus in {:.0f} spins\n", title, payback,
               100.0 * inLines / staked, spinsToBonus);

    const int sold = prices.empty() ? 0 : spins / 10;
    // The payback is reckoned by now, so the sum can start again for the bonuses bought with
    // tickets.
    win = 0;
    for (int i = 0; i < sold; ++i) play(Local::Rounds::WishOfTicket(machine));
    EXPECT_EQ(bonusesForNothing, 0);
    if (!isJudged) return;
    EXPECT_NEAR(payback, 95, 5);
    EXPECT_NEAR(spinsToBonus, 45, 15);
    // A bonus that pays 45.5 bets on average and costs 50 gives back 91 of a hundred; 85 to 97
    // will do. Each price is judged by the same average.
    for (const double price : prices) {
        const double worth = 1.0 * win / bet / sold;
        fmt::print("    its bonus pays {:.1f} bets, and costs {:.1f}\n", worth, price);
        EXPECT_NEAR(100 * worth / price, 91, 6);
    }
}

}
