/*
 * Checks the state that lobby side games keep on a shared blackboard: which event counts as
 * running, what the last spin earned, and what lounges, decks, deals and building scenes hold. A
 * test first lays down server values or starts events, then passes wire messages or partial
 * blackboards to the update functions, and reads the outcome through getters, raised events or
 * blackboard paths. Steps inside a test depend on each other, because later expectations rest on
 * what earlier updates stored. Several updates also carry a moment, and season and card updates
 * that come at or before the last moment taken are refused.
 */
#include <gtest/gtest.h>

#include "copiers/ClientAPI2Blackboard.h"
#include "core/HeardEvents.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "events/EventBehaviour.h"
#include "spare/state/HiddenObjectsMessages.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/ServerValues.h"
#include "state/TimedEvents.h"
#include "state/metagames/Competitions.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/DreamBuildingScene.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/LuckyFive.h"
#include "state/metagames/LuckySpin.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameNames.h"
#include "state/metagames/MissionDeal.h"
#include "state/metagames/VipLounge.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Season.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

struct MetaGamesTest : testing::Test, Test::ServerValues, Test::TimedEvents {
    // A template, so that whatever payload the update's info can hold may be passed. Nothing here
    // checks that type and info belong together; the caller has to pair them, as with SEASON_PASS
    // and SeasonPassPointUpdateInfo.
    template <class Info>
    static Nested<MetaGameInfoV1> MakeUpdate(EventInfoType type, Info info) {
        MetaGameInfoV1 update;
        update.type = type;
        // info is this function's own copy, so moving from it leaves the caller's object whole.
        // That lets a test change its points and send the same object again.
        update.info = std::move(info);
        return update;
    }

    ::Test::HeardEvents told{"OnMetaUIEvent"};
};

}

// A collecting game has no fixed counterpart: its number comes from the running event's
// collectingGameId, so 12 in the constraints becomes MetaGameType 12, and 12 leads back to
// COLLECTING_GAME. That is why the event must be started before the conversions are checked.
TEST_F(MetaGamesTest, EachIsAnEvent) {
    EventDataCollectingGame constraints;
    constraints.collectingGameId = 12;
    EXPECT_FALSE(IsCommonMetaGame(EventInfoType::COLLECTING_GAME)) << "none is on";
    StartEvent(EventInfoType::COLLECTING_GAME, 0, constraints);
    EXPECT_EQ(EventInfoTypeToMetaGameType(EventInfoType::COLLECTING_GAME), static_cast<MetaGameType>(12));
    EXPECT_EQ(MetaGameTypeToEventInfoType(static_cast<MetaGameType>(12)), EventInfoType::COLLECTING_GAME);
    EXPECT_EQ(MetaGameTypeToEventInfoType(MetaGameType::MERGE_CARD), EventInfoType::UNKNOWN);
    // The first row holds only because its event was started above; the same question was answered
    // with false before. CLUB_ARENA and MISSION_DEAL_GAME are common although this test starts no
    // event for them.
    const std::pair<EventInfoType, bool> cases[] = {
        {EventInfoType::COLLECTING_GAME, true},   {EventInfoType::CLUB_ARENA, true},
        {EventInfoType::MISSION_DEAL_GAME, true}, {EventInfoType::POKER_MASTERS, false},
        {EventInfoType::SEASON_PASS_V2, false},   {EventInfoType::EXP_MULTIPLY, false}};
    for (const auto& [type, isCommon] : cases) EXPECT_EQ(IsCommonMetaGame(type), isCommon) << static_cast<int>(type);
    EXPECT_FALSE(IsCommonMetaGame(MetaGameType::INGAME_MISSION_DEAL_GAME));
}

TEST_F(MetaGamesTest, RequestsTellOfTheCommonOne) {
    SceneObject::Create("Strings").Add<StringTable>(
        [](StringTable& table) { table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>(); });
    // The keys carry the numbers that the lookups add: themeId 3 leads to the name ending in _3,
    // and collecting game 12 to the one ending in _12. The contents text gets the theme appended,
    // so raid becomes raid3, while the shared text raids is used as it is.
    StringTableUtils::UpdateString(StringTableType::Global, {{"LOBBY_EVENT_NAME_BOSS_RAIDERS_3", "Raid"},
                                                             {"BOSS_RAIDERS_ASSET_CONTENTS", "raid"},
                                                             {"BOSS_RAIDERS_ASSET_CONTENTS_SHARED", "raids"},
                                                             {"DOROD_OVUZUZ_META_NAME", "Dream"},
                                                             {"LOBBY_EVENT_NAME_COLLECTABLE_12", "Cards"}});
    EventDataDidaRuvevoz raid;
    raid.themeId = 3;
    StartEvent(EventInfoType::BOSS_RAIDERS, 0, raid);
    // The call does more than answer: it also writes the chosen event's id to /metaGameEventID,
    // which is checked below. The name comes back in capitals, Raid as RAID, whereas
    // GetMetaGameEventName keeps the case of the text.
    const auto event = GetMetaGamePassiveEvent(true, true, false);
    EXPECT_EQ(event.eventName, "RAID");
    EXPECT_EQ(event.iconAssetName, "In Game Button Scene");
    // An ASSERT, since the next lines index into the list and would read past its end if it were
    // shorter.
    ASSERT_EQ(event.bundles.size(), 2u);
    EXPECT_EQ(event.bundles[0], "raid3");
    EXPECT_EQ(event.bundles[1], "raids");
    EXPECT_EQ(Get<int>("/metaGameEventID"), event.eventId);

    // Started second and still chosen, so the order of starting doesn't decide which of two
    // running events is told.
    StartEvent(EventInfoType::LUCKY_FIVE, 0);
    EXPECT_EQ(GetMetaGamePassiveEvent(true, true, false).bundleName, "mglucky5contents0") << "it comes first";
    // The lock outweighs both running events. The answer has id 0, and the id stored by the
    // previous call is overwritten with 0 rather than left stale.
    Set("/lockedFeatureList", List<LockedFeatureType>{LockedFeatureType::META_GAME});
    EXPECT_EQ(GetMetaGamePassiveEvent(true, true, false).eventId, 0);
    EXPECT_EQ(Get<int>("/metaGameEventID"), 0);

    EXPECT_EQ(GetMetaBundleName(MetaGameType::BUILD_DREAM_SEASON, true, 2), "mgdorodovuzuzcontents2");
    EXPECT_EQ(GetMetaGameEventName(MetaGameType::BUILD_DREAM_SEASON), "Dream");
    EXPECT_EQ(GetMetaGameEventName(EventInfoType::COLLECTING_GAME, 12), "Cards") << "though it isn't on";
    // Checked before the MERGE_CARD call on purpose: it proves that none of the lookups so far
    // logged the message, so the one found afterwards comes from MERGE_CARD.
    EXPECT_FALSE(log.Has("The type is undefined."));
    EXPECT_EQ(GetMetaBundleName(MetaGameType::MERGE_CARD, true), "");
    EXPECT_TRUE(log.Has("GetMetaBundleName with MERGE_CARD failed. The type is undefined."));
}

// The moment is compared across games, not for each one alone. After 10 is taken, a second 10 is
// refused, and so is a 9 for LUCKY_FIVE, and a refused update leaves the stored season values
// untouched.
TEST_F(MetaGamesTest, SpinsEarnForTheOneThatIsOn) {
    SeasonPassPointUpdateInfo points;
    points.requiredPoint = 60;
    points.requiredPointMax = 100;
    points.unclaimedRewardCount = 3;
    EXPECT_TRUE(UpdateMetaGameInfo(MakeUpdate(EventInfoType::SEASON_PASS, points), 10));
    EXPECT_FALSE(UpdateMetaGameInfo(MakeUpdate(EventInfoType::SEASON_PASS, points), 10));
    EXPECT_FALSE(UpdateMetaGameInfo(MakeUpdate(EventInfoType::LUCKY_FIVE, LuckyFiveWinInfo()), 9));
    EXPECT_EQ(Get<int>("/metaGameEnterInfo/unclaimedRewardCount"), 3) << "what comes late takes nothing away";

    // A count of -1 means that the message doesn't know it, so the stored 3 stays. The required
    // points fall from 60 to 50, and this counts as 1 earned item, not as 10.
    points.requiredPoint = 50;
    points.unclaimedRewardCount = -1;
    EXPECT_TRUE(UpdateMetaGameInfo(MakeUpdate(EventInfoType::SEASON_PASS, points), 11));
    EXPECT_EQ(Get<int>("/metaGameEnterInfo/unclaimedRewardCount"), 3);
    EXPECT_EQ(GetEarnMetaGameItemCount(MetaGameType::SEASON_PASS), 1) << "the points have moved";
    ClearEarningMetaGameItem(MetaGameType::SEASON_PASS);
    EXPECT_EQ(Get<int64_t>("/metaGameEnterInfo/earnPoint"), 0);

    // Empties what was heard so far, so that the next check sees the events of the end of the turn
    // alone.
    told.Take();
    // Taking an update for another game replaces the whole entry: the season's requiredPoint is
    // gone afterwards, and its earned count reads 0 although nobody cleared it.
    UpdateMetaGameInfoEndTurn(MakeUpdate(EventInfoType::LUCKY_FIVE, LuckyFiveWinInfo()), 12);
    EXPECT_EQ(told.Take(), "OnEndTurnMeta;");
    EXPECT_FALSE(BlackboardUtils::FindVariable<int64_t>("/metaGameEnterInfo/requiredPoint"));
    EXPECT_TRUE(CheckEarnMetaGameItem(MetaGameType::LUCKY_FIVE));
    EXPECT_EQ(GetEarnMetaGameItemCount(MetaGameType::SEASON_PASS), 0);
    Blackboard* const button = BlackboardUtils::CreateBlackboard("Button");
    // Has to run before the clearing. The button gets its own isCardEarned, which stays true after
    // the shared state is reset.
    CopyEarningMetaGameItem(MetaGameType::LUCKY_FIVE, button);
    ClearEarningMetaGameItem(MetaGameType::LUCKY_FIVE);
    EXPECT_TRUE(button->GetValue<bool>("isCardEarned"));
    EXPECT_FALSE(CheckEarnMetaGameItem(MetaGameType::LUCKY_FIVE));
}

// Two numbers are kept for each kind: a running total and what the latest spin brought. Clearing
// the earnings resets the second and leaves the total, so the sniper count is still 4 at the end.
TEST_F(MetaGamesTest, HiddenObjectsAndDepotsAreCountedBySpin) {
    HiddenUniverseBooster booster;
    booster.sniper = 2;
    // The finder and booster updates of one spin share its moment, and both still count. Over
    // moments 20 and 21 the finders add up to 3 + 3 = 6 and the snipers to 2 + 2 = 4.
    for (const int64_t time : {20, 21}) {
        UpdateHiddenUniverseFinder(3, time);
        UpdateHiddenUniverseBooster(booster, time);
    }
    EXPECT_EQ(HiddenObjects::Utils::FinderCount(), 6);
    EXPECT_EQ(HiddenObjects::Utils::SniperCount(), 4);
    // The 5 is 3 finders and 2 snipers from the spin at 21 alone; both spins together would give
    // 10.
    EXPECT_EQ(GetEarnMetaGameItemCount(MetaGameType::HIDDEN_OBJECTS), 5);
    ClearEarningMetaGameItem(MetaGameType::HIDDEN_OBJECTS);
    EXPECT_FALSE(CheckEarnMetaGameItem(MetaGameType::HIDDEN_OBJECTS));
    EXPECT_EQ(HiddenObjects::Utils::SniperCount(), 4);
    EXPECT_EQ(OtherGamesLastServerTimestamp(), 21);

    BuildDreamInfo dream;
    // Depots arrive as totals, and what was earned is the difference from the total before: 0 to 7
    // gives 7, 7 to 9 gives 2, 9 again gives 0, and a fall to 8 gives -1, which doesn't count as
    // earned. The first pair is spelled out because it gives the braced ones their type.
    for (const auto& [depots, earned] : {std::pair(7, 7), {9, 2}, {9, 0}, {8, -1}}) {
        dream.totalDepotCount = depots;
        UpdateDorodOvuzuzTotalDepotCount(dream, 30);
        EXPECT_EQ(DorodOvuzuz::Utils::EarnedDepotCount(), earned);
        EXPECT_EQ(CheckEarnMetaGameItem(MetaGameType::VIP_LOUNGE), earned > 0);
    }
}

TEST_F(MetaGamesTest, TheSceneOfDreamBuildingIsKeptUpToDate) {
    std::string heard;
    auto& listener = SceneObject::Create("Listener").Add<EventBehaviour>();
    listener.InitHandleEventType();
    listener.Register(ANY_EVENT_NAME, [&](const EventData& event) { heard += event.name + ";"; });
    // Hands over what was heard and empties it in one step, so each check covers just the events
    // since the one before. A check left out would spill its events into the next.
    const auto take = [&] { return std::exchange(heard, ""); };
    // One reward feeds several updates, each picking its own fields: depotType EPIC with
    // totalCount 3 ends up as epic = 3 in the depot, while buildingIndex and level serve the
    // building.
    Blackboard* const reward = BlackboardUtils::CreateBlackboard("Reward");
    reward->SetValue("depotType", DepotType::EPIC);
    reward->SetValue("totalCount", 3);
    reward->SetValue("buildingIndex", 5);
    reward->SetValue("level", 2);
    UpdateWildPuzzleCount(reward);
    UpdateRivodRanking({}, true);
    EXPECT_EQ(take(), "") << "the scene isn't open";

    // Until this object stands under the canvas with a blackboard of its own, the updates raise
    // nothing. From here on the same calls reach it and are heard.
    SceneObject& area = SceneObject::Create("Area", &SceneObject::Create("Main Canvas"));
    SceneObject& object = SceneObject::Create("Dorod Ovuzuz", &area);
    Blackboard& scene = object.Add<BlackboardHolder>().GetBlackboard();
    Blackboard* const depot = BlackboardUtils::GetOrCreateBlackboard(&scene, "depot");
    UpdateDepotCount(reward);
    UpdateWildPuzzleCount(reward);
    EXPECT_EQ(depot->GetValue<int>("epic"), 3);
    EXPECT_EQ(take(), "OnUpdateDepot;OnUpdateWildPuzzleCount;");

    // The reward speaks of building 5, and the scene's constants don't name that index yet, so it
    // is passed over. Once RIVOD_BUILDING_INDEX is 5, the same call stores the level and raises
    // its event.
    UpdateRivodBuilding(reward);
    EXPECT_EQ(take(), "") << "it is another building";
    ::Test::SetState(scene, "/buildDreamConstants/RIVOD_BUILDING_INDEX", 5);
    UpdateRivodBuilding(reward);
    EXPECT_EQ(ReadValue<int>(&scene, "rivodBuilding/level"), 2);
    RivodRankPercentile rank;
    rank.rank = 4;
    UpdateRivodRanking(rank, false);
    EXPECT_EQ(take(), "OnUpdateRivodBuilding;") << "the rank is known";
    ::Test::SetState(scene, "/newRivodRankPercentile/rank", 4);
    // Sent twice and heard once: repeating the same rank raises no second event.
    UpdateRivodRanking(rank, false);
    UpdateRivodRanking(rank, false);
    EXPECT_EQ(take(), "OnUpdateRivodRanking;");
}

TEST_F(MetaGamesTest, DreamsLastUntilTheirSeasonEnds) {
    BuildDreamInfo dream;
    // The benefits ended just before now and the season's end lies exactly as far ahead as the
    // offset, 10. With these values the event isn't active until the lounge's own mode is ACTIVE,
    // and inGracePeriod alone doesn't make the grace period valid.
    dream.vipLoungeBenefitEndTimestamp = now - 1;
    dream.seasonEndTimestamp = now + 10;
    dream.endTimestampOffset = 10;
    dream.inGracePeriod = true;
    UpdateDorodOvuzuzInfo(dream, true);
    EXPECT_EQ(told.Take(), "OnUpdateDorodOvuzuzInfo;");
    EXPECT_FALSE(IsDorodOvuzuzEventActive());
    EXPECT_FALSE(IsDorodOvuzuzValidGracePeriod());
    Set("/vipLoungeInfo/mode", VipLoungeMode::ACTIVE);
    EXPECT_TRUE(IsDorodOvuzuzEventActive());

    // A blackboard update touches just the fields it holds. Moving the benefits' end to now + 1
    // makes the grace period valid, which works only because the earlier inGracePeriod survived.
    Blackboard* const update = BlackboardUtils::CreateBlackboard("Update");
    update->SetValue("vipLoungeBenefitEndTimestamp", now + 1);
    UpdateDorodOvuzuzInfo(update, false);
    EXPECT_TRUE(IsDorodOvuzuzValidGracePeriod()) << "what it doesn't tell stays";
}

TEST_F(MetaGamesTest, ALeaderboardComesBackFromItsBlackboard) {
    HiddenUniverseRank rank;
    rank.rank = 3;
    rank.userId = "u3";
    // Two to the 40th is 1,099,511,627,776, too large for 32 bits, so a narrowing step on the way
    // there or back would show. The 1 must be an int64_t before the shift, as shifting a 32-bit
    // int that far is undefined.
    rank.score = int64_t{1} << 40;
    HiddenUniverseLeaderboard board;
    board.nowMyRank = rank;
    board.shownRankList.push_back(rank);
    Blackboard* const bb = BlackboardUtils::CreateBlackboard("Board");
    ClientAPI2Blackboard::Serialize(bb, board);
    const auto read = DeserializeHiddenUniverseLeaderboard(bb);
    // A rank that was never set must come back empty, not as a rank full of defaults.
    EXPECT_FALSE(read->prevMyRank);
    EXPECT_EQ(read->nowMyRank->userId, "u3");
    ASSERT_EQ(read->shownRankList.size(), 1u);
    EXPECT_EQ(read->shownRankList[0].score, rank.score);
}

TEST_F(MetaGamesTest, CardsOfLuckyFiveAreDealtFromTheRight) {
    EXPECT_FALSE(LuckyFiveReadyDeck());
    EXPECT_EQ(GetLuckyFiveRule(), LuckyFiveRule::HIGH_CARD);
    // Short hands are filled with -1 from the left, so two cards land in the last two of five
    // places. Before a list is set there is no deck at all, and the rule falls back to HIGH_CARD.
    Set("/metaGameEnterInfo/cardList", List<int>{7, 12});
    EXPECT_EQ(*GetLuckyFiveDeck(), (std::vector{-1, -1, -1, 7, 12}));
    Set("/metaGameEnterInfo/cardList", List<int>{1, 2, 3, 4, 5});
    Set("/metaGameEnterInfo/rule", LuckyFiveRule::UNKNOWN);
    EXPECT_FALSE(ExistLuckyFiveRule());
    Set("/metaGameEnterInfo/rule", LuckyFiveRule::ONE_PAIR);
    EXPECT_TRUE(ExistLuckyFiveRule());

    Set("/gameSpinReel/betScaleReel", List<int>{1, 2});
    // Built twice to show that a second build over an existing tree still gives the right strips.
    // The path counts from 0, so it reads the third reel sequence of the second set.
    CreateLuckySpinReelStripsBB();
    CreateLuckySpinReelStripsBB();
    EXPECT_EQ(*Get<List<int>>("./game/reelSetList/1/reelSequenceList/2/value"), (std::vector{1, 2}));
}

TEST_F(MetaGamesTest, TheLoungeOpensByItsFlagOrItsEvent) {
    const int64_t hour = 3'600'000;
    VipLoungeInfo lounge;
    lounge.active = lounge.activeForUser = true;
    lounge.badgeCount = 1;
    lounge.mode = VipLoungeMode::ACTIVE;
    UpdateVIPLoungeInfo(lounge, 1);
    EXPECT_TRUE(IsVipLoungeEnabled());
    // Asking with true uses the badge up: the first call reports it, the second finds nothing new.
    EXPECT_TRUE(IsVipLoungeBadgeEarned(true));
    EXPECT_FALSE(IsVipLoungeBadgeEarned(true));

    // In PASSIVE mode the lounge follows its event. That event ends in half an hour while the
    // offset is a whole one, so the event check already says no, yet the lounge itself is still
    // active. The user's side lasts longer, until the benefits end in two hours.
    lounge.mode = VipLoungeMode::PASSIVE;
    lounge.endTimestampOffset = hour;
    lounge.benefitEndTimestamp = now + 2 * hour;
    UpdateVIPLoungeInfo(lounge, 2);
    EXPECT_FALSE(IsVipLoungeActive()) << "without an event";
    StartEvent(EventInfoType::VIP_LOUNGE, now + hour / 2);
    EXPECT_TRUE(IsVipLoungeActive());
    EXPECT_FALSE(IsVIPLoungeEventActive());
    EXPECT_TRUE(IsVipLoungeUserActive()) << "the benefits last longer";

    Blackboard* const update = BlackboardUtils::CreateBlackboard("Update");
    update->SetValue("badgeCount", 2);
    UpdateVIPLoungeInfo(update, 3);
    EXPECT_EQ(VipLounge::Utils::BadgeCount(), 2);
    EXPECT_EQ(VipLounge::Utils::Mode(), VipLoungeMode::PASSIVE) << "what it doesn't tell stays";
}

TEST_F(MetaGamesTest, BoostersOfExperienceAddUp) {
    Set("/values/level/MAX_LEVEL", 10);
    Set("/values/level/EXP_PER_CREDIT", 1);
    Set("/values/level/EXP_PER_SPIN", List<int64_t>{0, 0});
    Set("/values/level/MAX_EXP_CAP", List<int64_t>{0, 100000});
    Set("/me/level", 1);
    // The need of 100,000 lies far above the 500 gained here, so no level is reached and the count
    // isn't reset midway.
    Set("/me/requiredExp", int64_t{100000});
    Set("/me/requiredExpMax", int64_t{100000});
    Set("/values/misc/VIP_LOUNGE_MISC/VIP_LOUNGE_EXP_BOOST_MULTIPLIER_NUMERATOR", int64_t{150});
    Set("/vipLoungeInfo/activeForUser", true);
    Set("/vipLoungeInfo/active", true);
    Set("/vipLoungeInfo/badgeCount", 1);
    Set("/vipLoungeInfo/mode", VipLoungeMode::ACTIVE);
    LevelUpDashInfoOnSpin dash;
    dash.anyPurchaseBoosterPersonal = LevelUpDashAnyPurchaseBoosterPersonal();
    dash.anyPurchaseBoosterPersonal->expMultiplyNumerator = 300;
    dash.anyPurchaseBoosterPersonal->endTimestamp = now + 1;
    LevelUpDash::Utils::UpdateLevelUpDashInfo(dash);
    // Boosts add their extra parts instead of multiplying. The lounge's 150 brings 50 and the
    // dash's 300 brings 200 on top of 100, which makes 350; multiplied they would give 450.
    AddExp(100);
    EXPECT_EQ(GetCurrentExp(), 350);
    // A booster is over at its endTimestamp itself, not one moment later. Only the lounge's boost
    // is left, so 100 becomes 150 and the sum 500.
    clock.Set(now + 1);
    AddExp(100);
    EXPECT_EQ(GetCurrentExp(), 500);
}

TEST_F(MetaGamesTest, AMissionDealKeepsWhatItsPopupDoesNotChange) {
    MissionDealMission mission;
    mission.progress = 1;
    // One empty reward is enough to show whether the list survives the update from the popup.
    mission.rewardList.push_back({});
    MissionDealChallenge challenge;
    challenge.challengeType = MissionDealChallengeType::GAME;
    challenge.productId = 9;
    challenge.missionList.push_back(mission);
    BlackboardUtils::SetOrCreateList(
        &main, "missionDealChallengeList", List<MissionDealChallenge>{challenge},
        [](Blackboard& bb, const auto& each) { ClientAPI2Blackboard::Serialize(&bb, each); });
    // The stored challenge alone doesn't make a deal active; its event has to be running as well.
    EXPECT_FALSE(IsMissionDealActive(MissionDealChallengeType::GAME));
    StartEvent(EventInfoType::MISSION_DEAL_GAME, 0);
    EXPECT_TRUE(IsMissionDealActive(MissionDealChallengeType::GAME));

    Blackboard* const stored = GetMissionDealChallenge(MissionDealChallengeType::GAME);
    Blackboard* const copy = BlackboardUtils::CreateBlackboard("Popup");
    BlackboardUtils::CopyBlackboard(stored, copy);
    BlackboardUtils::FindVariable<int64_t>(copy, "missionList/0/progress").Set(5);
    // Progress made in the popup's copy is carried back to the stored challenge, while the reward
    // list and the product id there stay as they were.
    UpdateMissionDealData(copy, stored);
    EXPECT_EQ(BlackboardUtils::FindValue<int64_t>(stored, "missionList/0/progress"), 5);
    EXPECT_EQ(BlackboardUtils::FindValue<BlackboardList>(stored, "missionList/0/rewardList").size(), 1u);
    EXPECT_EQ(stored->GetValue<int>("productId"), 9);

    struct Exchange {
        int64_t required;
        bool isLimited;
    };
    const auto setExchanges = [&](const List<Exchange>& exchanges) {
        BlackboardUtils::SetOrCreateList(BlackboardUtils::GetOrCreateBlackboard(&main, "seasonSymbolPersonal"),
                                         "exchangeList", exchanges, [](Blackboard& bb, const Exchange& exchange) {
                                             bb.SetValue("requiredSymbol", exchange.required);
                                             bb.SetValue("isLimited", exchange.isLimited);
                                             // Each exchange has been made 2 of 2 times, so one
                                             // with isLimited is used up, while the others may go
                                             // on.
                                             bb.SetValue("exchangeCount", int64_t{2});
                                             bb.SetValue("exchangeLimit", int64_t{2});
                                         });
        return Get<BlackboardList>("/seasonSymbolPersonal/exchangeList");
    };
    // With 10 symbols given to the update, neither exchange at 10 brings a badge any more: 19
    // gives none. The unlimited one at 20 is the next to be reached.
    UpdateMissionDealSeasonBadge(setExchanges({{10, false}, {10, true}, {20, false}}), 10);
    EXPECT_FALSE(GetRewardForcedBadgeState(19));
    EXPECT_TRUE(GetRewardForcedBadgeState(20));
}

TEST_F(MetaGamesTest, FeaturesUnlockAndScreensAreRemembered) {
    using enum LockedFeatureType;
    Set("/lockedFeatureList", List<LockedFeatureType>{CLUB, CHALLENGE, CLUB});
    // Each call takes away one entry per feature named. CLUB stands in the list twice and needs
    // two calls, while TOURNAMENT isn't in it and is passed over.
    UpdateUnlockFeature({CLUB, TOURNAMENT});
    EXPECT_TRUE(IsLockedFeature(CLUB)) << "one entry at a time";
    UpdateUnlockFeature({CLUB});
    EXPECT_FALSE(IsLockedFeature(CLUB));
    EXPECT_TRUE(IsLockedFeature(CHALLENGE));

    SetMetaGameSceneState(SceneState::EVENT_META_GAME);
    // Setting the same scene again must not push it into the previous one, or LOGIN would be lost
    // as the way back.
    SetMetaGameSceneState(SceneState::EVENT_META_GAME);
    EXPECT_EQ(CurrentSceneState(), SceneState::EVENT_META_GAME);
    EXPECT_EQ(PrevSceneState(), SceneState::LOGIN);
    AddUsingMetaBundles({"lobby0", "slotthumb1", "lobby0"});
    EXPECT_EQ(GetUsingMetaBundles().size(), 2u);
    EXPECT_EQ(GetOrientation(), Orientation::LANDSCAPE);
}

TEST_F(MetaGamesTest, RevengeIsForOneAttackOnly) {
    StartEvent(EventInfoType::CLUB_ARENA);
    UpdateMetaGameEnterInfo(MetaGameEnterInfo{.type = EventInfoType::CLUB_ARENA, .info = ClubArenaEnterInfo()});
    ClubArenaEnterResponse arena{.myState = ClubArenaPersonal()};
    // All attacks come from the same user, so takenTime is what tells them apart. Revenge on 2
    // removes that entry and leaves 3 and 1 in their order.
    for (const int64_t moment : {3, 2, 1}) arena.revengeList.push_back({.userId = "ada", .takenTime = moment});
    ClubArenaUtils::Enter(arena);
    ClubArenaUtils::TakeRevenge({}, 2);
    std::vector<int64_t> left;
    for (Blackboard* const each : ReadValue<BlackboardList>(ClubArenaUtils::ClubArenaInfo(), "revengeList"))
        left.push_back(ReadValue<int64_t>(each, "takenTime"));
    EXPECT_EQ(left, (std::vector<int64_t>{3, 1}));
}
