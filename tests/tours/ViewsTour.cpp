/*
 * Opens popups and a feature's button, partly by tapping through the lobby and partly by calling
 * their functions directly. Rewards written as JSON are turned into a server answer and put on a
 * blackboard, from which the reward popups read them. The checks compare texts on the screen, the
 * client's balance under /me and the server's player from Me(). The last two are separate copies,
 * so agreement between them is something to test.
 */
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/Ask.h"
#include "app/popup/CommonPopups.h"
#include "app/popup/MetaPopupUtils.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/NotingAnalytics.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Json.h"
#include "state/rewards/RewardAmounts.h"
#include "tours/Tour.h"
#include "ui/popup/PopupManager.h"
#include "views/PopupView.h"
#include "views/metagames/MetaGameEventButtonController.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Shop.h"

namespace Korvane {

namespace {

// Results as the server's catalogue would write them.
BlackboardList MakeRewards(std::string_view results) {
    // The JSON becomes a typed response before it is serialized, so the list has the same shape as
    // one from a real answer. A coupon's response is used because it carries a rewardResultList.
    Blackboard* const holder = BlackboardUtils::CreateBlackboard("Rewards");
    const auto response =
        Local::FromJson<ClientModels::CouponResponse>(Json::Object{{"rewardResultList", Json::Parse(results)}});
    ClientAPI2Blackboard::Serialize(holder, response);
    return holder->GetValue<BlackboardList>("rewardResultList");
}

// A button with the smallest possible feature behind it. Each update adds the earned count to
// gifts and shows the sum as a badge, and without earningItemInfo it adds 0. The using line makes
// two inherited methods callable from the tour.
class GiftButton : public MetaGameEventButtonController {
    OBJECT(GiftButton)
    using MetaGameEventButtonController::ShowLock, MetaGameEventButtonController::ShowRemainingTime;

    void UpdateMetaItemInfo() override { ShowBadge(gifts += Read<int>("earningItemInfo/count", 0)); }
    void PlayMetaGameItemEarningEffect() override { FlyIn("lobby0", "Icon Coin"); }

    int gifts = 0;
};
DESCRIBE(GiftButton, MetaGameEventButtonController)

}

TEST_F(Tour, RedeemsACoupon) {
    const auto enter = [&](const char* code) {
        Tap("Button Menu");
        Tap("Button Coupon");
        Tap("Popup Coupon Enter/Input Field");
        Type(code);
    };
    Start();
    // The analytics object writes into this string and is not taken back when the test ends, so
    // the string is static to outlast it.
    static std::string reported;
    Analytics::InitializeAnalytics(std::make_unique<::Test::NotingAnalytics>(reported));
    const auto before = Me();
    enter("WELCOM");
    Stop("coupon");
    Tap("Popup Coupon Enter/Button OK");
    WaitForText("no coupon with this code");
    Stop("refused");
    Back();
    Tap("Popup Coupon Enter/Input Field");
    // End puts the caret behind the rejected "WELCOM", so the field then reads "WELCOMe". That
    // this is accepted shows that case doesn't matter, and further down "WELCOME" counts as the
    // same coupon, used already.
    Press(Key::End);
    Type("e");
    Tap("Popup Coupon Enter/Button OK");
    WaitForText("500,000");
    Stop("rewards");
    Tap("Button Collect");
    WaitUntilGone("Popup Coupon Enter");
    EXPECT_FALSE(PopupManager::Instance()->Exist());
    // The server's balance is checked against the one from before, and the client's against the
    // server's, so a reward booked on one side only is noticed.
    EXPECT_EQ(Me().credit, before.credit + 500'000);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    EXPECT_EQ(Get("/me/gem"), before.gem + 25);
    EXPECT_NE(reported.find("input_string=WELCOM status=FAIL error_code=NOT_EXIST_COUPON_CODE_ERROR"), reported.npos);

    enter("WELCOME");
    Tap("Popup Coupon Enter/Button OK");
    WaitForText("used this coupon already");
    Tap("Popup Common Ok/Button Yes");
    Tap("Popup Coupon Enter/Button Close");
    WaitUntilGone("Popup Coupon Enter");
    Enter("golden");
    Spin();
    EXPECT_EQ(Get("/me/credit"), Me().credit) << "the next sync doesn't count the coupon again";
}

TEST_F(Tour, ShowsRewardsOfManyKinds) {
    Start();
    // One reward of each kind, and the items in the popup are numbered by their place in this
    // list.
    const auto rewards = MakeRewards(R"([
        {"rewardType": "CREDIT_WITH_MULTIPLIER", "rewardResult": {"credit": 1500000, "multiplierNumerator": 250}},
        {"rewardType": "GAME_SPIN", "rewardResult": {"gameId": 1, "addedSpinCount": 10, "bet": 20000}},
        {"rewardType": "SEASON_PASS_POINT", "rewardResult": {}},
        {"rewardType": "HIDDEN_UNIVERSE_FINDER", "rewardResult": {"earnFinder": 1000}},
        {"rewardType": "DAILY_BOOST", "rewardResult": {},
         "rewardInfo": {"type": "DAILY_BOOST", "value": {"baseGemPerDay": 5, "totalDayCount": 7}}},
        {"rewardType": "DEPOT", "rewardResult": {"depotType": "RARE", "addedCount": 100}},
        {"rewardType": "HIDDEN_UNIVERSE_BOOSTER", "rewardResult": {"boosterType": "SNIPER", "addedCount": 1}},
        {"rewardType": "EXP_MULTIPLY", "rewardResult": {"multiplierNumerator": 200}},
        {"rewardType": "TIER_UPGRADE", "rewardResult": {"upgradedTier": 3}},
        {"rewardType": "MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX", "rewardResult": {"cardPackType": "GOLD", "count": 2}}])");
    MetaCommonRewardUtils::OpenCommonRewardResultPopup(nullptr, rewards, false, true);
    Stop("kinds");
    // Multipliers are written in hundredths: 250 reads x2.5 and 200 reads x2. Large counts are
    // capped by their badges, so 1000 finders read 999+ and 100 depots read 99+.
    for (const auto& [item, text] : {std::pair("Item 01", "x2.5"),
                                     {"Item 02", "10 free spins\nat <style=coin>20"},
                                     {"Item 04", "999+"},
                                     {"Item 05", "gems a day\nfor 7 days"},
                                     {"Item 06", "99+"},
                                     {"Item 07", "Sniper x1"},
                                     {"Item 08", "x2 XP"},
                                     {"Item 10", "Gold pack x2"}})
        EXPECT_NE(Text(item).find(text), std::string::npos) << Text(item);
    // The third reward has an empty result and gets no item, yet those after it keep their
    // numbers. The booster tells its count in its text, so it needs no badge.
    EXPECT_FALSE(Find("Item 03") || Find("Item 07/Badge"));
    // The list was made up here and the popup opened with false, so closing it must leave the
    // client's coins alone. The popup further down is opened with true and does add its coins.
    const int64_t coins = Get("/me/credit");
    Back();
    WaitUntilGone("Popup Common Reward");
    EXPECT_EQ(Get("/me/credit"), coins);

    const auto paid = MakeRewards(R"([
        {"rewardType": "CREDIT", "rewardResult": {"credit": 100}, "rewardInfo": {"type": "CREDIT", "value": {"credit": 100}}},
        {"rewardType": "DEPOT", "rewardResult": {"depotType": "RARE", "addedCount": 1}, "isSentToInbox": true},
        {"rewardType": "DEPOT", "rewardResult": {"depotType": "EPIC", "addedCount": 1}, "isSentToInbox": true},
        {"rewardType": "CREDIT", "rewardResult": {"credit": 250}, "rewardInfo": {"type": "CREDIT", "value": {"credit": 250}}}])");
    // The two credits of 100 and 250 become one of 350, while the RARE and EPIC depots stay apart,
    // so four rewards make three.
    const auto merged = MetaCommonRewardUtils::CreateSimpleRewardResultOrInfoList(
        BlackboardUtils::CreateBlackboard("Pass"), "all", paid);
    ASSERT_EQ(merged.size(), 3u);
    EXPECT_EQ(MetaCommonRewardUtils::GetRewardAmount({merged[0]}), 350);
    // Merging has to add up in a copy. If it wrote into the first reward, the list passed in would
    // read 350 here.
    EXPECT_EQ(ShownReward{paid[0]}.GetDescription()->GetValue<int64_t>("credit"), 100) << "a copy has grown";
    MetaCommonRewardUtils::OpenCommonRewardResultPopup(nullptr, merged, true);
    Tap("Button Collect");
    EXPECT_EQ(Get("/me/credit"), coins + 350);
}

TEST_F(Tour, WaitsForWhatFollowsAReward) {
    Start();
    auto& caller = SceneObject::Create("Caller").Add<View>();
    // The reward is laid on the caller's board as its response before the coroutine starts on that
    // object.
    caller.Board().SetValue(
        "response",
        MakeRewards(R"([{"rewardType": "EXP_MULTIPLY", "rewardResult": {"multiplierNumerator": 300}}])")[0]);
    const auto follow = [&](ClientModels::RewardType type) {
        return MetaCommonRewardUtils::RewardResultProcessCoroutine(caller.sceneObject, type, false).Start(&caller);
    };
    // Gems have no popup to follow, so the routine is over as soon as it has started. The boost
    // below runs for as long as its popup is open.
    EXPECT_FALSE(follow(ClientModels::RewardType::GEM).IsRunning());
    const Routine boost = follow(ClientModels::RewardType::EXP_MULTIPLY);
    WaitForText("x3 XP");
    EXPECT_TRUE(boost.IsRunning());
    Tap("Button Collect");
    Run(0.2);
    EXPECT_FALSE(boost.IsRunning());
    // A popup that can't be loaded logs an error, which has to be tolerated before the attempt.
    // The routine must then end instead of waiting for a popup that never comes.
    Tolerate("Popup loading failure");
    EXPECT_FALSE(follow(ClientModels::RewardType::SCRATCHER).IsRunning()) << "without its popup there is no wait";
}

TEST_F(Tour, AnswersTheCommonPopups) {
    Start();
    int yes = 0;
    // Both answers close the popup, but only Yes may run the callback, so the count after two
    // rounds is 1.
    for (const char* const button : {"Button No", "Button Yes"}) {
        MetaPopupUtils::OpenYesNo("Leave this machine? Your free spins will wait for you.", [&] { ++yes; });
        if (button == std::string_view("Button No")) Stop("question");
        Tap(button);
        WaitUntilGone("Popup Common Yes No");
    }
    EXPECT_EQ(yes, 1);

    // The page number is put into "PAGE_{0}", counted from zero, so two pages need the strings
    // PAGE_0 and PAGE_1. They are added first because the popup looks its texts up by these names.
    StringTableUtils::UpdateString(StringTableType::Global,
                                   {{"PAGE_0", "Spin to earn coins."}, {"PAGE_1", "Spend them on more spins."}});
    MetaPopupUtils::OpenCommonInformationPopupCoroutine(
        nullptr, {.pageCount = 2, .infoTemplateFormat = "Image Common Reward Coin", .infoTextFormat = "PAGE_{0}"})
        .Start();
    Tap("Arrow Right");
    WaitForText("Spend them");
    Stop("information");
    Back();
    WaitUntilGone("Popup Information");

    // The cover lasts until the end of the test. The back key must not remove it, and the menu
    // button beneath it must stay out of reach.
    const MetaPopupUtils::LoadingCover cover;
    Back();
    Stop("loading");
    EXPECT_FALSE(CanTap("Button Menu"));
}

TEST_F(Tour, ShowsAFeaturesButton) {
    Start();
    SceneObject& object =
        *MetaObjectUtils::MakePrefab("Meta Button", MetaPopupUtils::PopupManagerInteractionTransform());
    object.transform.scale = {2, 2, 2};
    GiftButton& button = object.Add<GiftButton>();
    button.InitProperty();
    // A hundred days are too far off for a countdown, two hours are not. The text awaited next is
    // two seconds short of two hours, which shows that the countdown runs with the tour's clock.
    EXPECT_FALSE(button.ShowRemainingTime(Now() + 100 * Local::DAY));
    EXPECT_TRUE(button.ShowRemainingTime(Now() + 2 * Local::HOUR));
    WaitForText("01:59:58");

    int finished = 0;
    auto& group = SceneObject::Create("Group").Add<EventBehaviour>();
    group.RegisterHandleEventType("OnMetaUIEvent");
    // Stands in for a listener elsewhere in the program and counts how often the button reports
    // the end of its effect.
    group.Register("OnMetaUIEvent", "OnFinishGettingMetaGameItem", Callback<void()>([&] { ++finished; }));
    // The second round switches the button off 0.2 seconds into the flight. The end must be
    // reported all the same, giving 2 reports and 3 + 3 = 6 gifts.
    for (const bool isCutShort : {false, true}) {
        BlackboardUtils::GetOrCreateBlackboard(&button.Board(), "earningItemInfo")->SetValue("count", 3);
        button.Root().Send({"OnEarnMetaGameItem"});
        Run(0.2);
        object.SetActive(!isCutShort);
        Run(1.5);
        object.SetActive(true);
    }
    EXPECT_EQ(std::pair(finished, button.gifts), std::pair(2, 6));
    Stop("button");
    button.ShowLock(true, 12);
    // Goes past the two hours set above, so the time must run out on a locked button too.
    Skip(2 * Local::HOUR);
    WaitForText("Ended");
    Stop("locked");
}

}
