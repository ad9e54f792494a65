/*
 * Plays the VIP deals, tiers and bonus through the buttons a player would tap. State that no
 * button can reach is set with Prepare, and Skip moves the clock. The tours read a promised amount
 * off the screen before they tap for it and then compare it with the balance, so the order of
 * reading, tapping and collecting matters. BeSilver has to come before the Start whose lobby is to
 * offer a deal.
 */
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "local/features/Inbox.h"
#include "local/features/Wallet.h"
#include "shop/deals/OffersTour.h"

namespace Korvane {

namespace {

class VipTour : public OffersTour {
protected:
    // Earns 250 points, which the tier page then shows as "250 / 1,000" with Silver as the current
    // tier. Without them the lobby has no deal button, as KeepsAFreeDealThatWasBrokenOff checks
    // first.
    void BeSilver() {
        Prepare([](Local::Call& call) { Local::EarnPoints(call, 250); });
    }
    // In the inbox.
    int64_t CountLeftDeals() {
        // The inner lambda writes here by reference, so the method relies on Prepare having run it
        // before it returns.
        int64_t count = 0;
        Prepare([&](Local::Call& call) {
            const auto inbox = Local::GetInbox(call);
            count = std::count_if(inbox.begin(), inbox.end(), [](const auto& item) {
                return item.rewardCauseType == ClientModels::RewardCauseType::VIP_DEAL_V2_COMPENSATION;
            });
        });
        return count;
    }
};

}

TEST_F(VipTour, ComparesTheTiers) {
    BeSilver();
    Start();
    Tap("Button Tier");
    WaitForText("250 / 1,000");
    Stop("tiers");
    EXPECT_TRUE(Shows("Current Tier Text Area", "Silver") && Shows("Next Tier Text Area", "Gold"));
    // The cover lies on the tier that is not reached yet: Gold has one, Silver has none.
    EXPECT_FALSE(Find("Current Tier Text Area/Cover"));
    EXPECT_TRUE(Find("Next Tier Text Area/Cover"));
    Tap("Arrow Left");
    Stop("the first alone");
    EXPECT_FALSE(Find("Next Tier Text Area") || Find("Benefit 7"));
    // The first tap undoes the step to the left, and two more lead to the last pair, where the
    // right arrow is dead.
    for (int page = 0; page < 3; ++page) Tap("Arrow Right");
    EXPECT_TRUE(Shows("Next Tier Text Area", "Royal") && Shows("Benefit 0/Next Tier", "8"));
    EXPECT_FALSE(CanTap("Arrow Right"));
    Back();

    Tap("Button Menu");
    Tap("Button Status Match");
    Tap("Button Detail");
    WaitFor("Status Row");
    EXPECT_EQ(FindAll("Status Row").size(), 5u + 34);
    Tap("Status Row/Button Benefits");
    Stop("matched statuses");
    EXPECT_TRUE(Shows("Benefits", "62,500"));
}

TEST_F(VipTour, PlaysTheFreeDealAndBuysOfThePaidOne) {
    BeSilver();
    Start();
    Stop("lobby");
    const int64_t before = Me().credit;
    Tap("Lobby Button VIP Free Deal Area");
    WaitFor("VIP Free Deal/VIP Deal Icon");
    Stop("title");
    Tap("VIP Free Deal/Full Cover Button");
    Tap("VIP Free Deal/Item 06");
    Tap("VIP Free Deal/Item 01");
    Stop("cards");
    EXPECT_FALSE(CanTap("Item 02")) << "one at a time";
    Tap("VIP Free Deal/Item 04");
    WaitForText("FREE!");
    WaitFor("Win Item");
    Stop("free");
    // Read before the tap that pays it, as the screen moves on afterwards.
    const int64_t promised = NumberAt("Win Item/Total Credit Text");
    Tap("Button Free");
    Tap("Button Collect");
    // The pair checks the balance in both places at once, and a failure prints both numbers.
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + promised, before + promised));

    Tap("VIP Pay Deal/Item 02");
    WaitFor("Item 02/Multiplier");
    Stop("paid cards");
    // One turned card is enough here: the button leads on to the shop without the other two.
    Tap("Button Skip");
    WaitFor("Shop Item 01/Multiplier");
    Stop("shop");
    const int64_t pack = NumberAt("Shop Item 01/Total Credit Text");
    Buy("Shop Item 01/Button Buy");
    Tap("Button Collect");
    WaitFor("Shop Item 01/Sold Out");
    // The sums build on the first balance, so a free deal paid twice or taken back would show here
    // too.
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + promised + pack, before + promised + pack));
    Back();
    WaitUntilGone("VIP Deal Stage");
    EXPECT_FALSE(Find("Lobby Button VIP Free Deal Area"));

    Start();
    Tap("Lobby Button VIP Pay Deal Area");
    WaitFor("Shop Item 01/Sold Out");
    Stop("sold out");
    // Twelve hours carry the clock over midnight, where the deals of the day end, even with the
    // sold out shop still open.
    Skip(12 * Local::HOUR);
    WaitForText("This VIP deal is over.");
    Tap("Button Yes");
    WaitUntilGone("VIP Deal Stage");
    WaitUntilGone("Lobby Button VIP Pay Deal Area");
}

TEST_F(VipTour, FreeCardsArePlayedPastMidnightAndThoseOfPacksAreNot) {
    BeSilver();
    Start();
    const int64_t before = Me().credit;
    Tap("Lobby Button VIP Free Deal Area");
    Tap("VIP Free Deal/Item 01");
    WaitFor("Item 01/Front");
    // One card is turned before midnight and two after it. The free deal still pays, and only then
    // does the message say that it is over.
    Skip(12 * Local::HOUR);
    Tap("VIP Free Deal/Item 02");
    Tap("VIP Free Deal/Item 03");
    Tap("Button Free");
    Tap("Button Collect");
    WaitForText("This VIP deal is over.");
    Stop("over");
    // No amount was read on this way, so the test only asks that the balance grew.
    EXPECT_GT(Me().credit, before);
    Tap("Button Yes");
    WaitUntilGone("VIP Deal Stage");

    Start();
    Tap("Lobby Button VIP Free Deal Area");
    for (const char* const card : {"Item 01", "Item 02", "Item 03"}) Tap(std::string("VIP Free Deal/") + card);
    Tap("Button Free");
    Tap("Button Collect");
    Tap("VIP Pay Deal/Item 02");
    // A paid deal with one card turned gets no such grace: the message comes without another tap.
    Skip(Local::DAY);
    WaitForText("This VIP deal is over.");
    Stop("packs over");
}

TEST_F(VipTour, GivesOneOfThreePacksForNothingAtWeekends) {
    BeSilver();
    // Five days on, the lobby offers a single weekend deal in place of the free and the paid one.
    Skip(5 * Local::DAY);
    Prepare([](Local::Call& call) {
        call.player.me.dailybonusTimestamp = call.now;
        call.player.Number("bingo/day") = call.now / Local::DAY;
    });
    Start();
    EXPECT_FALSE(Find("Lobby Button VIP Free Deal Area") || Find("Lobby Button VIP Pay Deal Area"));
    const int64_t before = Me().credit;
    Tap("Lobby Button VIP Deal Area");
    Tap("VIP Deal/Item 02");
    Tap("VIP Deal/Item 03");
    Tap("VIP Deal/Item 06");
    WaitForText("FREE!");
    Stop("weekend cards");

    WaitFor("Weekend VIP Deal Shop/Shop Item 01/Multiplier");
    Stop("weekend shop");
    // Both amounts are read before either pack is taken. The free pack is item 02, the one for
    // money item 01.
    const int64_t free = NumberAt("Shop Item 02/Total Credit Text"), pack = NumberAt("Shop Item 01/Total Credit Text");
    Tap("Shop Item 02/Button Free");
    Tap("Button Collect");
    WaitFor("Shop Item 02/Sold Out");
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + free, before + free));
    Buy("Shop Item 01/Button Buy");
    Tap("Button Collect");
    WaitFor("Shop Item 01/Sold Out");
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + free + pack, before + free + pack));
    EXPECT_FALSE(CanTap("Shop Item 02/Button Free"));

    // What was taken must still be marked after a new start, or the free pack could be had twice.
    Start();
    Tap("Lobby Button VIP Deal Area");
    WaitFor("Shop Item 02/Sold Out");
    Stop("weekend sold out");
}

TEST_F(VipTour, AFreePackThatIsLeftAtMidnightComesToTheInbox) {
    BeSilver();
    Skip(5 * Local::DAY);
    Prepare([](Local::Call& call) {
        // Both values lie one day ahead, because the test crosses midnight: after the Skip below,
        // the day number is one higher than now.
        call.player.me.dailybonusTimestamp = call.now + Local::DAY;
        call.player.Number("bingo/day") = call.now / Local::DAY + 1;
    });
    Start();
    Tap("Lobby Button VIP Deal Area");
    // Two cards of three leave the deal open, so the free pack has not been collected when
    // midnight comes.
    for (const char* const card : {"Item 01", "Item 02"}) {
        Tap(std::string("VIP Deal/") + card);
        WaitFor(std::string("VIP Deal/") + card + "/Front");
    }
    Skip(12 * Local::HOUR);
    WaitForText("Its free coins come to your inbox.");
    Stop("weekend over");
    Tap("Button Yes");
    WaitUntilGone("VIP Deal Stage");
    Start();
    EXPECT_EQ(CountLeftDeals(), 1);
}

TEST_F(VipTour, EndsWithAFreeDealThatIsNotPaid) {
    // Has to be in place before the refusal that the tour provokes further down.
    Tolerate("refused with FEATURE_NOT_UNLOCKED_ERROR");
    BeSilver();
    Start();
    Tap("Lobby Button VIP Free Deal Area");
    for (const char* const card : {"Item 01", "Item 02", "Item 03"}) Tap(std::string("VIP Free Deal/") + card);
    WaitFor("Win Item");
    // The tier is lost between the last card and the tap on the button, so the deal looks open on
    // screen but its payment is refused.
    Prepare([](Local::Call& call) { call.player.me.tier = 0; });
    Tap("Button Free");
    WaitForText("open to you now");
    // Gives the paid deal time to turn up. Checked at once, its absence would prove nothing.
    Run(1);
    EXPECT_FALSE(Find("VIP Pay Deal")) << "it would lie over the message";
}

TEST_F(VipTour, KeepsAFreeDealThatWasBrokenOff) {
    Start();
    EXPECT_FALSE(Find("Lobby Button VIP Free Deal Area"));
    Tap("Button Tier");
    WaitForText("From Silver on");
    BeSilver();
    Start();
    Tap("Button Tier");
    Tap("Button VIP Deal");
    Tap("VIP Free Deal/Item 01");
    WaitFor("Item 01/Front");
    // Starting anew with one card turned breaks the deal off.
    Start();
    WaitForText("was interrupted");
    // The second start after the break must not add another compensation: the inbox holds one, not
    // two.
    Start();
    EXPECT_EQ(CountLeftDeals(), 1);
}

TEST_F(VipTour, CollectsTheBonusAfterEachWaitAndOnceForAMessage) {
    // Switches the house ads on and supplies one popup message for the shop. It comes before Start
    // because the login answer is among those amended.
    Amend("vip", R"({"answers": {
        "LoginResponse": {"ssoAccountInfo": {"email": "a@b.c"}, "values": {"misc": {"INHOUSE_ADS_ENABLED": true}}},
        "LobbyResponseV8": {"inAppMessageList": [{"id": 1, "type": "POPUP", "triggerV2List": [{"type": "INHOUSE_ADS_FOR_SHOP"}]}]}}})");
    Start();
    MetaObjectUtils::MakePrefab("VIP Bonus Button", MetaPopupUtils::PopupManagerInteractionTransform());
    const int64_t before = Me().credit;
    Stop("ready");
    Tap("VIP Collect Button");
    Tap("Bonus AD Button");
    Tap("IAM Base/Button Close");
    WaitForText("in 07:59");
    Stop("waiting");
    // 80,000 is twice the 40,000 that the button shows below: one bonus for the wait and one for
    // the message.
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + 80'000, before + 80'000));
    Skip(8 * Local::HOUR);
    WaitUntil("the next bonus", [&] { return Shows("VIP Collect Button", "40,000"); });
}

}
