/*
 * Enters a machine and reads the notes, tags and icons that the bars around it show for a bet or a
 * feature. The tests amend the server's data before Start, as the client gets it from login and
 * entering on. They write further state to the main blackboard, then tap and compare texts. For
 * features without a prefab, OfferIcon registers a template whose holder makes an EarningIcon,
 * which reports to the bar as a real icon would.
 */
#include "app/objects/MetaObjectUtils.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/events/MessageDispatcher.h"
#include "graph/BlackboardHolder.h"
#include "state/ServerValues.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/LpBoost.h"
#include "state/metagames/MetaGameNames.h"
#include "tours/Tour.h"
#include "ui/context/ContextCompositor.h"
#include "views/metagames/MetaGameEventButtonController.h"
#include "wire/enums/Lounge.h"

namespace Korvane {

namespace {

// A feature's icon that shows what it was given last, and whether that flew in.
class EarningIcon : public MetaGameEventButtonController {
    OBJECT(EarningIcon)

    void UpdateMetaItemInfo() override {}

protected:
    void SetUp() override {
        MetaGameEventButtonController::SetUp();
        // Reports to the caller that EarningIconHolder has set, and hands over this object as the
        // button that was made.
        EventSender::SendCalleeCallback(GetCaller(), {"OnMakeEventButton", 0, Ref(sceneObject)});
    }
    void PlayMetaGameItemEarningEffect() override {
        ShowBadge(Read<int>("earningItemInfo/earnFinderFromSpin"));
        // There is no animation here, so the earning is finished at once and the bar can go on.
        FinishItemEarning();
    }
};
DESCRIBE(EarningIcon, MetaGameEventButtonController)

class EarningIconHolder : public View {
    OBJECT(EarningIconHolder)

    MetaGameType type = MetaGameType::NONE;

protected:
    void SetUp() override {
        SceneObject* const icon = MetaObjectUtils::MakePrefab("Meta Button", sceneObject);
        // Caller and name are set before the component is added, so that SetUp finds the one to
        // report to.
        MetaObjectUtils::SetCalleeCaller(*icon, sceneObject);
        Blackboard::Of(*icon)->SetValue("ignoreSpeechBalloon", true);
        // The name is the type as text, such as POKER_MASTERS, and the tests look for the icon by
        // it.
        icon->name = Value(type).Text();
        icon->Add<EarningIcon>();
    }
};
DESCRIBE(EarningIconHolder, View, FIELDS(type))

}

// What the bars show of features that the local server doesn't run: their state is set here.
class BarFeaturesTour : public Tour {
protected:
    static void Set(const char* path, const auto& value) { ::Test::SetState(*MainBlackboard::Get(), path, value); }
    static void OfferIcon(MetaGameType type) {
        SceneObject& store = SceneObject::Create("Templates");
        // The templates bear the same names as the icons made from them. Below an inactive parent
        // they aren't found by a search for an icon that should be absent.
        store.SetActive(false);
        SceneObject& holder = SceneObject::Create(Value(type).Text(), &store);
        holder.Add<BlackboardHolder>();
        holder.Add<ContextCompositor>();
        holder.Add<EarningIconHolder>().type = type;
        // Registered as if it had been loaded from the lobby's bundle, under the name by which the
        // bar asks for this feature's button.
        AssetBundleManager::SetLoadedAsset("lobby0", BlackboardQueryUtils::GetMetaGameInGameButtonName(type), holder);
    }
    void ExpectNote(std::string_view note, std::string_view text) {
        Run(0.4);
        EXPECT_EQ(Text(note), text);
        // A hidden note stays in the scene at scale 0, so its text alone doesn't prove that it can
        // be seen.
        EXPECT_GT(Find(note)->transform.scale.x, 0.9f) << note;
    }
};

TEST_F(BarFeaturesTour, TellsWhatABetEarns) {
    Amend("notes", R"({"answers": {"RoomEnterResponseV4": {"lpEligibleBet": 1000}}})");
    Start();
    Set("/clubId", int64_t{7});
    Set("/me/clubId", int64_t{7});
    Enter("golden");
    // The boost is in percent: 150 is shown as x1.5 further down. It lasts for an hour of the
    // tour's time.
    BlackboardQueryUtils::UpdateLPBoostState(150, BEGINNING + Local::HOUR);
    Run(7);
    Tap("Bet/Button Plus");
    Run(0.4);
    EXPECT_EQ(Find("League Note")->transform.scale.x, 0) << "nothing new";
    // Raising the bet above the limit changes nothing about league points, but these steps take it
    // below 1000, and the note has to tell so.
    for (int i = 0; i < 3; ++i) Tap("Bet/Button Minus");
    ExpectNote("League Note", "LEAGUE POINTS\nBet 1,000 or more to earn them.");
    Stop("league");
    Tap("Button Spin");
    Run(0.4);
    EXPECT_EQ(Find("League Note")->transform.scale.x, 0) << "over reels that spin";
    WaitForText("LEAGUE POINTS x1.5");
}

TEST_F(BarFeaturesTour, GivesAMemberOfTheLoungeHigherBets) {
    Amend("machines/golden", R"({"restrictions": [{"minBet": 4000, "minLevel": 25}]})");
    // Two limits are at work: league points from a bet of 1000, lounge points from 10,000.
    Amend("lounge", R"({"answers": {"RoomEnterResponseV4": {"lpEligibleBet": 1000,
        "metaEligibleBetThreshold": {"vipLounge": {"qualifiedBetAmount": 10000}}}}})");
    Start();
    for (const char* const path : {"/clubId", "/me/clubId"}) Set(path, int64_t{7});
    for (const char* const path : {"/vipLoungeInfo/active", "/vipLoungeInfo/activeForUser"}) Set(path, true);
    Set("/vipLoungeInfo/mode", ClientModels::VipLoungeMode::ACTIVE);
    Set("/vipLoungeInfo/extendedBetIndex", 2);
    Set("/vipLoungeInfo/benefitEndTimestamp", BEGINNING + Local::DAY);
    // The same kind of percentage as above, but told as a gain: 150 less 100 is +50%.
    Set("/vipLoungeInfo/benefitInfo/LP_BOOST", int64_t{150});
    Enter("golden");
    WaitForText("+50% LEAGUE POINTS");
    Stop("booster");
    Tap("Bet/Button Plus");
    Run(0.5);
    EXPECT_EQ(Text("Lounge Note/Item 02"), "LOUNGE POINTS\nBet 10,000");
    Stop("high roller");
    Tap("Bet High Roller/Button Plus");
    Run(0.5);
    // The bet is now exactly the 10,000 that are asked for, so the limit itself counts as reached.
    EXPECT_EQ(Text("Lounge Note/Item 02"), "LOUNGE POINTS\nON");
    EXPECT_EQ(Get("./totalBetCredit"), 10'000);
    WaitUntilGone("LP Booster");
}

TEST_F(BarFeaturesTour, ShowsTheGreatestBonusOnSale) {
    // A multiplier of 150 is shown as x1.5. The event lasts for one hour, which also brings up the
    // mark for its last hours.
    Amend(
        "offers",
        R"({"answers": {"LobbyResponseV8": {"inAppMessageList": [{"id": 9002, "type": "SUPER_BONUS_PURCHASE_POPUP", "data": {"gameId": 1}}]}},
                        "events": [{"hours": 1, "info": {"id": 905, "type": "BONUS_MULTIPLY", "constraints": {"gameId": 1, "multiplierNumerator": 150}}}]})");
    Start();
    Enter("golden");
    WaitUntil("its tag", [&] { return Text("Button Super Bonus/Multiply Tag").starts_with("x1.5"); });
    // The super bonus takes the place of the gem bonus; the bar doesn't show both.
    EXPECT_FALSE(Find("Button Gem Bonus"));
    EXPECT_TRUE(Find("Multiply Tag/Last Hours"));
    Stop("super bonus");
}

TEST_F(BarFeaturesTour, CountsTheHandsOfVideoPoker) {
    Amend("machines/golden", R"({"game": {"gameType": "VIDEO_POKER"}})");
    Start();
    Enter("golden");
    // The button goes round this list: the first tap leads from one hand to five, the second back
    // to one.
    BlackboardQueryUtils::StateValue<List<int>>{"./game/handList"}.Set({1, 5});
    Tap("Button Hands");
    Tap("Bet/Button Minus");
    EXPECT_EQ(Text("Bet/Text Total Bet"), "1,000 × 5");
    Stop("five hands");
    Tap("Button Hands");
    // Back at one hand, the total is the bet itself: 1000 × 1.
    EXPECT_EQ(Get("./totalBetCredit"), 1000);
}

TEST_F(BarFeaturesTour, TellsWhichJackpotABetOpens) {
    Amend("notes", R"({"answers": {"RoomEnterResponseV4": {"jackpotTypeList": ["MINI", "MINOR", "MAJOR"]}}})");
    Start();
    // The game's blackboard is there only once the game begins, so the limits are added on that
    // event. The delegate is kept in a variable because the same one is needed to unregister it.
    const MessageDispatcher::EventDelegate addJackpots = [](const EventData& event) {
        if (event.name != "BeginGame") return;
        BlackboardUtils::GetOrCreateBlackboard(BlackboardUtils::FindValue<Ref<Blackboard>>("./game"), "jackpotInfo")
            ->SetValue("eligibleMinBetPerJackpot", List<int64_t>{200, 1000, 5000});
    };
    MessageDispatcher::Register("OnContentEvent", addJackpots);
    Enter("golden");
    MessageDispatcher::UnRegister("OnContentEvent", addJackpots);
    // Bets of 200, 1000 and 5000 open the three jackpots in turn. The note names the lowest one
    // that is still closed, which is MAJOR for a bet from 1000 to 4999.
    ExpectNote("Jackpot Note", "RAISE YOUR BET TO UNLOCK\nMAJOR JACKPOT");
    Stop("jackpot");
    Tap("Bet/Button Minus");
    // A step down still leaves at least 1000, so the best jackpot within reach is MINOR.
    ExpectNote("Jackpot Note", "MINOR JACKPOT\nThis bet can win it!");
}

TEST_F(BarFeaturesTour, OrdersTheIconsAndHandsThemTheirEarnings) {
    Amend("icons",
          R"({"answers": {"LoginResponse": {"values": {"featureUnlockLevel": {"6": 1}}}, "RoomEnterResponseV4": {
        "metaEligibleBetThreshold": {"hiddenUniverseBetList": [4000, 10000, 20000], "vuzerOzuzeviBetAmount": 200},
        "vuzerOzuzeviTicketBundleInfoList": [{}]}}})");
    Start();
    Enter("golden");
    Tolerate("eventName");  // these icons have no feature behind them
    for (const auto type : {MetaGameType::POKER_MASTERS, MetaGameType::HIDDEN_OBJECTS}) OfferIcon(type);
    for (const char* const path : {"/hiddenUniverseInfo/active", "/hiddenUniverseInfo/activeForUser",
                                   "/vuzerOzuzeviInfo/isClubber", "/vuzerOzuzeviInfo/isClubQualified"})
        Set(path, true);
    // Makes the bar look for features again, now that their templates and states are set.
    EventSender::SendGlobalMetaEvent({"OnRefreshMetaGame", 0, 0});
    WaitFor("Event Button Area 1/POKER_MASTERS");
    // The first area has room for one icon; the other one appears in the second area after a tap
    // on Open Button.
    EXPECT_FALSE(Find("HIDDEN_OBJECTS"));
    Run(1);
    Tap("Open Button");
    WaitFor("Event Button Area 2/HIDDEN_OBJECTS");
    Stop("open");
    Tap("Bet/Button Plus");
    ExpectNote("Finder Note", "FINDERS\nThis bet earns the most!");
    // Changing the bet has folded the second area again.
    EXPECT_FALSE(Find("HIDDEN_OBJECTS"));

    // Earning alone moves nothing. The end of a turn is what makes the bar look for earnings and
    // lend the first place to the icon that has some.
    BlackboardQueryUtils::UpdateHiddenUniverseFinder(3, BEGINNING);
    EventSender::SendGlobalMetaEvent({"OnEndTurnMeta"});
    WaitUntil("its turn in the first place",
              [&] { return Text("Event Button Area 1/HIDDEN_OBJECTS/Badge Area") == "3"; });
    Run(10);
    EXPECT_FALSE(Find("POKER_MASTERS")) << "it stays while turns go on earning";
    // A turn that has earned nothing more gives the place back to the icon that had it.
    EventSender::SendGlobalMetaEvent({"OnEndTurnMeta"});
    WaitFor("Event Button Area 1/POKER_MASTERS");
    EXPECT_FALSE(Find("HIDDEN_OBJECTS"));
    // The three finders have been handed over, so they can't be shown a second time.
    EXPECT_EQ(HiddenObjects::Utils::GetEarnedCount(), 0);
}

}
