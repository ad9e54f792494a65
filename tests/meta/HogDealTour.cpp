/*
 * Plays the searches that are offered in the inbox, from accepting one through loading and finding
 * to the result, the next round and the total. SetUp grants two searches of three objects, and
 * FindAll takes the hidden objects from the server's record instead of reading names. One test
 * quits halfway and starts again, to see that what was begun is still paid.
 */
#include "engine/ui/canvas/Canvas.h"
#include "local/features/Rewards.h"
#include "meta/hidden_objects/HiddenPicture.h"
#include "tours/Tour.h"
#include "wire/messages/Inbox.h"

namespace Korvane {

// Two searches wait in the inbox, for three objects each.
class HogDealTour : public Tour {
protected:
    void SetUp() override {
        // Without other letters the only cell in the inbox is that of the deal, so "Inbox Cell"
        // can't mean anything else.
        Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
        Amend("hog_deals", R"({"presets": {"1": {"objects": 3}}})");
        Prepare([](Local::Call& call) {
            Local::Grant(call, Json::Parse(R"({"HOG_DEAL": {"hogDealPresetId": 1, "count": 2}})"));
        });
    }
    void OpenInbox() {
        Start();
        Tap("Button Lobby Inbox");
        WaitForText("A hidden treasure");
    }
    // The server knows which objects it has hidden.
    void FindAll() {
        WaitForText("TAP TO SEARCH");
        ClientModels::InboxResultHogDeal deal;
        // Read once the search is ready, and anew on each call, since the next search has a record
        // of its own. The cover has to be tapped away before the objects can be.
        Prepare([&](Local::Call& call) { deal = call.player.Kept<ClientModels::InboxResultHogDeal>("hogDeals/open"); });
        Tap("Cover");
        for (const auto& object : deal.objectList)
            TapAt(Canvas::LocalToScreen(*World::Current().FindOne<HiddenPicture>()->GetThing(object.index), {}));
    }
};

TEST_F(HogDealTour, EachFindPaysAndTheNextSearchFollows) {
    OpenInbox();
    Stop("inbox");
    Tap("Inbox Cell/Button Accept");
    WaitFor("Hog Deal Loading/Progress Bar");
    Stop("loading");
    WaitForText("TAP TO SEARCH");
    Stop("ready");
    const int64_t before = Me().credit;
    FindAll();
    Run(0.3);
    Stop("found");
    WaitForText("YOUR FINDS");
    Stop("won");
    EXPECT_GT(Me().credit, before);
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
    Tap("Button Next");
    FindAll();
    WaitForText("YOUR FINDS");
    Run(0.5);
    // Both granted searches have been played, so only collecting is left.
    EXPECT_FALSE(CanTap("Button Next"));
    Tap("Hog Deal Clear/Button Collect");
    WaitForText("YOUR ROUNDS");
    Stop("total");
}

TEST_F(HogDealTour, AGreatOneIsCelebratedBeforeItIsTold) {
    // Low steps for the wins, so that three finds are enough for an epic one.
    Amend("hog_deals", R"({"presets": {"1": {"objects": 3}}, "wins": [10, 20, 30, 40, 50]})");
    OpenInbox();
    Tap("Inbox Cell/Button Accept");
    FindAll();
    WaitForText("EPIC WIN");
    Run(3);
    Stop("epic");
    Tap("Hog Deal Big Win/Tap Anywhere");
    Run(0.2);
    Tap("Hog Deal Big Win/Tap Anywhere");
    WaitForText("YOUR FINDS");
}

TEST_F(HogDealTour, WhatWasBegunIsPaidAtTheNextStart) {
    OpenInbox();
    Tap("Inbox Cell/Button Accept");
    WaitForText("TAP TO SEARCH");
    Tap("Cover");
    Tap("Top Bar/Pause");
    WaitForText("There is no hurry");
    Stop("break");
    Tap("Button Quit");
    WaitUntilGone("Hog Deal In Game");
    // The second start in this test is the one that tells of the search left open.
    Start();
    WaitForText("NOTHING IS LOST");
    Stop("compensation");
}

}
