/*
 * Sends letters and rewards to a local server's inbox and accepts them through the user interface,
 * checking balances, remaining rows and what the server still keeps. Most tests clear the
 * catalogue's own mail, send their items, start the client, open the inbox and then alternate
 * Accept with WaitForUnlock, because the inbox stays locked while one item is being dealt with.
 * ExpectAgreement compares the client's balances with the player's, and CountOnServer shows
 * whether an item was really used up. Further tests cover failing connections, broken-off videos,
 * items that vanish, notices with limited showings, and the named tasks that graphs run on cells
 * and lists.
 */
#include "app/messages/IAMRouter.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "device/Phone.h"
#include "events/EventSender.h"
#include "graph/BlackboardHolder.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "machines/NamedTask.h"
#include "net/KorvaneClientAPI.h"
#include "social/inbox/cells/InboxCellKind.h"
#include "state/games/Games.h"
#include "state/inbox/InAppMessages.h"
#include "state/inbox/Inbox.h"
#include "state/inbox/Notices.h"
#include "state/shop/Bucks.h"
#include "tours/BadLine.h"
#include "tours/Tour.h"
#include "ui/popup/PopupManager.h"
#include "views/View.h"
#include "views/list/RecyclingList.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace ClientModels;

namespace {

struct InboxTour : Tour {
    // Without what the catalogue sends by itself.
    void EmptyCatalogue() { Amend("inbox", R"({"mail": null, "banners": null, "ads": null})"); }
    // Parses a JSON array and puts its items into the server's inbox in the order given. It works
    // before Start as well as while the inbox is open, which some tests use to let mail arrive
    // late.
    void Send(std::string_view items) {
        const Json list = Json::Parse(items);
        Prepare([&](Local::Call& call) {
            for (const Json& item : list.Items()) Local::SendToInbox(call, Local::FromJson<InboxInfoV1>(item));
        });
    }
    // Builds one letter as JSON. Doubled braces come out as single ones, so value is the inside of
    // an object and may be empty. The title repeats the type, which lets Accept find the row by
    // it. Anything in more lands beside the reward in extraData and therefore has to begin with a
    // comma.
    static std::string Reward(std::string_view type, std::string_view value, std::string_view message = "",
                              std::string_view more = "") {
        return fmt::format(R"({{"type": "REWARD", "title": "{0}", "message": "{2}",
                               "extraData": {{"reward": {{"type": "{0}", "value": {{{1}}}}}{3}}}}})",
                           type, value, message, more);
    }
    // Counts single letters, not rows: a group of three is one row on the screen but three here.
    size_t CountOnServer() {
        size_t count = 0;
        Prepare([&](Local::Call& call) { count = Local::GetInbox(call).size(); });
        return count;
    }

    // Waits until the spinner is gone, so rows may be looked up as soon as this returns.
    void Open() {
        Tap("Button Lobby Inbox");
        WaitFor("Inbox");
        WaitUntilGone("Inbox/Spinner");
    }
    // Presses the button of the row with that text.
    void Accept(std::string_view part) {
        WaitForText(part);
        Run(0.4);
        // All rows have the same name, and paths go by name. Renaming one after the other until
        // the text matches makes the path lead to just one of them; rows that don't match get
        // their name back at once.
        for (SceneObject* const cell : FindAll("Inbox Cell")) {
            cell->name = "This Cell";
            if (Text("This Cell").find(part) != std::string::npos) break;
            cell->name = "Inbox Cell";
        }
        // Which of these buttons a row has depends on its item, so each one that exists is tapped.
        for (const char* const button : {"Button Accept", "Button Redeem", "Button Purple"})
            if (Find(fmt::format("This Cell/{}", button))) Tap(fmt::format("This Cell/{}", button));
        // The usual name must come back, or later searches and counts of rows would miss this one.
        Find("This Cell")->name = "Inbox Cell";
    }
    // The cover lies over the inbox while an item is being handled. A test that accepts the next
    // one earlier would tap on a locked list.
    void WaitForUnlock() { WaitUntilGone("Inbox/Lock/Cover"); }
    // The client's board on one side and the player's data on the other must hold the same coins,
    // gems and points; a reward booked on one side only would show here.
    void ExpectAgreement() {
        EXPECT_EQ(Get("/me/credit"), Me().credit);
        EXPECT_EQ(Get("/me/gem"), Me().gem);
        EXPECT_EQ(Get("/me/accRp"), Me().accRp);
    }
};

}

TEST_F(InboxTour, WhatComesFromOutsideCountsAtOnce) {
    EmptyCatalogue();
    Prepare([](Local::Call& call) { call.player.me.level = 5; });
    Start();
    // New mail reaches a running client with some delay, so the badge is waited for and not read
    // once.
    const auto waitForBadge = [&](std::string_view count) {
        WaitUntil(count, [&] { return Text("Button Lobby Inbox/Badge") == count; });
    };
    Send(fmt::format("[{}]", Reward("CREDIT", R"("credit": 1000)")));
    // The letter alone was put into the inbox; the announcement is what tells the running client
    // about it, so that the badge changes without a restart.
    Prepare([](Local::Call& call) {
        Local::Announce(call, PollType::SOCIAL_CREDIT, PollDataSocialCredit{.name = "Ada", .earnCredit = 1000});
    });
    waitForBadge("1");

    Enter("golden");
    NextRound(R"({"stops": [0, 0, 0, 0, 0], "wins": true})");
    Spin();
    Leave();
    // Gives him an enormous win in the tournament he has just played in, then lets an hour pass.
    // The ping makes the client ask at once, and the badge has to rise from 1 to 2.
    Prepare([](Local::Call& call) { call.player.Number("tournament/won") = 1'000'000'000; });
    Skip(Local::HOUR);
    KorvaneClientAPI::Ping({});
    waitForBadge("2");
}

TEST_F(InboxTour, ANewPlayerReadsHisMail) {
    Start();
    const int64_t before = Me().credit;
    EXPECT_EQ(Text("Button Lobby Inbox/Badge"), "3");
    Open();
    Stop("mail");

    Accept("House news");
    WaitForText("HOUSE NEWS");
    Stop("news");
    Back();
    WaitForUnlock();
    // The treat can be collected twice, and its row stays after the first time.
    for (int helping = 0; helping < 2; ++helping) {
        Accept("A treat");
        Tap("Button Collect");
        WaitForUnlock();
    }
    Accept("Welcome, Guest!");
    WaitForUnlock();
    Accept("Play money only");
    WaitForUnlock();
    EXPECT_EQ(Me().credit, before + 120'000);
    ExpectAgreement();
    // Only the free spins are left, and they aren't coins, so the area for collecting coins is
    // hidden too.
    EXPECT_EQ(FindAll("Inbox Cell").size(), 1u);
    EXPECT_FALSE(Find("Inbox/Button Area")) << "no coins are left";
    Back();
    WaitUntilGone("Inbox");
    EXPECT_EQ(Text("Button Lobby Inbox/Badge"), "1");

    Open();
    EXPECT_EQ(FindAll("Inbox Cell").size(), 1u) << "the news was read, the treat used up";
    Accept("5 free spins");
    WaitFor("Main Canvas/In Game");
    WaitForText("LUCKY SPIN");
    // The letter is used up as soon as it has opened the game, not when the spins have been
    // played.
    EXPECT_EQ(CountOnServer(), 0u);
    Leave();
    Open();
    WaitForText("Nothing is waiting");
    Stop("empty");
}

TEST_F(InboxTour, CoinsAreCollectedOneByOneOrAllAtOnce) {
    EmptyCatalogue();
    // The coins add up to 1 + 20 + 200 + 100 + 4,000 + 50,000 = 54,321, so each amount can be
    // recognised in the total. The message carries none and has to stay. Names and titles contain
    // markup and a placeholder that must appear as text.
    Send(R"([{"type": "MESSAGE", "title": "Stays", "color": "1c5a8c"},
        {"type": "GAME_COMPENSATION", "title": "Sorry", "extraData": {"gameId": 1, "credit": 1}},
        {"type": "FACEBOOK_SHARE", "extraData": {"rp": 7, "credit": 20}},
        {"type": "TOURNAMENT_WIN", "extraData": {"rank": 2, "serialWinCount": 1, "serialWinBonus": 1.5, "actualWinCredit": 200}},
        {"type": "TOURNAMENT_WIN", "extraData": {"actualWinCredit": 100}},
        {"type": "SOCIAL_CREDIT", "title": "From <size=90>{LM:coin}", "extraData": {"credit": 4000, "profileUrl": "file:///etc/passwd"}},
        {"type": "FACEBOOK_FRIEND_CONNECT", "extraData": {"credit": 50000, "userName": "<b>Ада 🦊"}}])");
    Tolerate("file:///etc/passwd");
    Start();
    const int64_t before = Me().credit;
    Open();
    WaitForText("54,321");
    WaitForText("size=90>{LM:coin}");
    WaitForText("You came 2nd in round 2");
    WaitForText("What several rounds have brought");
    Stop("locked");
    // He hasn't bought anything yet, so this must not collect. The three rows accepted one by one
    // afterwards bring 200 + 50,000 + 20 = 50,220.
    Tap("Button Collect All");
    for (const char* const row : {"You came 2nd", "Ада", "Thank you for sharing"}) {
        Accept(row);
        WaitForUnlock();
    }
    EXPECT_EQ(Me().credit, before + 50'220);
    ExpectAgreement();
    Back();

    // One purchase opens the way to collecting everything at once. The inbox is closed and opened
    // again so that it takes notice.
    Prepare([](Local::Call& call) { call.player.me.purchaseCount = 1; });
    WaitUntilGone("Inbox");
    Open();
    // Arrives after the list was loaded. Collecting all may take only what he has seen, which is
    // the remaining 4,101 and not these 600,000.
    Send("[" + Reward("CREDIT", R"("credit": 600000)", "Not seen yet") + "]");
    Tap("Button Collect All");
    WaitForText("Not seen yet");
    WaitForUnlock();
    Stop("collected");
    EXPECT_EQ(Me().credit, before + 54'321);
    ExpectAgreement();
    // The message that stays and the letter that came late.
    EXPECT_EQ(CountOnServer(), 2u);

    // Empties the server's inbox behind the client's back, while the row is still on the screen.
    // Accepting it must end in a notice and remove the row.
    Prepare([](Local::Call& call) {
        for (const InboxInfoV1& letter : Local::GetInbox(call)) Local::RemoveFromInbox(call, letter.id);
    });
    Accept("Not seen yet");
    WaitForText("This isn't possible any more");
    Tap("Popup Common Ok/Button Yes");
    WaitForText("Nothing is waiting");
}

// Repeated taps and lost answers make the client send the same request again; none of it may pay
// an item twice or lose one.
TEST_F(InboxTour, AnItemIsGrantedOnceHoweverItIsTappedOrAnswered) {
    EmptyCatalogue();
    constexpr int ITEMS = 12;
    for (int i = 0; i < ITEMS; ++i) Send("[" + Reward("CREDIT", R"("credit": 1000)") + "]");
    BadLine line(server->OpenPort());
    // The client has to connect through the bad line, so the address must be set before Start.
    url = line.GetUrl();
    Start();
    const int64_t before = Me().credit;
    Open();
    // Set only now, so that starting and opening the inbox go undisturbed and the trouble falls on
    // the accepting.
    line.mishapShare = 0.5;
    // Every button of every row, twice within each frame.
    WaitUntil(
        "an empty inbox",
        [&] {
            for (SceneObject* const button : FindAll("Inbox Cell/Button Accept"))
                for (int tap = 0; tap < 2; ++tap) Element::Of(button).Click();
            // Failures bring up a popup that stands in the way until it is answered.
            TryTap("Popup Common Ok/Button Yes");  // to try again
            return Find("Inbox Empty") != nullptr;
        },
        600);
    // Makes sure that the line really failed several times; otherwise the exact sum of 12,000
    // below would say little.
    EXPECT_GT(line.mishaps, 3);
    EXPECT_EQ(Me().credit, before + ITEMS * 1000);
    ExpectAgreement();
}

TEST_F(InboxTour, AGroupSharesARowAndSomeItemsAskFirst) {
    EmptyCatalogue();
    const std::string boost =
        Reward("EXP_MULTIPLY", R"("durationSec": 60, "multiplierNumerator": 200)", "", R"(, "groupId": "boosts")");
    const std::string invitation = Reward("INVITE_INSTALL_WITH_TIER", R"("targetTier": 3, "snsRewardCredit": 5000)");
    const std::string spins = Reward("GAME_SPIN", R"("gameId": 2, "spinCount": 1, "bet": 1000)");
    // Five letters, of which the three boosts share a group, so they appear as three rows.
    Send(fmt::format("[{0}, {1}, {0}, {2}, {0}]", boost, invitation, spins));
    Start();
    // Marks game 2 as closed on the client's board only, which is enough for the row to refuse to
    // open it.
    BlackboardUtils::SetOrCreateValue(BlackboardQueryUtils::GetSlotInfoBB(2)->GetValue<Ref<Blackboard>>("flags"),
                                      "status", SlotFlagStatusType::UNDER_CONSTRUCTION);
    Open();
    EXPECT_EQ(FindAll("Inbox Cell").size(), 3u);

    Accept("GAME_SPIN");
    WaitForText("being serviced");
    Back();
    WaitForUnlock();
    Accept("INVITE_INSTALL");
    WaitFor("VIP Invitation");
    Back();
    WaitForUnlock();
    // Neither the refused game nor the declined invitation has used up its letter.
    EXPECT_EQ(CountOnServer(), 5u);

    Accept("EXP_MULTIPLY");
    WaitFor("Button Collect");
    // Asks for the next item of the group to follow this one. After the first Collect the second
    // boost is taken without another tap on the row, so the server goes from 5 letters to 3.
    EventSender::SendEvent(Find("Inbox/Lock"), {"AcceptNextInboxItem", 0, false});
    Tap("Button Collect");
    WaitUntil("the next of the group", [&] { return CountOnServer() == 3; });
    Run(1);
    // The popup on top counts what is left of the group after the item it shows: 3 - 2 = 1.
    EXPECT_EQ(Blackboard::Of(*PopupManager::Instance()->Peek()->sceneObject)->GetValue<int>("_remainingCount"), 1);
    // This time no next item was asked for, so the lock is lifted and the third boost keeps its
    // row.
    Tap("Button Collect");
    WaitForUnlock();
    EXPECT_EQ(FindAll("Inbox Cell").size(), 3u) << "one of the three is left";
}

TEST_F(InboxTour, RewardsWithStepsOfTheirOwn) {
    EmptyCatalogue();
    Amend("ads", R"({"answers": {"LoginResponse": {"values": {"misc": {"INHOUSE_ADS_ENABLED": true}}},
        "LobbyResponseV8": {"inAppMessageList": [{"id": 1, "type": "POPUP", "priority": 999, "triggerV2List": [{"type": "INHOUSE_ADS_FOR_INBOX"}],
            "componentList": [{"type": "TEXT", "posX": 450, "posY": 200, "data": {"text": "Our own ad"}}]}]}}})");
    const std::string tier = Reward("TIER_UPGRADE", R"("targetTier": 1)");
    const std::string invitation = Reward("INVITE_INSTALL_WITH_TIER", R"("targetTier": 3)");
    // Tiers and invitations are sent twice and without a group, because each pair is used to see
    // two different outcomes.
    Send(fmt::format("[{0}, {1}, {1}, {2}, {2}, {3}]", Reward("RANDOM", ""), tier, invitation,
                     Reward("GEM", R"("gem": 3, "viewAd": true)")));
    Start();
    const int64_t gems = Me().gem;
    Open();
    Accept("GEM");
    WaitForText("Our own ad");
    // The ad is on the screen but not closed yet, so nothing may have been granted.
    EXPECT_EQ(Me().gem, gems);
    Tap("IAM Base/Button Close");
    WaitForUnlock();
    EXPECT_EQ(Me().gem, gems + 3);

    {
        // Lives only within this block. Here the phone can share text, so the link goes out that
        // way; afterwards it is gone, and the second invitation has to use the clipboard instead.
        Phone phone;
        phone.results["shareText"] = true;
        Accept("INVITE_INSTALL");
        Tap("VIP Invitation/Button Ok");
        WaitForUnlock();
        EXPECT_NE(phone.calls.find("korvane://adjust?action="), std::string::npos) << phone.calls;
    }
    Accept("INVITE_INSTALL");
    Tap("VIP Invitation/Button Ok");
    WaitForText("on the clipboard");
    Stop("link");
    Tap("Button Yes");
    WaitForUnlock();

    Accept("TIER_UPGRADE");
    WaitForText("NEW VIP TIER");
    EXPECT_EQ(Get<int>("/me/tier"), 1);
    Tap("Popup Tier Up/Button OK");
    WaitForUnlock();
    // The first letter has already raised him to this tier, so the second one can only tell him
    // so, and must still release the lock.
    Accept("TIER_UPGRADE");
    WaitForText("reached this tier already");
    Tap("Button Yes");
    WaitForUnlock();

    Accept("RANDOM");
    WaitFor("Mystery Picks");
    Stop("mystery");
    // Taps all nine picks and the collect button over and over, since which of them can be tapped
    // changes on the way. An empty inbox alone isn't enough: the lock has to be gone as well.
    WaitUntil("the mystery's end", [&] {
        for (int pick = 1; pick <= 9; ++pick) TryTap(fmt::format("Mystery Picks/Pick {}", pick));
        TryTap("Popup Common Reward/Button Collect");
        return Find("Inbox Empty") && !Find("Inbox/Lock/Cover");
    });
    ExpectAgreement();
}

TEST_F(InboxTour, AVideoThatIsBrokenOffLeavesItsRewardWaiting) {
    EmptyCatalogue();
    Amend("ads", R"({"answers": {"LoginResponse": {"values": {"misc": {"VIDEO_ADS_ENABLED": true}},
                                                   "videoAdsPlacementNames": {"inbox": "mail"}}}})");
    Send("[" + Reward("GEM", R"("gem": 3, "viewAd": true)") + "]");
    Start();
    Phone phone;
    phone.results["IsVideoAdsAvailable"] = true;
    Open();
    // The broken-off video comes first, as its letter must survive to serve the second pass.
    for (const bool seesTheEnd : {false, true}) {
        Accept("GEM");
        // Stands for the time during which the video covers the game. Coming back alone doesn't
        // count as having watched; only the phone's message about the end does.
        World::Current().Pause(true);
        Run(8);
        World::Current().Pause(false);
        Run(1);
        if (seesTheEnd) Phone::Tell("OnVideoAdsEnd", "");
        WaitForUnlock();
        EXPECT_EQ(CountOnServer(), seesTheEnd ? 0u : 1u);
    }
}

TEST_F(InboxTour, DealsWithoutTheirGamesAndItemsThatAreGoneLeaveItUsable) {
    EmptyCatalogue();
    const char* const deal =
        R"({"type": "BOSS_RAIDERS_DEAL", "title": "Raid {group_count}", "extraData": {"groupId": "raid"}})";
    // Both deals carry the same groupId, so they share one row, and its title counts them.
    Send(fmt::format("[{0}, {0}]", deal));
    Tolerate("mgbossraiders");
    Tolerate("refused with INVALID_PARAM_FORMAT_ERROR");
    Start();
    Open();
    WaitForText("Raid (2 left)");
    Stop("deals");
    Accept("Raid (2 left)");
    WaitForText("Try again?");
    // Giving up after the failed start still costs one deal, and the count goes from 2 to 1.
    Back();
    WaitForUnlock();
    WaitForText("Raid (1 left)");

    // The letter is now gone from the server while its row remains. Accepting it must leave
    // neither a lock nor a loading screen behind.
    Prepare([](Local::Call& call) { call.player.Kept<InboxListResponseV1>("inbox") = {}; });
    Accept("Raid");
    WaitForUnlock();
    EXPECT_FALSE(Find("Loading Full"));
}

TEST_F(InboxTour, BringsBucksToWhoHasSpentThem) {
    EmptyCatalogue();
    // Puts his last bucks on a day long past. The letter with new ones comes although the
    // catalogue's mail has been switched off.
    Prepare([](Local::Call& call) { call.player.Number("bucks/day") = 1; });
    Start();
    Open();
    Accept("POCKET MONEY");
    WaitForText("yours to spend");
    Tap("Button Yes");
    WaitForText("Nothing is waiting");
    WaitUntil("the bucks", [&] { return BlackboardQueryUtils::GetUserTotalBucks() > 0; });
}

TEST_F(InboxTour, ASalesBannerFetchesItsOfferAndStays) {
    // Drops the mail only, so the banners stay in the inbox.
    Amend("inbox", R"({"mail": null})");
    Amend("campaigns", R"({"isOn": true})");
    Prepare([](Local::Call& call) { Local::SetLevel(call, 7); });
    Start();
    BlackboardQueryUtils::RemoveIAMBlackboardById(9202);
    IAMRouter::Instance()->UpdateIAMInfo();
    Open();
    Accept("Spins at Golden Reels");
    WaitFor("IAM Base");
    Stop("offer");
    // As the news of a tier that it has brought.
    IAMRouter::Instance()->TriggerIAMByID(IAMRouter::Trigger::UNKNOWN, 9205);
    WaitForText("OUT OF COINS?");
    Back();
    // Searches the whole screen, because Back has to close the news and leave what lies under it.
    WaitUntil("the end of the news", [this] { return Text().find("OUT OF COINS?") == std::string::npos; });

    // Held across the change to the bar: it would turn false if the button were destroyed and
    // built anew, rather than left in place.
    const Ref button = Find("Button Lobby Inbox");
    Amend("tour", R"({"events": [{"info": {"id": 901, "type": "GEM_JACKPOT"}}]})");
    KorvaneClientAPI::Ping({});
    WaitFor("Gem Jackpot Event Bottom Button");
    EXPECT_TRUE(button) << "a new feature in the bar leaves the others alone";
    EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"});  // as what he buys there does
    Run(1);
    Back();
    WaitForUnlock();
    // Unlike a letter, the banner isn't used up by being accepted.
    WaitForText("A deal for you, Guest");
}

TEST_F(InboxTour, AGraphCanFillACellAndRemoveItsRow) {
    using ZaruDovido::Slot::Bound, ZaruDovido::Slot::RunTask;
    EmptyCatalogue();
    Send("[" + Reward("GEM", R"("gem": 1234)") + "]");
    Start();
    Open();
    const Ref entry = BlackboardQueryUtils::InboxList()[0];
    View* const cell = Find("Inbox Cell")->Get<View>();
    cell->Board().SetValue("inboxInfo", entry);
    // Changed on the board only, so finding the new title in the cell proves that the task reads
    // the bound entry.
    entry->SetValue("title", std::string("By a graph"));
    RunTask(cell, "SetInboxBB", {{"inboxInfoBB", Bound("inboxInfo")}});
    RunTask(cell, "MakeInboxIconObject", {{"iconType", "NEWS"}, {"saveAs", Bound("icon")}});
    WaitForText("By a graph</b>  <sprite name=Gem> <style=gem>1,234");
    WaitFor("Icon Area/Inbox Icon Notice");

    SceneObject* const list = Find("Inbox Scroll Rect");
    // The task takes no arguments; it finds the row to remove through this value on the list's own
    // board, which must therefore be set first.
    list->GetOrAdd<BlackboardHolder>()->GetBlackboard().SetValue("_currentInboxInfo", entry);
    RunTask(list->Get<RecyclingList>(), "RemoveAcceptInboxItem");
    WaitForText("Nothing is waiting");
}

TEST_F(InboxTour, AGraphGoesThroughAGroup) {
    using ZaruDovido::Slot::Bound, ZaruDovido::Slot::RunTask;
    EmptyCatalogue();
    const std::string card = Reward("SCRATCHER_FOR_INBOX", "", "Cards {group_count}", R"(, "groupId": "cards")");
    Send(fmt::format("[{0}, {1}, {0}, {0}]", card, Reward("GEM", R"("gem": 1)")));
    Start();
    Open();
    const BlackboardList entries = BlackboardQueryUtils::InboxList();
    View* const cell = Find("Inbox Cell")->Get<View>();
    // Any cell will do here, as the task fills it from the entry on its board and not from the row
    // that it stands for.
    cell->Board().SetValue("inboxInfo", entries[0]);
    RunTask(cell, "SetInboxBB", {{"inboxInfoBB", Bound("inboxInfo")}, {"saveMessage", Bound("_message")}});
    const auto message = [&] { return cell->Board().GetValue<std::string>("_message"); };
    WaitUntil("the whole group", [&] { return message().find("3 left") != std::string::npos; });
    // Moves the bound entry on to the next card of the group. The count in the message falls from
    // 3 to 2 with it.
    RunTask(cell, "UpdateGroupRewardInfo", {{"inboxInfo", Bound("inboxInfo")}});
    WaitUntil("the rest of it", [&] { return message().find("2 left") != std::string::npos; });
    // Index 2 and not 1: the gem was sent between the cards, and the step must go by group and not
    // simply to the neighbour.
    EXPECT_EQ(cell->Board().GetValue<Ref<Blackboard>>("inboxInfo"), entries[2]);
}

TEST_F(InboxTour, AnAdTellsWhenItCountsAnew) {
    constexpr int64_t HOUR = Local::HOUR;
    Start();
    // Describes an ad created age ago that ends in left, and returns how far away its next reset
    // is. -1 means that there is none, which keeps it apart from 0, a reset due right now.
    const auto nextReset = [&](int64_t age, int64_t left, int minutes) {
        const int64_t now = Now();
        const InboxAdBannerInfoV1 ad{
            .createTimestamp = now - age, .expireTimestamp = now + left, .countResetIntervalMinute = minutes};
        const int64_t reset =
            DescribeInboxEntry(*ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "ad", ad))->expireTimestamp;
        return reset < 1 ? -1 : reset - now;
    };
    // After 1.5 hours with a reset every hour, the next one is due 2 hours after creation, in half
    // an hour.
    EXPECT_EQ(nextReset(HOUR * 3 / 2, HOUR * 5 / 2, 60), HOUR / 2);
    EXPECT_EQ(nextReset(HOUR, 3 * HOUR, 60), 0);
    // The next full hour would be the fourth, which is just when the ad ends, so no reset is left.
    EXPECT_EQ(nextReset(HOUR * 7 / 2, HOUR / 2, 60), -1);
    // Without an interval the end of the ad itself is given.
    EXPECT_EQ(nextReset(HOUR, 5 * HOUR, 0), 5 * HOUR);
}

TEST_F(InboxTour, ANoticeShowsAsOftenAsItMay) {
    Start();
    Skip(Local::DAY);
    // Marks the daily bonus and the bingo as done for the new day; the day's number is the time
    // divided by the length of a day.
    Prepare([](Local::Call& call) {
        call.player.me.dailybonusTimestamp = call.now;
        call.player.Number("bingo/day") = call.now / Local::DAY;
    });
    Amend("lobby", R"({"answers": {"LobbyResponseV8": {"noticeList": [
        {"id": 7, "type": "INBOX", "constraints": {"maxExposureCount": 2},
         "commonComponentList": [{"type": "TEXT", "posX": 320, "posY": 60, "data": {"text": "Twice only"}}]}]}}})");
    // The notice was added while the client was running. Going into a game and back makes it fetch
    // the lobby, and the notices with it.
    Enter("golden");
    Leave();
    // Two openings use up the limit of 2, so the third shows another notice in its place, which
    // leads into a game when tapped.
    for (const char* const words : {"Twice only", "Twice only", "A few spins"}) {
        Open();
        WaitForText(words);
        Stop("notice");
        Back();
        WaitUntilGone("Inbox");
    }
    Open();
    Tap("Notice Banner");
    WaitFor("Main Canvas/In Game");
}

TEST_F(InboxTour, ANoticeWithoutItsPictureLeavesAndCountsAsNotShown) {
    Amend("lobby", R"({"answers": {"LobbyResponseV8": {"noticeList": [
        {"id": 7, "type": "INBOX", "constraints": {"maxExposureCount": 1}, "commonComponentList": [
            {"type": "WEB_IMAGE", "data": {"imageUrl": "http://127.0.0.1:9/none.png"}}]}]}}})");
    Tolerate("none.png");
    Start();
    Open();
    WaitUntilGone("Inbox Banner");
    Stop("no notice");
    // The limit is a single showing, so had the failed one been counted, the notice would be worn
    // out by now.
    EXPECT_FALSE(BlackboardQueryUtils::IsNoticeWornOut(Get<BlackboardList>("/noticeList")[0]));
}

TEST_F(InboxTour, EveryRewardTellsWhatItHolds) {
    EmptyCatalogue();
    struct Case {
        const char *type, *value, *message, *shown, *button;
    };
    // An empty message leaves the wording to the client. Several rows test arithmetic: the coupon
    // gives 2,000 x 150 / 100 = 3,000 coins, three tickets of 500 make 1,500, and 900 plus 200
    // make 1,100. A placeholder that has no value stays in the text as it is.
    constexpr Case CASES[] = {
        {"CREDIT", R"("credit": 5000, "applyTierMultiplier": true, "viewAd": true)", "", "5,000</style> <style=vip>x1",
         "WATCH"},
        {"RP", R"("rp": 12)", "{unknown}", "{unknown}", "COLLECT"},
        {"GEM", R"("gem": 1200)", "", "1,200", "COLLECT"},
        {"MEGA_WHEEL_SPIN", R"("spinCount": 3)", "{play_count} turns", "3 turns", "COLLECT"},
        {"PURCHASE_COUPON", R"("product": {"price": 7.99, "originalPrice": 9.99, "eventMultiplierNumerator": 150,
            "itemList": [{"itemType": "CREDIT", "itemDetailInfo": {"baseCredit": 2000, "rp": 8}}]})",
         "{credit} for {price}", "3,000</style> coins for $7.99", "REDEEM"},
        {"DAILY_BOOST", R"("baseCreditPerDay": 2000, "totalDayCount": 7)", "{credit}{and}{gem} for {day} days",
         "</style> for 7 days", "BEGIN"},
        {"TIER_UPGRADE", R"("targetTier": 3)", "Be {tier}", "Be <", "COLLECT"},
        {"INVITE_INSTALL_WITH_TIER", R"("targetTier": 3, "snsRewardCredit": 2000000)", "{credit}", "2.00M",
         "INVITE +2M"},
        {"GAME_DEAL", R"("gameId": 1, "count": 4, "handCount": 3)", "{deal_count} of {hand_count}", "4 of 3", "PLAY"},
        {"GAME_PLAY", R"("gameId": 1, "betPerTicket": 500, "ticketCount": 3)", "{total_bet}", "1,500", "PLAY"},
        {"TICKETED_BONUS_TICKET_FOR_BOOST", R"("gameId": 1, "baseBet": 900, "extraBet": 200, "tag": "SUPER_BONUS")",
         "{bet}", "1,100", "PLAY"},
        {"HIDDEN_UNIVERSE_FINDER", R"("finder": 4)", "{finder_count}", "4 finders", "COLLECT"},
        {"HIDDEN_UNIVERSE_BOOSTER", R"("boosterType": "BRUSH")", "A brush", "A brush", "OK"},
        {"VIP_LOUNGE_OPEN_TICKET", R"("openDays": 2)", "{open_days}", "2 days", "COLLECT"},
        {"DEPOT", R"("depotType": "RARE", "count": 2)", "{depot_count} {depot_type}", "2 Rare", "OK"},
        {"MERGE_CARD_ALBUM_NORMAL_CARD_PACK", R"("cardPackType": "GOLD")", "{merge_card_album_card_pack_type}",
         "Gold pack", "OK"},
    };
    Tolerate("nobody fills {unknown}");
    for (const Case& each : CASES) Send("[" + Reward(each.type, each.value, each.message) + "]");
    Start();
    Open();
    auto& list = *Find("Inbox Scroll Rect")->Get<RecyclingList>();
    for (int row = 0; row < std::ssize(CASES); ++row) {
        // The letter sent last is at the top, so the table is read backwards: row 0 belongs to its
        // last entry.
        const Case& each = CASES[std::ssize(CASES) - 1 - row];
        // The row has to be brought into view before it can be fetched; it then gets a name of its
        // own so that its text can be read alone.
        list.MoveToIndex(row);
        list.GetRow(row)->name = "This Cell";
        const std::string text = Text("This Cell");
        EXPECT_NE(text.find(each.shown), text.npos) << text;
        // The button's label is the last line of a row, so comparing the end checks the label and
        // not a word in the message.
        EXPECT_TRUE(text.ends_with(fmt::format("\n{}", each.button))) << text;
        list.GetRow(row)->name = "Inbox Cell";
        if (row % 4 == 0) Stop("rewards");
    }
}

}
