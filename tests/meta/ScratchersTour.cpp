/*
 * Plays scratch cards by tapping through the running client, and checks how cards are planned from
 * their data. The earlier tests reach a card through the collection or the inbox and follow it to
 * the credit it pays; a later one opens the popup directly for a range of kinds. The last two
 * leave the popup out and build a CardPlan from a card put on the blackboard. State is set with
 * Amend and Prepare ahead of the step that depends on it, and taps follow the order of the
 * screens, with waits where a popup has to come or go first.
 */
#include <fstream>
#include <set>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/ui/layout/Rectangle.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/club/Clubs.h"
#include "local/features/scratchers/Scratchers.h"
#include "meta/scratchers/cards/CardPlan.h"
#include "meta/scratchers/cards/ScratcherCell.h"
#include "state/metagames/Scratchers.h"
#include "tours/Tour.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

namespace {

using ClientModels::RewardCauseType, ClientModels::RewardResultScratcher, ClientModels::ScratcherName;

struct ScratchersTour : Tour {
    void RunEvent() {
        Amend("collecting_game", R"({"events": [{"info": {"id": 304, "type": "COLLECTING_GAME",
                                                 "constraints": {"collectingGameId": 1}}}]})");
    }
    // Sets the count rather than adding to it, so pieces won earlier in a test don't change how
    // many cards can be made.
    void GivePieces(int perKind) {
        Prepare([=](Local::Call& call) {
            for (ClientModels::ScratcherPieceInfo& piece : Local::GetSharedPieces(call)) piece.possessions = perKind;
        });
    }
    // Until the card is played.
    void Scratch(const std::string& picture = "") {
        WaitFor("Popup Scratcher Game/Button Scratch");
        // The picture is taken before the tap, while the card is still covered.
        if (!picture.empty()) Stop(picture);
        Tap("Popup Scratcher Game/Button Scratch");
        WaitFor("Popup Scratcher Game/Collect Board");
        Run(1.1);  // the first press would end the counting
    }
    // The cells are within the card, and none lies over another.
    static void ExpectOrder() {
        // Each cell is compared with those before it, so every pair is checked once.
        std::vector<Rect> places;
        for (const auto* const cell : World::Current().FindAll<ScratcherCell>()) {
            const auto& rectangle = *cell->Get<Rectangle>();
            // The anchored position counts as the middle of the cell: a size of 100 by 60 at (0,
            // 0) gives the corner (-50, -30).
            const Vector2 size = rectangle.GetSize(), corner = rectangle.GetAnchoredPosition() - size * 0.5f;
            const Rect place{corner.x, corner.y, size.x, size.y}, room = CardPlan::ROOM;
            // The smallest of the four margins decides, so one side sticking out by more than 0.1
            // is enough to fail.
            EXPECT_GE(
                std::min({place.x - room.x, place.y - room.y, room.Right() - place.Right(), room.Top() - place.Top()}),
                -0.1f);
            EXPECT_GE(std::min(size.x, size.y), 30);
            for (const Rect& other : places) EXPECT_FALSE(place.Overlaps(other));
            places.push_back(place);
        }
        // With no cells found the loop checks nothing, and the test would pass on an empty card.
        EXPECT_FALSE(places.empty());
    }
    // A card as the client reads it, with the symbols of its content.
    ScratchCard Read(const RewardResultScratcher& card) {
        // The symbols are read at the first call and kept for the rest of the test, which matters
        // where hundreds of cards are read.
        if (assets.symbolAssets.empty()) {
            std::ifstream file(InProject("content/lobby0/scratchers/Scratcher Cards.json"));
            const Json cards = Json::Parse(std::string(std::istreambuf_iterator(file), {}));
            // An entry is either a bare string or an object that holds its text.
            for (const Json& symbol : cards["symbolAssets"].Items())
                assets.symbolAssets.push_back(
                    {symbol.Is<std::string>() ? symbol.Text() : symbol["text"].Text(), symbol["value"].Text()});
        }
        // The card takes the place of the former one under "card", where the last test finds it
        // again to alter its counts.
        return {ClientAPI2Blackboard::ReplaceChild(MainBlackboard::Get(), "card", card), assets, false};
    }
    // A cell that several steps open is counted once, so the size of the set is the number of
    // different cells opened.
    static std::set<int> GetPlayed(const CardPlan& plan) {
        std::set<int> played;
        for (const CardStep& step : plan.steps) played.insert(step.cells.begin(), step.cells.end());
        return played;
    }
    void ExpectAgreement() { EXPECT_EQ(Get("/me/credit"), Me().credit); }

    ScratcherCellAssets assets;
};

}

TEST_F(ScratchersTour, ChestsBringPiecesAndPiecesMakeCards) {
    RunEvent();
    // This is the chest tapped below as "Chest 03".
    Prepare([](Local::Call& call) { call.player.Number("collectingGame/nextChest") = 3; });
    Start();
    WaitFor("Event Button/Lobby Button Scene");
    Stop("lobby");
    Enter("golden");
    WaitFor("Meta Icon Group/In Game Button Scene");
    Spin();
    Stop("earned");
    Tap("Bet/Button Plus");
    WaitForText("better chests");
    Tap("Bet/Button Minus");
    Tap("Meta Icon Group/In Game Button Scene");
    WaitForText("chests bring pieces");
    Tap("Button Yes");
    Stop("collection");
    Tap("Collecting Game/Chest 03");
    WaitFor("Chest Result/Chest");
    Stop("closed chest");
    Tap("Chest Result/Chests");
    // Short enough to catch the chest bursting, before the wait for the item it brings.
    Run(0.4);
    Stop("burst");
    WaitFor("Chest Result/Scratcher Item");
    Run(2);
    Stop("chest");
    Tap("Chest Result/Button Okay");
    Run(1);
    Stop("tray");
    Run(1);
    Stop("flight");
    Tap("Collecting Game/Tray");
    WaitUntilGone("Collecting Game/Tray");
    Tap("Collecting Game/Chest Free");
    WaitFor("Free Chest");
    Stop("free chest");
    Tap("Free Chest/Button Collect");
    WaitUntilGone("Free Chest");
    // Once collected, the free chest can't be taken a second time.
    EXPECT_FALSE(CanTap("Collecting Game/Chest Free"));
    Tap("Collecting Game/Chest Buy");
    WaitFor("Shop");
    Stop("shop");
    Back();
    Tap("Collecting Game/Button Right");
    Tap("Collecting Game/Button Magnifier");
    Stop("closer");
    Tap("Collecting Game/Scratcher Zoom In");
    Back();
    WaitUntilGone("Collecting Game");

    GivePieces(4);  // for two cards, or more
    Tap("Meta Icon Group/In Game Button Scene");
    WaitFor("Collecting Game/Tab Base Area");
    Stop("complete");
    Tap("Collecting Game/Base/Button Scratch");
    Run(0.4);
    Stop("pieces");
    Scratch("covered");
    Stop("first card");
    // Continue goes on to the next card of the run; after the last one the board has Collect,
    // which leads to the total.
    Tap("Collect Board/Continue");
    Run(1);
    Scratch();
    Tap("Collect Board/Collect");
    WaitFor("Popup Total Result");
    Stop("both cards");
    Tap("Popup Total Result/Button Yellow");
    WaitUntilGone("Popup Total Result");
    ExpectAgreement();
    EXPECT_FALSE(CanTap("Collecting Game/Base/Button Scratch"));
    Back();
    WaitUntilGone("Collecting Game");
    // One more spin shows that the balance still agrees when play goes on after the cards.
    Spin();
    ExpectAgreement();
}

TEST_F(ScratchersTour, TheCollectionClosesWithItsEventButNotOverACard) {
    Amend("collecting_game", R"({"events": [{"hours": 24, "info": {"id": 304, "type": "COLLECTING_GAME",
                                                                   "constraints": {"collectingGameId": 1}}}]})");
    Start();
    GivePieces(2);
    Tap("Event Button/Lobby Button Scene");
    Tap("Button Yes");
    Tap("Collecting Game/Base/Button Scratch");
    WaitFor("Popup Scratcher Game/Button Scratch");
    // The 24 hours of the event run out while the card is open and still covered.
    Skip(Local::DAY);
    Scratch();
    // The card can still be played, and the notice has to wait until its prize is collected.
    EXPECT_EQ(Text().find("This event is over"), std::string::npos);
    Tap("Collect Board/Collect");
    WaitForText("This event is over");
    Tap("Button Yes");
    WaitUntilGone("Collecting Game");
}

TEST_F(ScratchersTour, ARunThatEndsWithItsEventTellsEachCardOnce) {
    Amend("collecting_game", R"({"events": [{"hours": 24, "info": {"id": 304, "type": "COLLECTING_GAME",
                                                                   "constraints": {"collectingGameId": 1}}}]})");
    Start();
    // Two of each kind make one card and four make two in the tests above, so six leave a third
    // card to go on to.
    GivePieces(6);
    Tap("Event Button/Lobby Button Scene");
    Tap("Button Yes");
    Tap("Collecting Game/Base/Button Scratch");
    Scratch();
    Tap("Collect Board/Continue");
    Run(1);
    Scratch();
    Skip(Local::DAY);
    // With the event over, Continue leads to the total instead of the third card, and the two
    // cards played are listed once each.
    Tap("Collect Board/Continue");
    const Blackboard& total = *Blackboard::Of(WaitFor("Popup Total Result"));
    EXPECT_EQ(total.GetValue<List<int64_t>>("_prizeList").size(), 2u);
}

TEST_F(ScratchersTour, TheInboxPlaysCardsAndTellsOfAnInterruptedOne) {
    Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
    Prepare([](Local::Call& call) {
        // The first of the three is scratched by hand, and auto scratch takes the others to the
        // total without further taps.
        Local::SendScratchers(call, ScratcherName::RICH_PALACE, 3, RewardCauseType::GM_GIFT);
    });
    Start();
    Tap("Button Lobby Inbox");
    WaitFor("Inbox Cell");
    Stop("inbox");
    Tap("Inbox Cell/Button Accept");
    Scratch();
    Tap("Collect Board/Continue");
    Run(1);
    Tap("Popup Scratcher Game/Button Scratch");
    Tap("Popup Scratcher Game/Button Auto Scratch");
    WaitFor("Popup Total Result");
    Stop("total");
    Tap("Popup Total Result/Button Yellow");
    WaitUntilGone("Inbox Cell");
    ExpectAgreement();

    Prepare([](Local::Call& call) {
        Local::SendScratchers(call, ScratcherName::RICH_PALACE, 1, RewardCauseType::GM_GIFT);
    });
    Start();
    Tap("Button Lobby Inbox");
    Tap("Inbox Cell/Button Accept");
    WaitFor("Popup Scratcher Game/Button Scratch");
    Run(0.1);
    // The credit is read with the card open but not scratched. After the restart it must be the
    // same, so the interrupted card is neither paid again nor taken back.
    const int64_t paid = Me().credit;
    Launch();
    WaitForText("Rich Palace was interrupted");
    Stop("interrupted");
    EXPECT_EQ(Me().credit, paid);
    Tap("Button Yes");
    Start();
    EXPECT_EQ(Text().find("interrupted"), std::string::npos) << "it is told once";
    ExpectAgreement();
}

TEST_F(ScratchersTour, EveryKindIsLaidOutAndPlayed) {
    Start();
    for (int name = 1; name <= 46; ++name) {
        ClientModels::RewardResult result;
        Prepare([&](Local::Call& call) {
            // The result is captured by reference and used right after, so this relies on Prepare
            // having run the call by the time it returns.
            result = Local::Grant(call, Local::PromiseScratcher(call, static_cast<ScratcherName>(name)));
        });
        Blackboard* const board = ClientAPI2Blackboard::ReplaceChild(MainBlackboard::Get(), "card", result);
        MetaPopupUtils::OpenPopup(SCRATCHER_SCENE, nullptr,
                                  {{"_scratcherRewardResult", Ref(board)}, {"_isReward", true}});
        Run(0.1);
        // Kinds 37 to 41 skip the whole check, the margins and the least size included.
        if (name < 37 || name > 41) ExpectOrder();  // on a ladder they do
        const std::string kind = Value(static_cast<ScratcherName>(name)).Text();
        Scratch(kind + " covered");
        Stop(kind);
        Tap("Collect Board/Collect");
        // The next kind is found by the same paths, so this popup has to be gone before another
        // opens.
        WaitUntilGone("Popup Scratcher Game");
    }
}

// Where each prize has a cell of its own, the sum of those that light up is what the card has won.
TEST_F(ScratchersTour, WhatWinsLightsUp) {
    using enum ScratcherRule;
    const std::set<ScratcherRule> plain{INSTANT_CASH_DEFAULT, INSTANT_CASH_WIN_IT_ALL,      WINNING_NUMBERS_DEFAULT,
                                        POKER_DEFAULT,        WINNING_NUMBERS_DYNAMIC_ROWS, MATCH_THREE_ROW,
                                        KENO_STEPPED},
        multiplied{POKER_MULTIPLIER, WINNING_NUMBERS_GLOBAL_MULTIPLIER, KENO_STEPPED_MULTIPLIER};
    Start();
    // Every kind is printed 30 times: i = 0 gives kind 1, i = 45 gives 46, and i = 46 starts again
    // at 1.
    for (int i = 0; i < 46 * 30; ++i) {
        RewardResultScratcher printed;
        Prepare([&](Local::Call& call) {
            const auto promise = Local::PromiseScratcher(call, static_cast<ScratcherName>(1 + i % 46));
            printed = Local::PrintScratcher(call, *promise.value.As<ClientModels::RewardInfoValueScratcher>());
        });
        // The rule is known only once the card is printed, so cards of other rules are dropped
        // here.
        if (!plain.contains(printed.scratcherRule) && !multiplied.contains(printed.scratcherRule)) continue;
        const ScratchCard card = Read(printed);
        const CardPlan plan(card);
        // A set, because two played cells may light the same one: if both light a prize of 500, it
        // adds 500 and not 1000.
        std::set<int> lit;
        for (const int cell : GetPlayed(plan))
            if (const auto found = plan.lights.find(cell); found != plan.lights.end())
                lit.insert(found->second.begin(), found->second.end());
        int64_t sum = 0;
        for (const int cell : lit) sum += card.cells[cell].HasPrize() ? card.cells[cell].prize : 0;
        // The last cell carries the factor. std::stoi reads leading digits, so "5X" would turn a
        // sum of 300 into 1500, while a text that doesn't begin with a number throws.
        if (multiplied.contains(card.rule)) sum *= std::stoi(card.cells.back().sign->text);
        // This holds for losing cards too: where the credit is 0, no cell with a prize may light
        // up.
        EXPECT_EQ(sum, card.credit) << Value(card.name).Text();
    }
}

// Whatever a server sends, all that can be shown opens in the end.
TEST_F(ScratchersTour, ACardThatDoesntFitOpensAsItIs) {
    Start();
    for (int rule = 0; rule <= 22; ++rule) {
        // Apart from the rule and seven symbols the card keeps its defaults, so it needn't suit
        // the layout its rule expects.
        RewardResultScratcher printed{.scratcherRule = static_cast<ScratcherRule>(rule)};
        for (int i = 0; i < 7; ++i)
            printed.symbolList.push_back(
                {.symbolType = ClientModels::ScratcherSymbolType::SYMBOL, .symbolId = 500 + i});
        const ScratchCard card = Read(printed);
        EXPECT_EQ(GetPlayed(CardPlan(card)).size(), 7U) << "rule " << rule;
        // The counts stay raised from one pass to the next, so the last plan meets all five at
        // INT_MAX. Rows times columns then no longer fits an int, and still exactly the seven
        // cells must open.
        for (const char* const count : {"numBingoCard", "rowCount", "columnCount", "numRow", "numberCount"})
            BlackboardUtils::SetOrCreateValue(BlackboardUtils::FindValue<Ref<Blackboard>>("/card"), count, INT_MAX);
        EXPECT_EQ(GetPlayed(CardPlan(card)).size(), 7U) << "rule " << rule;
    }
}

}
