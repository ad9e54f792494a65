/*
 * Opens the popups that show and hand out rewards, and checks what comes after them: card packs,
 * new tiers, gifts and the next spin. Rewards are granted on the local server and passed to the
 * client in the form of an answer, so both sides hold them before a popup opens. Other tests put
 * the player one point short of a level and let a real spin set off the chain. They then check
 * that the popups come one by one, that spinning waits for them, and that the client's balance
 * ends up equal to the server's.
 */
#include "app/screen/Orientation.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/events/MessageDispatcher.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "tours/Tour.h"
#include "ui/popup/PopupManager.h"
#include "views/View.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Shop.h"

namespace Korvane {

namespace {

class RewardsTour : public Tour {
protected:
    // Grants them on the server, and gives the results as an answer would.
    BlackboardList Grant(std::string_view rewards) {
        // The results are written out as text inside the server's call and read back outside it,
        // so they pass through the same conversion as a real answer, and a field lost on the way
        // would be missing in the popup.
        std::string body;
        Prepare([&](Local::Call& call) {
            body =
                ClientModels::CouponResponse{.rewardResultList = Local::Grant(call, Json::Parse(rewards))}.Serialize();
        });
        Blackboard* const holder = BlackboardUtils::CreateBlackboard("Rewards");
        ClientAPI2Blackboard::Serialize(holder, ClientModels::CouponResponse::Deserialize(body));
        return holder->GetValue<BlackboardList>("rewardResultList");
    }

    void ComeCloseTo(int level) {
        Prepare([&](Local::Call& call) {
            // SetLevel comes first, so that the single missing point stands whatever it sets
            // itself. For 25 the player is at level 24, and the next experience brings the new
            // level.
            Local::SetLevel(call, level - 1);
            call.player.me.requiredExp = 1;
        });
    }
    void ExpectText(std::string_view path, std::string_view part) {
        EXPECT_NE(Text(path).find(part), std::string::npos) << path << ": " << Text(path);
    }
};

}

TEST_F(RewardsTour, ShowsEveryKindThatTheServerGrants) {
    // The last page has a reward that is also looked for on the server at the end, the season
    // symbol. The coins on the first page are above what a double can hold exactly, so a detour
    // through one would lose the final 1, yet they still fit into 64 bits.
    const char* const PAGES[] = {
        R"({"coins": 9000000000000000001, "gems": 25, "points": 10, "CREDIT_WITH_MULTIPLIER": {"credit": 1001, "multiplierNumerator": 250}})",
        R"({"DAILY_BONUS_WHEEL_SPIN": {"spinCount": 2}, "TIER_UPGRADE": {"targetTier": 2}, "EXP_MULTIPLY": {"multiplierNumerator": 200, "durationSec": 60},
            "DAILY_BOOST": {"baseCreditPerDay": 5000, "totalDayCount": 7}})",
        R"({"GAME_SPIN": {"gameId": 1, "spinCount": 10, "bet": 1000}, "SPIN_DEAL": {"gameId": 1, "spinCount": 20, "baseBet": 200},
            "SPIN_DEAL_LEGACY": {"gameId": 1, "spinCount": 20, "baseBet": 200},
            "TICKETED_BONUS_TICKET_FOR_BOOST": {"gameId": 1, "baseBet": 400, "tag": "SUPER_BONUS"}})",
        R"({"GAME_DEAL": {"gameId": 1, "count": 3, "betPerHand": 200, "handCount": 5}, "GAME_PLAY": {"gameId": 1, "count": 4, "betPerTicket": 200, "ticketCount": 2},
            "TICKETED_BONUS_TICKET": {"gameId": 1, "baseBet": 400, "tag": "BUY_A_BONUS"}, "RANDOM": {}})",
        R"({"SOCIAL_CREDIT": {"credit": 5000}, "CLUB_CREDIT": {"memberCredit": 7000}, "LP_BOOST": {"multiplierNumerator": 150, "minutes": 90},
            "EXP_MULTIPLY_EXTENDABLE": {"multiplierNumerator": 300, "durationSec": 60}})",
        R"({"SCRATCHER": {"rewardName": "Lucky Sevens"}, "SCRATCHER_FOR_INBOX": {"rewardName": "Lucky Sevens", "count": 3},
            "COLLECTING_GAME_PACK": {"packId": 1, "count": 2}, "HOG_DEAL": {"count": 2}})",
        R"({"BOSS_RAIDERS_ENERGY": {"energy": 30}, "CLUB_ARENA_ENERGY": {"energy": 40}, "BOSS_RAIDERS_DEAL": {"dealCount": 2},
            "POKER_MASTERS_TICKET": {"count": 5}})",
        R"({"HIDDEN_UNIVERSE_FINDER": {"finder": 12}, "HIDDEN_UNIVERSE_BOOSTER": {"boosterType": "BRUSH", "count": 2},
            "VIP_LOUNGE_OPEN_TICKET": {"openDays": 3}, "VIP_LOUNGE_POINT": {}})",
        R"({"DEPOT": {"depotType": "EPIC", "count": 2}, "WILD_PUZZLE": {"count": 1}, "SEASON_SYMBOL": {"symbol": 3},
            "MERGE_CARD_ALBUM_NORMAL_CARD_PACK": {"cardPackType": "SILVER", "count": 1},
            "MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX": {"cardPackType": "DIAMOND", "count": 2}})"};
    Start();
    const int64_t before = Me().credit;
    for (const char* const page : PAGES) {
        MetaCommonRewardUtils::OpenCommonRewardResultPopup(nullptr, Grant(page), true);
        Stop("kinds");
        EXPECT_EQ(FindAll("Popup Common Reward/Image Area").size(), 4u) << page;
        // Pages are told apart by their address, which works since the loop copies the pointers
        // out of the array.
        if (page == PAGES[0]) ExpectText("Item 01", "9,000,000,000,000,000,001");
        Tap("Button Collect");
        // The last page opens a card pack and then a tier popup, and both have to be closed before
        // the rewards are gone.
        if (page == std::end(PAGES)[-1]) {
            Tap("Card Pack/Result/Button Collect");
            Tap("Popup Tier Up/Button OK");  // which one of them has brought
        }
        WaitUntilGone("Popup Common Reward");
        if (page == PAGES[0]) {
            // 1001 times 250 percent is 2502.5, and the half is dropped.
            EXPECT_EQ(Me().credit, before + 9'000'000'000'000'000'001 + 2502);
        }
        // After each page both sides must agree, so a difference shows up with the page that
        // caused it.
        EXPECT_EQ(Get("/me/credit"), Me().credit) << page;
    }
    // The second page raised the tier to 2.
    EXPECT_EQ(std::pair(Get<int>("/me/tier"), Me().tier), std::pair(2, 2));
    Prepare([](Local::Call& call) {
        // Taking the kept reward also removes it, so the second call finds nothing.
        EXPECT_EQ(Local::TakeKeptRewards(call, ClientModels::RewardType::SEASON_SYMBOL).size(), 1u);
        EXPECT_TRUE(Local::TakeKeptRewards(call, ClientModels::RewardType::SEASON_SYMBOL).empty());
    });
}

TEST_F(RewardsTour, OpensPacksOfCardsUpright) {
    Start();
    MetaGameUtils::SetOrientation(ClientModels::Orientation::PORTRAIT, {});
    // The screen needs a while to turn before the popup is opened upright.
    Run(2);
    MetaCommonRewardUtils::OpenCommonRewardResultPopup(
        nullptr, Grant(R"({"MERGE_CARD_ALBUM_SELECT_CARD_PACK": {"cardPackType": "DIAMOND", "count": 2}})"), true);
    Tap("Button Collect");
    Tap("Selection/Cards/Card Cell");
    Stop("choice");
    Tap("Button Get Card");
    // The pack counts for two, so the first choice leaves one more and the second leads to the
    // result.
    WaitForText("1 more to open");
    Stop("card");
    Tap("Button Next");
    Tap("Selection/Cards/Card Cell");
    Tap("Button Get Card");
    Tap("Result/Button Collect");
    WaitUntilGone("Popup Common Reward");
    EXPECT_EQ(Get<int>("/mergeCardAlbumLobbyInfo/inventoryCardCount"), 2);
}

TEST_F(RewardsTour, FollowsARewardWithItsPopupAndANewTier) {
    ComeCloseTo(25);
    Start();
    auto& caller = SceneObject::Create("Caller").Add<View>();
    // The routine finds its reward on the caller's board, so it is put there before the routine
    // starts.
    caller.Board().SetValue("response", Grant(R"({"DAILY_BONUS_WHEEL_SPIN": {"spinCount": 2}})")[0]);
    // Set on the client alone, so that a new tier is due when the reward has been shown.
    BlackboardUtils::FindVariable<int64_t>("/me/accRp").Set(4000);
    const Routine following = MetaCommonRewardUtils::RewardResultProcessCoroutine(
                                  caller.sceneObject, ClientModels::RewardType::DAILY_BONUS_WHEEL_SPIN, true)
                                  .Start(&caller);
    Stop("daily spins");
    Tap("Button Collect");
    EXPECT_EQ(Get<int>("/dailyBonusSpinCount"), 3);
    WaitForText("Platinum");
    Stop("tier");
    // Kept before the popup closes, to be compared with the lobby's button below.
    const std::string promised = Text("Popup Tier Up/Text Benefits");
    Tap("Popup Tier Up/Button OK");
    // The routine has to last until the tier popup is closed too, since whoever waits for it goes
    // on afterwards.
    WaitUntil("the end of the routine", [&] { return !following.IsRunning(); });
    const std::string offered = Text("Button Time Bonus");
    // Takes the part after the last space, so a text ending in "Bonus 5,000" gives "5,000".
    // Without a space rfind gives npos, adding 1 makes it 0, and the whole text is taken.
    EXPECT_NE(promised.find(offered.substr(offered.rfind(' ') + 1)), std::string::npos) << promised << '\n' << offered;

    // The three lists belong together by position. A prize of 0 is shown in words, type 6 gets a
    // title and type 1 gets none, and the total is 5,000 + 0 + 250,000.
    MetaPopupUtils::OpenPopup("Popup Contents Total Result Scene", nullptr,
                              {{"_prizeList", List<int64_t>{5000, 0, 250'000}},
                               {"_scratcherNameList", List<std::string>{"Sevens", "Bells", "Crowns"}},
                               {"_winTypeList", List<int>{1, 1, 6}}});
    Stop("total");
    EXPECT_EQ(Text("Result Cell"),
              "Sevens\n<sprite name=Coin> 5,000\nBells\nNo prize\nCrowns\nEPIC WIN\n<sprite name=Coin> 250,000");
    ExpectText("Total Result", "255,000");
    Back();
    WaitUntilGone("Popup Total Result");
    // This one is given a single prize of 0 and no names. With nothing won, the consoling line
    // takes the place of a sum.
    MetaPopupUtils::OpenPopup("Popup Contents Total Result Scene", nullptr,
                              {{"_isFromHogDeal", true}, {"prizeList", List<int64_t>{0}}});
    WaitForText("Better luck next time!");
    EXPECT_EQ(Text("Total Result"), "Better luck next time!");
}

TEST_F(RewardsTour, AutoSpinGoesOnAfterANewTierAndItsGift) {
    Amend("mystery_gifts", R"({"everyLevels": 17, "gifts": null})");
    Amend("mystery_gifts", R"({"gifts": [{"gems": 5}]})");
    // Points for a new tier and a level that brings a gift are both prepared, so one spin sets off
    // both.
    Prepare([](Local::Call& call) { Local::EarnPoints(call, 100); });
    ComeCloseTo(17);
    Start();
    Enter("golden");
    // Holding the button starts the auto spin, where a tap would play one turn.
    Hold("Button Spin", 1);
    WaitForText("NEW VIP TIER");
    EXPECT_FALSE(BlackboardQueryUtils::IsSpin()) << "it comes between two turns";
    EXPECT_FALSE(Find("Popup Mystery Gift"));
    // Nothing is tapped here: during auto spin each popup has to come in this order and close by
    // itself.
    for (const char* const popup : {"Popup Tier Up", "Popup Mystery Gift", "Popup Common Reward"}) {
        WaitFor(popup);
        WaitUntilGone(popup);
    }
    const int64_t spins = Me().totalSpinCount;
    // At least two more spins, so the auto spin is really running again and not just finishing one
    // turn.
    WaitUntil("the next spins", [&] { return Me().totalSpinCount > spins + 1; }, 300);
    EXPECT_EQ(Text("Navigation Bar/Gems/Text"), std::to_string(Me().gem));
}

TEST_F(RewardsTour, ATurnWaitsForThePopupThatOpensAsItIsAskedFor) {
    Start();
    Enter("golden");
    MessageDispatcher::Dispatch("OnSpinButtonEvent", {"OnSpinButtonEvent"});
    // Opened right after the turn was asked for, with no time in between, so the turn has not
    // begun when the popup arrives.
    MetaPopupUtils::OpenPopup("Popup Tier Up Scene", nullptr, {});
    Run(1);
    EXPECT_FALSE(BlackboardQueryUtils::IsSpin());
    Tap("Popup Tier Up/Button OK");
    // The request is put off and not lost: the turn starts without a second press.
    WaitUntil("the turn", [] { return BlackboardQueryUtils::IsSpin(); });
    FinishTurn();
}

TEST_F(RewardsTour, CelebratesLevelsAndCountsTheirGiftsOnce) {
    Amend("mystery_gifts", R"({"everyLevels": 17, "gifts": null})");
    Amend("mystery_gifts", R"({"gifts": [{"gems": 5}]})");
    Prepare([](Local::Call& call) { Local::EarnPoints(call, 100); });
    ComeCloseTo(17);
    Start();
    Enter("golden");
    Spin();
    Stop("level");
    EXPECT_TRUE(CanTap("Button Spin")) << "the player may spin on";
    WaitForText("NEW VIP TIER");
    WaitFor("Popup Mystery Gift");
    Stop("gift");
    const std::string gems = Text("Navigation Bar/Gems/Text");
    // The server has already added the gems, but the bar must not show them before the box is
    // opened.
    EXPECT_LT(std::stoll(gems), Get("/me/gem")) << "the box tells of them";
    Tap("Button Open");
    // Stepping back right after opening the box must neither skip its rewards nor show them twice,
    // which the count below checks.
    Back();
    WaitFor("Popup Common Reward");
    Stop("its rewards");
    EXPECT_EQ(FindAll("Popup Common Reward").size(), 1u);
    EXPECT_TRUE(Find("Popup Common Reward/Item 01"));
    Tap("Button Collect");
    EXPECT_EQ(std::pair(Get("/me/credit"), Get("/me/gem")), std::pair(Me().credit, Me().gem));
    WaitUntilGone("Popup Common Reward");
    // The number in the bar needs a moment to catch up.
    Run(1.5);
    EXPECT_EQ(Text("Navigation Bar/Gems/Text"), std::to_string(Get("/me/gem")));

    ComeCloseTo(18);
    Hold("Button Spin", 1);
    WaitFor("Popup Level Up/Item Cell");
    EXPECT_FALSE(BlackboardQueryUtils::IsSpin()) << "auto spin waits";
    Stop("grown products");
    ExpectText("Item Cell", "1.5");
    WaitUntilGone("Popup Level Up");
    WaitUntil("the next turn", [] { return BlackboardQueryUtils::IsSpin(); });
    // A tap during auto spin ends it, so that FinishTurn leaves the game at rest.
    Tap("Button Spin");
    FinishTurn();
    EXPECT_FALSE(PopupManager::Instance()->Exist());

    // Who goes home before the box has come finds it there.
    Amend("mystery_gifts", R"({"everyLevels": 1})");
    ComeCloseTo(19);
    Spin();
    Leave();
    Tap("Popup Mystery Gift/Button Open");
    Tap("Popup Common Reward/Button Collect");
    // Gives the bar in the lobby time to reach the new number.
    Run(3);
    EXPECT_EQ(Text("Navigation Bar/Gems/Text"), std::to_string(Me().gem));
}

}
