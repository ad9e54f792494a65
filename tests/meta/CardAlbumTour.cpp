/*
 * Plays the card album: collecting, merging and deleting cards, opening packs from the inbox, and
 * getting more cards or more room. Most tests first lay the player's cards and letters down on the
 * local server, then start the game and touch its buttons. Cards pass from a pack to the
 * inventory, and from there to the collection when they are registered or merged, so the tests
 * check them at each stage. Calling Start again stands for a game that was ended and opened anew,
 * while the server's state lives on.
 */
#include "engine/files/Preferences.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "tours/Tour.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Season.h"

namespace Korvane {

class CardAlbumTour : public Tour {
protected:
    // Replaces both lists on the server, the cards in hand and those already in the album. The
    // tests call it before Start, so the client sees these cards from the beginning.
    void Hold(Engine::List<int> cards, Engine::List<int> collected = Engine::List<int>::Empty()) {
        Prepare([&](Local::Call& call) {
            auto& info = call.player.Kept<ClientModels::MergeCardAlbumInfo>("cardAlbum");
            info.inventoryCardList = cards.Copy();
            info.collectedCardList = collected.Copy();
        });
    }
    // The reward is given as JSON, its type as the key. The types that end in FOR_INBOX arrive as
    // letters, the way Accept needs them.
    void Send(std::string_view reward) {
        Prepare([&](Local::Call& call) { Local::Grant(call, Json::Parse(reward)); });
    }
    // The first visit explains both tabs.
    void OpenAlbum(int steps = 4) {
        Tap("Merge Card Album Event Button");
        WaitFor("Card Album/Cards");
        WaitFor("Tutorial/Balloon");
        Stop("explained");
        // Each touch moves the tutorial on by one step. With a wrong number of steps the tutorial
        // stays open and the wait below fails, or a touch finds nothing to hit.
        for (int step = 0; step < steps; ++step) Tap("Tutorial/Touch Area");
        WaitUntilGone("Tutorial");
    }
    // Takes the letter that contains the text. It looks through the rows in view, so the letter
    // must not need scrolling, and where two letters match, the first row wins.
    void Accept(const std::string& text) {
        WaitForText(text);
        Run(1);
        for (const auto& row : Find("Inbox Scroll Rect")->Get<RecyclingList>()->GetVisibleRows()) {
            // All rows have the same name, and Text and Tap find things by name. For a moment this
            // row gets a name of its own, so that both mean this one and no other.
            row.rectangle->sceneObject->name = "This Cell";
            const bool isWanted = Text("This Cell").find(text) != std::string::npos;
            if (isWanted) Tap("This Cell/Button Accept");
            // The old name returns before the loop goes on or ends, since the list uses its rows
            // again and other lookups expect that name.
            row.rectangle->sceneObject->name = "Inbox Cell";
            if (isWanted) return;
        }
    }
    // Adds up the packs in all letters, so a letter with two packs counts as two. Each letter has
    // to hold a reward with a count, which is why the test that calls this empties the mail first.
    size_t CountPacks() {
        size_t count = 0;
        Prepare([&](Local::Call& call) {
            for (const auto& letter : Local::GetInbox(call))
                count += *ClientModels::FindField<int32_t>(
                    letter.extraData.As<ClientModels::InboxExtraDataReward>()->reward->value, "count");
        });
        return count;
    }
};

TEST_F(CardAlbumTour, CardsAreCollectedMergedAndPayGems) {
    // In hand are 0, 1, 3, 4, 6 and 7, in the album 2 and 5. Registering the hand makes that eight
    // different cards, the 8 in "8 / 14" below.
    Hold({0, 0, 0, 0, 1, 3, 4, 4, 6, 7}, {2, 5});
    Start();
    Stop("lobby");
    OpenAlbum();
    Stop("cards");
    EXPECT_TRUE(CanTap("Button Merge All"));

    Tap("Card Album/Cards/Button Add");
    WaitFor("New Cards");
    Stop("collected");
    Tap("Button Register");
    WaitUntilGone("New Cards");
    Tap("Button Merge All");
    WaitFor("Merging Cards");
    Run(0.4);
    Stop("merging");
    WaitFor("Merged Cards");
    Run(1);
    Stop("merged");
    Tap("Merged Cards/Button Collect");
    WaitUntilGone("Merged Cards");
    EXPECT_TRUE(CanTap("Button Free Card")) << "now and then there is a free pack, without any advertisement";
    Tap("Card Album/Button Collect");
    WaitForText("This opens once");
    Back();

    Tap("Tab Album");
    Tap("Tutorial/Touch Area");
    Tap("Tutorial/Touch Area");
    WaitUntilGone("Tutorial");
    Stop("albums");
    Tap("Album Cell");
    WaitForText("6 / 6");
    Stop("album");
    // Read before the reward is collected, to prove the ten gems both on the server and on the
    // client.
    const int64_t gems = Me().gem;
    Tap("Album/Button Collect");
    WaitFor("Popup Common Reward");
    Stop("gems");
    Tap("Popup Common Reward/Button Collect");
    WaitForText("8 / 14");
    EXPECT_EQ(Me().gem, gems + 10);
    EXPECT_EQ(Get<int64_t>("/me/gem"), Me().gem);
    // A reward that was collected must not be offered again.
    EXPECT_FALSE(CanTap("Album/Button Collect"));
    Tap("Button Arrow L");
    WaitForText("Treasures");
    Stop("locked album");
    EXPECT_FALSE(Find("Album/Button Collect"));
    Tap("Button Arrow R");
    WaitForText("Farm");
    Tap("Album/Cards/Card Cell");
    Stop("missing or magnified");
    // The cell may show a card that is still missing, and then nothing opens. Going back without
    // need would leave the album and spoil the steps that follow.
    if (Find("Magnified Card")) Back();
    Back();
    WaitUntilGone("Album");
    Tap("Tab Cards");
    EXPECT_TRUE(Find("Card Album/Cards/New")) << "a first look at the albums takes no sign away";
    // The second trip to the albums is the one that takes the signs off the new cards.
    Tap("Tab Album");
    Tap("Tab Cards");
    EXPECT_FALSE(Find("Card Album/Cards/New"));
    Back();
    WaitUntilGone("Card Album");
}

TEST_F(CardAlbumTour, TheLastCopiesOfANewCardGoOnlyWhenThePlayerSaysSo) {
    // Card 3 is in the album already, while 0 and 4 are new, so merging everything may use up a
    // card that was never registered.
    Hold({0, 0, 0, 3, 3, 3, 4, 4, 4, 4}, {3});
    Start();
    OpenAlbum();
    Tap("Button Merge All");
    WaitForText("merging would leave you none");
    Stop("last copies");
    // A brace in the text would mean that a placeholder was never filled in.
    EXPECT_EQ(Text("Popup Manager").find("{"), std::string::npos);
    Tap("Button No");
    // After a No nothing has been merged, so the same button has to ask again.
    Tap("Button Merge All");
    Tap("Button Yes");
    WaitFor("Merging Cards");
}

TEST_F(CardAlbumTour, PacksAreOpenedOrWait) {
    // Fixes what the packs hold. The two bronze packs use up all six cards, three each, which
    // gives the inventory count of 6 below.
    Prepare([](Local::Call& call) { call.player.Document("cardAlbum/nextCards") = Json::Parse("[0, 1, 9, 3, 3, 3]"); });
    Amend("inbox", R"({"mail": null})");
    Send(R"({"MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX": {"cardPackType": "BRONZE", "count": 2},
             "MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX": {"cardPackType": "DIAMOND", "count": 1}})");
    Start();
    Tap("Button Lobby Inbox");
    WaitForText("Bronze pack");
    Stop("inbox");
    Accept("Bronze pack");
    WaitFor("Card Pack/Pack/Looks/BRONZE");
    Stop("pack");
    Tap("Result/Button Next");
    // Three packs were sent. When both bronze ones are open, the diamond pack is the one left in
    // the inbox.
    WaitUntil("the second pack", [&] { return CountPacks() == 1 && Find("Card Pack/Result/Button Collect"); });
    Stop("cards");
    Tap("Result/Button Collect");
    WaitUntilGone("Card Pack");
    EXPECT_EQ(Get<int>("/mergeCardAlbumLobbyInfo/inventoryCardCount"), 6);

    Accept("Diamond pack");
    WaitForText("CHOOSE A CARD");
    // Nothing is ticked yet, so there is nothing to get.
    EXPECT_FALSE(CanTap("Button Get Card"));
    Tap("Selection/Cards/Card Cell");
    Stop("choice");
    Tap("Selection/Cards/Card Cell");
    EXPECT_FALSE(CanTap("Button Get Card")) << "a second touch takes the tick away";
    Tap("Button Cancel");
    WaitUntilGone("Card Pack");
    // A pack that was cancelled goes back to the inbox instead of being used up.
    EXPECT_EQ(CountPacks(), 1u);

    // Another device is quicker.
    Accept("Diamond pack");
    WaitFor("Card Pack/Pack/Looks/DIAMOND");
    // Takes the pack away on the server while the client still shows it, so the client's next
    // request comes too late.
    Prepare([](Local::Call& call) { call.player.Document("cardAlbum/packs") = Json::List(); });
    WaitForText("has changed meanwhile");
    Back();
    WaitUntilGone("Card Pack");
    // The earlier pack is gone, so a new one is sent, and the game starts again to see it.
    Send(R"({"MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX": {"cardPackType": "DIAMOND", "count": 1}})");
    Start();
    Tap("Button Lobby Inbox");

    // The game ends while the pack is open.
    Accept("Diamond pack");
    WaitUntil("the offer", [&] { return CanTap("Button Cancel"); });
    // While it is open, the pack is in no letter. If the game ended now and nobody put it back, it
    // would be lost.
    EXPECT_EQ(CountPacks(), 0u);
    Start();
    WaitForText("Nothing is lost");
    Stop("returned");
    Back();
    EXPECT_EQ(CountPacks(), 1u);
    // One more start must neither tell the news again nor return the pack a second time, which
    // would make two of one.
    Start();
    Run(3);
    EXPECT_EQ(Text().find("Nothing is lost"), std::string::npos) << "it is told once";
    EXPECT_EQ(CountPacks(), 1u);
}

TEST_F(CardAlbumTour, ALetterMayHoldSeveralPacks) {
    Amend("inbox", R"({"mail": null})");
    Hold(Engine::List<int>::Empty(), {0, 1, 2, 3, 4, 5, 6, 7, 8});  // whose stars open more albums
    Prepare([](Local::Call& call) {
        using namespace ClientModels;
        const RewardInfoValueMergeCardAlbumNormalCardPack silver{
            .cardPackType = MergeCardAlbumNormalCardPackType::SILVER, .count = 2};
        // The last argument is the letter's title, the text by which Accept finds it.
        Local::SendToInbox(call, {.type = RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK, .value = silver},
                           RewardCauseType::UNKNOWN, "Two silver packs");
        const RewardInfoValueMergeCardAlbumSelectCardPack diamond{
            .cardPackType = MergeCardAlbumSelectCardPackType::DIAMOND, .count = 1};
        Local::SendToInbox(call, {.type = RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK, .value = diamond},
                           RewardCauseType::UNKNOWN, "Nine cards");
    });
    Start();
    Tap("Button Lobby Inbox");
    Accept("Two silver packs");
    WaitForText("1 more to open");
    // Collecting has to wait until the last pack of the letter is open, so that no pack is
    // skipped.
    EXPECT_FALSE(CanTap("Result/Button Collect"));
    Tap("Result/Button Next");
    WaitUntil("the second pack", [&] { return CanTap("Result/Button Collect"); });
    Tap("Result/Button Collect");
    WaitUntilGone("Card Pack");
    // Two silver packs of four cards each.
    EXPECT_EQ(Get<int>("/mergeCardAlbumLobbyInfo/inventoryCardCount"), 8);

    Accept("Nine cards");
    WaitUntil("the choice", [&] { return CanTap("Selection/Button Cancel"); });
    Stop("nine cards");
    Tap("Selection/Cards/Card Cell");
    // Both touches come together. The second would take the tick away, but the choice has been
    // made by then, and the inventory grows from 8 to 9.
    TapTogether({"Button Get Card", "Selection/Cards/Card Cell"});
    WaitFor("Card Pack/Result/Button Collect");
    EXPECT_EQ(Get<int>("/mergeCardAlbumLobbyInfo/inventoryCardCount"), 9) << "he gets what was ticked as he pressed";
}

TEST_F(CardAlbumTour, RoomIsMadeAndBought) {
    Engine::List<int> cards{700, 0, 900};
    // These 37 cards and the three above make 40. The numbers run from 0 to 19 and then from 0 to
    // 16.
    for (int card = 0; card < 37; ++card) cards.push_back(card % 20);
    Hold(cards);
    Start();
    const int64_t gems = Me().gem;
    OpenAlbum();
    EXPECT_FALSE(Find("Card Album/Cards/Expansion"));
    auto& list = *Find("Card Album/Cards")->Get<RecyclingList>();
    EXPECT_EQ(list.GetItemCount(), 9) << "the two cards that nobody knows are passed over";
    // The last of the nine rows holds the button for more room. The list builds just the rows in
    // view, so the button can't be found before it is scrolled to.
    list.ScrollTo(8);
    Tap("Button Expand");
    WaitForText("room for 50 cards");
    Stop("expanded");
    Back();
    EXPECT_EQ(Me().gem, gems - 30);
    Tap("Button Delete Card");
    WaitFor("Delete Cards/Card Cell");
    EXPECT_FALSE(CanTap("Button Delete"));
    Tap("Delete Cards/Card Cell");
    Stop("ticked");
    for (int deletion = 0; deletion < 2; ++deletion) {
        // The first deletion uses the card ticked above. The second needs a tick of its own,
        // because the deleted card took the first one with it.
        if (deletion > 0) Tap("Delete Cards/Card Cell");
        Tap("Button Delete");
        WaitUntil("the deletion", [&] { return !CanTap("Button Delete"); });
        Run(0.5);
    }
    Back();
    Prepare([](Local::Call& call) {
        // 40 cards less the two deleted. The unknown ones, 700 and 900, are still among the 38:
        // the client passes them over, but the server keeps them.
        EXPECT_EQ(call.player.Kept<ClientModels::MergeCardAlbumInfo>("cardAlbum").inventoryCardList.size(), 38);
    });
    Tap("Button Rules");
    WaitForText("Card packs come as rewards");
    Stop("rules");
    Back();
}

TEST_F(CardAlbumTour, TheCommonShopHasTheGemsForMoreRoom) {
    Amend("shop", R"({"shops": null})");
    Amend("shop", R"({"shops": [
        {"id": 1, "type": "COIN", "itemType": "CREDIT", "products": [{"price": 1.99, "item": {"baseCredit": 1000000}}]},
        {"id": 2, "type": "GEM", "itemType": "GEM", "products": [{"price": 1.99, "item": {"gem": 77}}]}]})");
    // Without gems the button for more room can't be paid, so it leads to the shop.
    Prepare([](Local::Call& call) { call.player.me.gem = 0; });
    Start();
    OpenAlbum(3);  // there is nothing to merge with yet
    EXPECT_FALSE(CanTap("Button Merge All")) << "no cards are sold";
    Stop("nothing on sale");
    Find("Card Album/Cards")->Get<RecyclingList>()->ScrollTo(8);
    Tap("Button Expand");
    // The number of gems in the product above, which shows that this shop is the one that has
    // opened.
    WaitForText("77");
    Stop("common shop");
    Back();
    WaitUntil("the album", [&] { return CanTap("Button Expand"); });
}

TEST_F(CardAlbumTour, AdvertisementsAndTheShopBringCards) {
    Amend("ads", R"({"answers": {"LoginResponse": {"values": {"misc": {"INHOUSE_ADS_ENABLED": true}}},
        "LobbyResponseV8": {"inAppMessageList": [{"id": 1, "type": "POPUP", "priority": 999, "triggerV2List": [{"type": "INHOUSE_ADS_FOR_MERGE_CARD_ALBUM"}],
            "componentList": [{"type": "TEXT", "posX": 450, "posY": 200, "data": {"text": "Our own ad"}}]}]}}})");
    Prepare([](Local::Call& call) {
        // Nine cards in this order: three come from the free pack and six from the shop, hence "3
        // cards" and then "9 cards" below.
        call.player.Document("cardAlbum/nextCards") = Json::Parse("[0, 1, 2, 3, 4, 5, 6, 7, 8]");
    });
    Start();
    OpenAlbum(3);  // there is nothing to merge with yet
    Stop("free");
    Tap("Button Free Card");
    WaitForText("Our own ad");
    Tap("IAM Base/Button Close");
    Tap("Card Pack/Result/Button Collect");
    WaitForText("3 cards");
    // Three different cards can't be merged, so this button opens the shop instead.
    Tap("Button Merge All");
    WaitFor("Shop Item 2");
    Stop("shop");
    Tap("Shop Item 2/Buy");
    Tap("Button Yes");
    // What was bought may come with other popups around the pack, so each step tries both buttons,
    // for up to 200 steps of 0.2 seconds. If the pack never shows up, the waits below fail.
    for (int step = 0; step < 200 && !TryTap("Card Pack/Result/Button Collect"); ++step) {
        TryTap("Button Collect");
        Run(0.2);
    }
    Run(2);
    Stop("bought");
    while (!CanTap("Button Merge All")) Back(), Run(1);
    WaitForText("9 cards");
    // The free pack returns with time, and the client has to notice it without a new start.
    Skip(4 * Local::HOUR);
    WaitUntil("the next free pack", [&] { return CanTap("Button Free Card"); });

    Prepare([](Local::Call& call) {
        // On the server the pack was taken this very moment, while the client still offers it. So
        // the advertisement is watched, and then the claim is refused.
        call.player.Kept<ClientModels::MergeCardAlbumInfo>("cardAlbum").lastVideoAdsClaimTimestamp = call.now;
    });
    Tap("Button Free Card");
    WaitForText("Our own ad");
    Tap("IAM Base/Button Close");
    WaitForText("aren't ready yet");
    Back();
    // The client has learnt from the refusal and no longer offers the free pack in the button's
    // place.
    WaitUntil("the shop's button", [&] { return CanTap("Button Merge All"); });
}

}
