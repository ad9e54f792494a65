/*
 * Runs the tasks of the meta game by name and compares what they leave on the blackboards. A test
 * sets server values, timed events and variables, passes a task its fields as JSON, and gets the
 * named outputs back as one string with spaces between them, or "running" or "failed". A task may
 * be run again to see what it remembers. Tasks that take time are carried on by frames or by
 * Finish, and the clock moves only when a test sets it.
 */
#include "TestFolders.h"
#include "engine/files/Preferences.h"
#include "engine/motion/TestAssets.h"
#include "engine/motion/animator/Animator.h"
#include "events/EventSender.h"
#include "graph/AnyParameter.h"
#include "graph/GraphOwner.h"
#include "tasks/MetaTasksFixture.h"
#include "wire/enums/Notice.h"
#include "wire/enums/Play.h"
#include "wire/enums/Session.h"
#include "wire/enums/Shop.h"
#include "wire/enums/Social.h"

namespace Test::OfMetaTasks {

using namespace Engine;
namespace BlackboardUtils = RedoDoror::BlackboardUtils;
using namespace Korvane::ClientModels;
using MetaTasksTest = MetaTasksFixture;

// Without any state, variable or parameter: whatever a task answers, the game goes on.
TEST_F(MetaTasksTest, NoneCrashesForWhatIsMissing) {
    // Counts the tasks that were run, so that a filter that matches next to nothing cannot pass
    // unnoticed.
    int count = 0;
    for (const Class* const each : Class::All()) {
        if (!each->name.starts_with("Korvane.") || each->name.find(".Task") == std::string::npos ||
            each->name.find("ClientAPI") != std::string::npos)
            continue;
        // Only classes derived directly from one of the two bases are run, as the base is compared
        // itself and not by IsA.
        if (each->base != &ActionTask::StaticClass() && each->base != &ConditionTask::StaticClass()) continue;
        // The first field has to be a parameter; classes with another first field, or with none,
        // are passed over.
        if (each->fields.empty() || each->fields[0].type != &TypeOf<AnyParameter>()) continue;
        // The answer is ignored on purpose: a task may fail, it just must not bring the game down.
        if (each->IsA(ActionTask::StaticClass())) Run(each->name);
        else Check(each->name);
        ++count;
    }
    EXPECT_GT(count, 100);
}

TEST_F(MetaTasksTest, AnswerFromTheirParametersAlone) {
    Set("/values/misc/GLOBAL_DENOMINATOR", int64_t{100});
    AddTexts({{"CLOCK", "{4}:{2}:{3}"},
              {"TIME_FORMAT_COMMON_TIME_LEFT", "{0}d"},
              {"SOON", "{0}!"},
              {"LEFT", "{0} left"},
              {"WIN_TEXT_BIG", "Big"},
              {"WIN_TEXT_EPIC", "Epic"}});
    // Three days are more than the clock is for, so the common format gives "3d". 23 * 3600 + 61
    // seconds give 23 hours, 1 minute and 1 second. A warning time still ahead picks "LEFT", one
    // that has passed picks "SOON" with its exclamation mark. Once the target itself has passed,
    // the plain "0:0:0" is shown with neither.
    const auto remaining = [&](int64_t seconds, int64_t warning) {
        return fmt::format(R"("targetTime": {}, "warningTime": {}, "key": "CLOCK", "useCommonTimer": true,
                              "outputFormatKey": "LEFT", "warningFormatKey": "SOON")",
                           now + seconds * 1000, now + warning);
    };
    // The rate is the part of the span that has passed: from -100 to 300 that is 100 of 400, or
    // 0.25. A span not yet begun gives 0, which inverted is 1, and an empty span counts as
    // complete.
    const auto rate = [&](int from, int to) {
        return fmt::format(R"("startTime": {}, "endTime": {})", now + from, now + to);
    };
    // The edges are what counts here. Win types outside the range go to the nearest text, 9 to the
    // last and -3 to the first. Tier programs or states that do not exist give -1. Nine random
    // numbers are asked for, but with 1 and 3 excluded only 2 can be drawn, so the list ends up
    // shorter than the count.
    const struct {
        const char* name;
        std::string fields;
        const char *output, *expected;
    } cases[] = {
        {"GetRemainningTime", remaining(3 * 86400, 1), "saveStringAs", "3d left"},
        {"GetRemainningTime", remaining(23 * 3600 + 61, -1), "saveStringAs", "23:1:1!"},
        {"GetRemainningTime", remaining(-5, -1), "saveStringAs", "0:0:0"},
        {"GetTimeRate", rate(-100, 300), "saveAs", "0.25"},
        {"GetTimeRate", rate(100, 300) + R"(, "isInvert": true)", "saveAs", "1"},
        {"GetTimeRate", rate(0, 0), "saveAs", "1"},
        {"TimeStampCutter", R"("timestamp": 1700000000123, "woMilliSeconds": true)", "saveAs", "1700000000000"},
        {"GetWinTextFromIndex", R"("winType": 9, "toUpper": true)", "saveAs", "EPIC"},
        {"GetWinTextFromIndex", R"("winType": -3)", "saveAs", "Big"},
        {"GetTierByOtherProgram", R"("vipProgramIndex": 3, "vipStatusIndex": 3)", "calculatedTier", "12"},
        {"GetTierByOtherProgram", R"("vipProgramIndex": 6)", "calculatedTier", "-1"},
        {"GetTierByOtherProgram", R"("vipProgramIndex": 1, "vipStatusIndex": 4)", "calculatedTier", "-1"},
        {"SetListRandom", R"("minValue": 1, "maxValue": 3, "count": 9, "exceptionList": [1, 3])", "saveAs", "[2]"},
    };
    for (const auto& [name, fields, output, expected] : cases) {
        // The cases share one board, and an output left by the case before could hide a task that
        // writes nothing.
        board.Clear();
        EXPECT_EQ(Run(name, fields, {output}), expected) << name << ' ' << fields;
    }
}

TEST_F(MetaTasksTest, TextsAreCutByLettersAndLoseTheirColours) {
    // Thirteen letters but fifteen bytes in UTF-8, so counting bytes would cut it at length 13.
    board.SetValue("valueA", "Émilie Müller");
    EXPECT_EQ(Run("GetTruncatedString", R"("length": 13)", {"valueA"}), "Émilie Müller");
    // A cut text keeps one letter less than the length, nine here, followed by the dots. The chat
    // message below does the same: length 5 leaves "Hell".
    EXPECT_EQ(Run("GetTruncatedString", R"("length": 10)", {"valueA"}), "Émilie Mü...");
    board.SetValue("target", "<color=red>a</color> b");
    EXPECT_EQ(Run("FilterColorTag", R"("toColor": "#123")", {"target"}), "<color=#123>a</color> b");
    // The colour tags go before the cut, so they do not use up any of the five letters.
    Child(&board, "chat", {{"message", "<color=red>Hello</color> world"}});
    EXPECT_EQ(Run("GetChatMessage", R"("chatBB": {"$": "chat"}, "length": 5)", {"saveAs"}), "Hell..");
}

TEST_F(MetaTasksTest, TheBoosterEventForAllSegmentsWinsOverThatForTheLeast) {
    // Shows the task's own outputs first and then the two ids it leaves in the shared state.
    const auto run = [&] {
        return Run("GetCoinBoosterPassiveEventBB", "", {"id", "minMultiplierEventID"}) + ' ' +
               Show({"/coinBoosterEventID", "/coinBoosterAllMultiplierEventID"});
    };
    EXPECT_EQ(run(), "0 0 0 0");
    // Event ids are the numbers of their types, 6 here and 17 below. This one has an end of 0 and
    // is still running after the clock has moved.
    StartEvent(EventInfoType::CREDIT_MULTIPLIER_WHEEL);
    EXPECT_EQ(run(), "6 6 6 0");
    // The event for all takes over: its id goes to the second shared value, and the ids for the
    // least are set back to 0.
    StartEvent(EventInfoType::CREDIT_MULTIPLIER_WHEEL_MULTIPLY, now + 1000);
    EXPECT_EQ(run(), "17 0 0 17");
    // Past the end of event 17, so event 6 is found again.
    clock.Set(now + 2000);
    EXPECT_EQ(run(), "6 6 6 0");
}

TEST_F(MetaTasksTest, ALockedMetaGameShowsOnlyWhereTheServerWantsItsLockSeen) {
    StartEvent(EventInfoType::LUCKY_FIVE);
    Set("/lockedFeatureList", List<LockedFeatureType>{LockedFeatureType::META_GAME});
    // The event is running, but the lock on meta games hides it and the id is 0.
    EXPECT_EQ(Run("GetMetaGamePassiveEventBB", "", {"saveAsEventID"}), "0");
    // With this switch the locked event is shown all the same, under its id 14.
    Set("/values/misc/ENABLE_META_EVENT_LEVEL_LOCK", true);
    EXPECT_EQ(Run("GetMetaGamePassiveEventBB", "", {"saveAsMetaType", "saveAsIconAssetName"}),
              "lucky_five Lobby Button Scene");
    EXPECT_EQ(Show({"/metaGameEventID"}), "14");
}

TEST_F(MetaTasksTest, PackagesTellTheirCoins) {
    Blackboard* const product = Child(&board, "product", {{"price", 4.5}});
    Append(product, "itemList",
           {{"itemType", ItemType::CREDIT},
            {"baseCredit", int64_t{1000}},
            {"additionalCreditMultiplierNumerator", int64_t{150}}});
    Blackboard* const booster = Append(product, "itemList", {{"itemType", ItemType::POG_BOOSTER}});
    // Each setting offers one multiplier. 50 would take coins away and is raised to 100, the
    // neutral value, in the result.
    for (const int64_t numerator : {50, 100, 300}) Append(booster, "setting", {{"multiplierNumerator", numerator}});

    // The additional multiplier comes on top of the base: 1000 * (100 + 150) / 100 = 2500. No
    // event is running, which gives the id -1.
    EXPECT_EQ(Run("GetPurchaseCoinBBFromProduct", R"("valueA": "product")",
                  {"itemPrice", "purchaseMultiplierPercent", "purchaseMultipliedBaseCredit", "saveAsEventID"}),
              "4.5 100 2500 -1");
    EXPECT_EQ(
        Run("GetPurchaseCoinBoosterBB", R"("valueA": "product", "boosterItemType": "POG_BOOSTER", "prevEarn": 70)",
            {"eventWheelMultiplierNumeratorList", "initGoods"}),
        "[100,100,300] 70");
    EXPECT_EQ(Run("GetPurchaseCoinWheelBB", R"("valueA": "product")"), "failed") << "it has no such item";
}

TEST_F(MetaTasksTest, AVipDealIsMultipliedByItsEventAndThenByItsWheel) {
    const auto describe = [&](int64_t coins, int64_t byEvent, int64_t byWheel) {
        // Removes the deal of the call before, whose item would otherwise stay in the list next to
        // the new one.
        BlackboardUtils::DestroyBlackboard(&board, "deal");
        Blackboard* const product = Child(Child(&board, "deal", {{"multiplierNumerator", byWheel}}), "product",
                                          {{"eventMultiplierNumerator", byEvent}});
        Append(product, "itemList", {{"itemType", ItemType::CREDIT}, {"baseCredit", coins}});
        return Run("GetVipDealProductInfoBB", R"("vipDealInfoBB": {"$": "deal"})",
                   {"totalCredit", "coinLevel", "isMaxBadge"});
    };
    // 1001 * 150 / 100 is 1501.5, cut to 1501, and that times 3 is 4503. A single cut at the end
    // would give 4504.
    EXPECT_EQ(describe(1001, 150, 300), "4503 0 false") << "cut after each step";
    EXPECT_EQ(describe(9'000'000, 100, 100), "9000000 0 false");
    EXPECT_EQ(describe(30'000'000, 100, 100), "30000000 1 false");
    // The wheel multiplies by ten: 3'000'001 becomes 30'000'010, which has level 2 and the badge,
    // where 30'000'000 has level 1 and none.
    EXPECT_EQ(describe(3'000'001, 100, 1000), "30000010 2 true");
}

TEST_F(MetaTasksTest, FriendsAreSortedAndTheirGiftsCounted) {
    Set("/values/misc/FRIEND_GIFT_SEND_INTERVAL_SEC", 60);
    // Three gifts of this size make 6'000'000'000, more than 32 bits can hold.
    Set("/values/misc/CREDIT_GIFT_AMOUNT", 2'000'000'000);
    Set("/onlineFriendUserIdList", List<std::string>{"b"});
    // Sent exactly 60 seconds ago, which is not yet long enough. The friend below, one millisecond
    // more, is the one who can be sent a gift.
    Append(&main, "friendList",
           {{"userId", "a"}, {"accepted", true}, {"lastSendGiftTimestamp", now - 60'000}, {"receivedGiftCount", 3}});
    Append(&main, "friendList", {{"userId", "b"}, {"accepted", true}, {"lastSendGiftTimestamp", now - 60'001}});
    // Not accepted yet, so this is the one request, and its gift is not counted among those
    // received.
    Append(&main, "friendList", {{"userId", "c"}, {"accepted", false}, {"receivedGiftCount", 1}});
    EXPECT_EQ(Run("SetFriendsBB", R"("saveAsOnlineFriends": {"$": "online"})",
                  {"receivedGiftCounts", "collectableCredits", "sendableGiftCounts", "requestedFriends"}),
              "1 6000000000 1 1");
    EXPECT_EQ(Show({"online/0/userId"}), "b");
}

TEST_F(MetaTasksTest, TheFeedIsSortedAndEmptied) {
    // The two kudos differ in kind and end up in different lists. The plain like goes to none of
    // the lists checked, yet it leaves the feed too.
    Append(&board, "feedEventList",
           {{"__event__", PollType::KUDO_RECEIVE}, {"kudoLikeType", KudoLikeType::FIRST_GLOBAL_CHAT}});
    Append(&board, "feedEventList", {{"__event__", PollType::KUDO_RECEIVE}, {"kudoLikeType", KudoLikeType::CLUB_DEAL}});
    Append(&board, "feedEventList", {{"__event__", PollType::LIKE}});
    Run("UpdateFeedCategory", "", {"feedEventList", "kudoJackpotLikeList", "kudoGiftLikeList", "maintenanceList"});
    for (const auto& [list, count] :
         {std::pair{"feedEventList", 0u}, {"kudoJackpotLikeList", 1}, {"kudoGiftLikeList", 1}, {"maintenanceList", 0}})
        EXPECT_EQ(Count(board, list), count) << list;
}

TEST_F(MetaTasksTest, PendingActionsAreTakenByType) {
    // The popup has index 0 and the links 1 and 2, so the first link is found at 1.
    for (const ActionType type : {ActionType::OPEN_POPUP, ActionType::OPEN_LINK, ActionType::OPEN_LINK})
        Child(Append(&main, "pendingAction"), "action", {{"type", type}});
    EXPECT_EQ(Run("GetPendingAction", R"("actionType": "OPEN_LINK")", {"currentPendingActionIndex"}), "1");
    // One past the last index: the task has to bear a position that does not exist.
    Run("RemovePendingAction", R"("removePendingActionIndex": 3)");
    // Removes both links in one run, which leaves the popup alone and the next search without a
    // match.
    Run("RemoveAllPendingAction", R"("removeActionType": "OPEN_LINK")");
    EXPECT_EQ(Count(main, "pendingAction"), 1u);
    EXPECT_EQ(Run("GetPendingAction", R"("actionType": "OPEN_LINK")"), "failed");
}

TEST_F(MetaTasksTest, EachUnlockedFeatureIsHandedOutOnce) {
    using enum LockedFeatureType;
    // At level 10 the challenge and the club have just opened, the tournament opened earlier at 4,
    // and early access is still a level away.
    Set("/values/featureUnlockLevel",
        Dictionary<int, int>{{int(CHALLENGE), 10}, {int(CLUB), 10}, {int(TOURNAMENT), 4}, {int(EARLY_ACCESS), 11}});
    Set("/userSyncInfo/level", 10);
    Run("UpdateShowFeatureUnlockedPopupState");
    std::string shown;
    // Ends only because each check uses up the feature it reports. The order is that of
    // featuresToCheck, so the club comes before the challenge.
    while (Check("CheckShowFeatureUnlockedPopupState", R"("featuresToCheck": ["CLUB", "TOURNAMENT", "CHALLENGE"])",
                 {"featureType"}))
        shown += Show({"featureType"}) + ' ';
    EXPECT_EQ(shown, "CLUB CHALLENGE ");

    // Levels 4 to 10 now count as new, and with them the tournament.
    Set("/levelBefore", 3);  // one spin has brought seven levels
    Run("UpdateShowFeatureUnlockedPopupState");
    Check("CheckShowFeatureUnlockedPopupState", R"("featuresToCheck": ["TOURNAMENT"])", {"featureType"});
    EXPECT_EQ(Show({"featureType"}), "TOURNAMENT");
}

TEST_F(MetaTasksTest, TheChallengeButtonShowsTheFirstThatIsOpen) {
    AddTexts({{"A_PER_B", "{0}/{1}"}});
    Set("/values/misc/CHALLENGE_MIN_COUNT", Dictionary<std::string, int>{{"DAILY", 3}, {"EXPERT", 5}, {"MASTER", 7}});
    const auto add = [&](ChallengeType type, int progress, int64_t start) {
        return Append(&main, "challengeInfoList",
                      {{"challengeType", type}, {"challengeProgress", progress}, {"startTimestamp", start}});
    };
    // Three of three are done, so the button passes this one over, but its reward of 500 coins
    // still makes up the badge.
    Append(add(ChallengeType::DAILY, 3, 0), "rewardList", {{"credit", int64_t{500}}});
    Blackboard* const expert = add(ChallengeType::EXPERT, 2, 0);
    // Starts in two days, so the expert challenge with 2 of 5 comes first.
    add(ChallengeType::MASTER, 0, now + 2 * 86'400'000);
    EXPECT_EQ(Run("IngameChallengeProgressBB", "", {"saveChallengeType", "saveProgressText", "saveBadgeCount"}),
              "EXPERT 2/5 1");
    EXPECT_EQ(Run("LobbyChallengeBB", "", {"saveBadgeCount", "saveRewardCoins"}), "1 500");
    // Now the button goes on to the master challenge. It shows 7/7 although its progress is 0, and
    // the expert challenge raises the badge to 2.
    expert->SetValue("done", true);
    EXPECT_EQ(Run("IngameChallengeProgressBB", "", {"saveChallengeType", "saveProgressText", "saveBadgeCount"}),
              "MASTER 7/7 2");
}

TEST_F(MetaTasksTest, AnEventWithoutAKindCarriesNoValue) {
    agent.Add(*Class::Find("WinEventDispatcher"));
    const auto waiting = Make<ConditionTask>("CheckWinEvent", R"("eventName": "TotalWin", "slotIndex": 2)", {});
    // The condition has to be listening before the event is sent.
    waiting->Enable(&holder, &board);
    std::optional<EventData> heard;
    MessageRouter::On(agent).Register("OnWinEvent", [&](const EventData& event) { heard = event; });
    // Sent without a slot, so the condition waiting for slot 2 does not take it.
    Run("SendWinEvent", R"("eventName": "TotalWin")");
    EXPECT_FALSE(waiting->Check(&holder, &board));
    Run("SendWinEvent", R"("eventName": "TotalWin", "slotIndex": 2, "sendGlobal": true)");
    EXPECT_TRUE(waiting->Check(&holder, &board));
    // The fields name no kind of value, so the event arrives with an empty one.
    EXPECT_TRUE(heard && heard->value.IsNone());
}

TEST_F(MetaTasksTest, TheNewsOfATournamentCanBeReadUntilTheNext) {
    agent.Add(*Class::Find("LongPollEventDispatcher"));
    // Held by Ref, which turns null once its blackboard has been destroyed, so the list shows
    // which news still exist.
    std::vector<Ref<Blackboard>> news;
    MessageRouter::On(agent).Register(
        "OnLongPollEvent", [&](const EventData& event) { news.push_back(event.value.To<Ref<Blackboard>>()); });
    Run("StartTournamentFeed");
    world.Frame(0.02);
    ASSERT_TRUE(news.size() == 1 && news[0]);
    // The second run destroys the news of the first before sending its own: the old entry is null,
    // the new one is not.
    RunAgain();
    world.Frame(0.02);
    EXPECT_TRUE(news.size() == 2 && !news[0] && news[1]);
}

TEST_F(MetaTasksTest, TheBalloonOfLuckyFiveOutlastsABetThatChangesNothing) {
    TestAssets assets;
    auto& graph =
        assets.Add<MotionGraph>("five", R"({"parameters": {"IsActive": false, "IsBetMore": false}, "states": {}})");
    // Every element gets a compositor and an animator with the same graph, whose two parameters
    // are the ones the task can set.
    const auto addElement = [&](SceneObject& parent, const char* name) -> SceneObject& {
        SceneObject& made = SceneObject::Create(name);
        made.SetParent(&parent, false);
        made.Add(*Class::Find("RedoDoror.ContextCompositor"));
        made.Add<Animator>([&](Animator& added) { added.graph = &graph; });
        return made;
    };
    agent.Add(*Class::Find("RedoDoror.ContextCompositor"));
    addElement(agent, "Lucky 5 Button");
    SceneObject& balloon = addElement(agent, "Lucky 5 Info Speech Balloon");
    // The balloon's text is animated separately, so it needs an element of its own below the
    // balloon.
    addElement(balloon, "Text");
    Child(&main, "metaGameEnterInfo", {{"eligibleMinBet", int64_t{100}}});

    EXPECT_EQ(Run("UpdateLuckyFiveBet"), "running");
    // Stopping the task and running it again with the same bet must not take the balloon away: the
    // runs that follow still wait for it.
    task->Stop();
    RunAgain();
    EXPECT_EQ(RunAgain(), "running");
    EXPECT_TRUE(balloon.Get<Animator>()->GetBool("IsActive"));
    // Once the waiting is over the balloon is switched off. Another run with the same bet then
    // ends at once instead of showing it again.
    EXPECT_EQ(Finish(), Status::Success);
    EXPECT_FALSE(balloon.Get<Animator>()->GetBool("IsActive"));
    EXPECT_EQ(RunAgain(), "");
}

TEST_F(MetaTasksTest, AMoveEndsAtItsTargetHoweverFast) {
    board.SetValue("from", Ref(&SceneObject::Create("From")));
    board.SetValue("to", Ref(&SceneObject::Create("To")));
    // The target is 5 units away, as 3, 4 and 5 make a right triangle.
    world.Find("To")->transform.position = {3, 4, 0};
    Run("MoveFromToTarget", R"("speedType": "Linear", "speed": 90, "offset": 0.01)", {"from", "to"});
    EXPECT_EQ(Finish(), Status::Success);
    // The last step lands on the target itself, neither past it through the speed nor short of it
    // by the offset.
    EXPECT_EQ(agent.WorldPosition(), Vector3(3, 4, 0));
}

}
