/*
 * Checks what a player has after rewards are applied, and what the inbox holds before they are
 * collected. A test builds a reward message, turns it into a blackboard as if it had come from the
 * server, passes it to ApplyRewardResult and reads coins, tier, spins, packs or events back
 * through queries. Some rewards take effect from the result itself, others from the promise sent
 * along with it. The clock stands still, so times can be compared exactly.
 */
#include "state/rewards/Rewards.h"

#include <gtest/gtest.h>

#include "copiers/ClientAPI2Blackboard.h"
#include "core/HeardEvents.h"
#include "engine/files/Preferences.h"
#include "state/PlayerRecord.h"
#include "state/ServerValues.h"
#include "state/TimedEvents.h"
#include "state/games/FreeSpins.h"
#include "state/inbox/Inbox.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/LpBoost.h"
#include "state/metagames/MergeCards.h"
#include "wire/enums/Play.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Season.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

// Bases are constructed in the order written. TimedEvents creates a scene object at once, so it
// has to come after ServerValues.
struct RewardsTest : testing::Test, Test::ServerValues, Test::TimedEvents {
    RewardsTest() {
        // Preferences outlive a single test, so whatever an earlier one stored is cleared first.
        Preferences::Current().Clear();
        Set("/me/tier", 1);
        Set("/me/level", 1);
        Set("/me/credit", int64_t{0});
        Set("/values/tier/TIER_MULTIPLIER_NUMERATOR_TABLE", List<int64_t>{100, 150});
    }

    template <class Message>
    static Blackboard* ToBlackboard(const Message& message) {
        Blackboard* const bb = BlackboardUtils::CreateBlackboard("Message");
        ClientAPI2Blackboard::Serialize(bb, message);
        return bb;
    }
    // The promise: what a reward was announced to be. Give attaches it to a result as rewardInfo.
    template <class Info>
    static RewardInfo Promise(RewardType type, const Info& value) {
        RewardInfo info;
        info.type = type;
        info.value = value;
        return info;
    }
    // The result: what the reward brought. Without a promise its rewardInfo stays empty.
    template <class Result>
    static RewardResult Give(RewardType type, const Result& value, const Nested<RewardInfo>& info = {}) {
        RewardResult result;
        result.rewardType = type;
        result.rewardResult = value;
        result.rewardInfo = info;
        return result;
    }
    template <class Result>
    void Apply(RewardType type, const Result& value, const Nested<RewardInfo>& info = {}) {
        ApplyRewardResult(ToBlackboard(Give(type, value, info)));
    }
    static RewardInfoValueCredit MakeCredit(int64_t credit, bool viewAd = false, bool grows = false) {
        RewardInfoValueCredit value;
        value.credit = credit;
        value.viewAd = viewAd;
        value.applyTierMultiplier = grows;
        return value;
    }
};

}

TEST_F(RewardsTest, CoinsAreGivenUnlessTheyWaitInTheInbox) {
    RewardResultCredit credit;
    credit.credit = 30;
    RewardResult sent = Give(RewardType::CREDIT, credit);
    // Marks the same 30 coins as waiting in the inbox, so they count as a reward but are not paid
    // out yet.
    sent.isSentToInbox = true;
    RewardResultDailyBoost boost;
    boost.earnCredit = 5;
    // An empty boost in the result marks the player's daily boost as terminated.
    boost.dailyBoost = DailyBoost();
    const BlackboardList results{ToBlackboard(Give(RewardType::CREDIT, credit)), ToBlackboard(sent),
                                 ToBlackboard(Give(RewardType::DAILY_BOOST, boost))};
    ApplyRewardResult(results);
    // Paid out are 30 + 5. The sum of the rewards also counts the 30 in the inbox: 30 + 30 + 5 =
    // 65.
    EXPECT_EQ(GetMyCoin(), 35);
    EXPECT_EQ(GetRewardCoin(results), 65);
    EXPECT_TRUE(Get<bool>("/dailyBoost/isTerminated"));
}

TEST_F(RewardsTest, ATierNeverFalls) {
    RewardInfoValueTierUpgrade upgrade;
    // The player starts in tier 1 and keeps his tier from row to row: target 0 is below it, 4
    // raises it, and 2 no longer lowers it.
    for (const auto& [target, tier] : {std::pair(0, 1), {4, 4}, {2, 4}}) {
        upgrade.targetTier = target;
        // The result is left empty, so the target tier can only come from the promise.
        Apply(RewardType::TIER_UPGRADE, RewardResultTierUpgrade(), Promise(RewardType::TIER_UPGRADE, upgrade));
        EXPECT_EQ(GetMyTier(), tier);
    }
}

TEST_F(RewardsTest, SpinsAndCardsAddUp) {
    RewardResultGameSpin spins;
    spins.gameId = 7;
    spins.addedSpinCount = 4;
    Apply(RewardType::GAME_SPIN, spins);
    RewardResultGamePlay plays;
    plays.gameId = 7;
    plays.addedCount = 2;
    Apply(RewardType::GAME_PLAY, plays);
    // Spins and plays of the same game are counted together, 4 + 2.
    EXPECT_EQ(GetGameSpinTotalCount(7), 6);

    Set("/mergeCardAlbumLobbyInfo/inventoryCardCount", 10);
    RewardResultMergeCardAlbumNormalCardPack packs;
    // Cards are counted one by one, duplicates included, and an empty pack adds nothing: 10 + 2 +
    // 0 + 5 = 17.
    for (const auto& cards : {List<int>{1, 2}, List<int>{}, List<int>{3, 3, 3, 4, 5}}) {
        MergeCardAlbumNormalCardPackResult pack;
        pack.cardIndexList = cards;
        packs.earnCardList.push_back(pack);
    }
    Apply(RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK, packs);
    EXPECT_EQ(MergeCardUtils::InventoryCardCount(), 17);

    RewardResultHiddenUniverseFinder finder;
    finder.earnFinder = 3;
    Apply(RewardType::HIDDEN_UNIVERSE_FINDER, finder);
    EXPECT_EQ(HiddenObjects::Utils::FinderCount(), 3);
}

TEST_F(RewardsTest, PacksAreForTheCollectingGameThatIsOn) {
    Set("/metaGameEnterInfo/type", EventInfoType::COLLECTING_GAME);
    RewardInfoCollectingGamePack pack;
    pack.packId = 2;
    pack.count = 3;
    pack.collectingGameId = 4;
    // Captures the pack by reference, so a later change of its game id takes effect in the next
    // call.
    const auto give = [&] {
        Apply(RewardType::COLLECTING_GAME_PACK, RewardResultCollectingGamePack(),
              Promise(RewardType::COLLECTING_GAME_PACK, pack));
        return ReadValue<int>(&main, "metaGameEnterInfo/totalPossessions");
    };
    // No collecting game is running yet, so the packs are not counted.
    EXPECT_EQ(give(), 0);
    EventDataCollectingGame game;
    game.collectingGameId = 4;
    // The running event now names game 4, the game of the pack, and three packs are added to 0.
    StartEvent(EventInfoType::COLLECTING_GAME, 0, game);
    EXPECT_EQ(give(), 3);
    // While meta games are locked the count stays at 3.
    Set("/lockedFeatureList", List<LockedFeatureType>{LockedFeatureType::META_GAME});
    EXPECT_EQ(give(), 3);
    Set("/lockedFeatureList", List<LockedFeatureType>{});
    // The lock is gone, but the pack belongs to game 5 while game 4 is running, so the count stays
    // again.
    pack.collectingGameId = 5;
    EXPECT_EQ(give(), 3);
}

TEST_F(RewardsTest, ABoostOfExperienceLastsFromNow) {
    ::Test::HeardEvents told{PassiveEventManager::ON_PASSIVE_EVENT};
    StartEvent(EventInfoType::EXP_MULTIPLY_EXTENDABLE, now + 500'000);
    // Starting the event is itself heard, and has to be dropped before the silence below can be
    // checked.
    told.Take();
    // Looks the event up anew each time, as applying the reward may change it.
    const auto getEnd = [] {
        return PassiveEventManager::GetActiveEventInfo(EventInfoType::EXP_MULTIPLY_EXTENDABLE)->endTimestamp;
    };
    RewardResultExpMultiplyExtendable boost;
    boost.durationSec = 60;
    const RewardInfo info = Promise(RewardType::EXP_MULTIPLY_EXTENDABLE, RewardInfoValueExpMultiplyExtendable());
    Apply(RewardType::EXP_MULTIPLY_EXTENDABLE, boost, info);
    // A boost that is not marked as extended changes neither the end nor tells anyone.
    EXPECT_EQ(getEnd(), now + 500'000);
    EXPECT_TRUE(told.IsEmpty());
    boost.isExtended = true;
    Apply(RewardType::EXP_MULTIPLY_EXTENDABLE, boost, info);
    // The end is counted from now, 60 seconds being 60'000 milliseconds, and is not added to the
    // old one. It may even come earlier, as here, where 500'000 were left.
    EXPECT_EQ(getEnd(), now + 60'000);
    EXPECT_EQ(told.Take(), "RefreshPassive;");
}

TEST_F(RewardsTest, BoostsOfLeaguePointsPileUp) {
    struct Case {
        int64_t added, end, numerator, newEnd;
    };
    // The rows build on the boost left by the row before. 50 with none running, or 150 that has
    // already ended, leaves 100 and no end. 150 starts a boost, 130 adds its 30 above 100 to make
    // 180, and the last 30 makes 210. The end is the later of the two, so now + 5 does not shorten
    // now + 10.
    for (const auto& [added, end, numerator, newEnd] : {Case{50, now + 10, 100, 0},
                                                        {150, now - 1, 100, 0},
                                                        {150, now + 10, 150, now + 10},
                                                        {130, now + 5, 180, now + 10},
                                                        {30, now + 20, 210, now + 20}}) {
        AddLPBoost(added, end);
        int64_t gotNumerator = 0, gotEnd = 0;
        EXPECT_EQ(GetLPBoostState(gotNumerator, gotEnd), numerator > 100);
        EXPECT_EQ(gotNumerator, numerator);
        EXPECT_EQ(gotEnd, newEnd);
    }
}

TEST_F(RewardsTest, TheInboxKnowsWhatItHolds) {
    MessageList<InboxInfoV1> items;
    const auto add = [&](InboxTypes type, AnyMessage data) {
        InboxInfoV1 item;
        // Ids count from 1 in the order of adding, so the four items below are 1 to 4.
        item.id = static_cast<int>(items.size()) + 1;
        item.type = type;
        item.extraData = std::move(data);
        items.push_back(item);
    };
    const auto makeReward = [](const RewardInfoValueCredit& credit, bool isDailyDelivery) {
        InboxExtraDataReward reward;
        reward.reward = Promise(RewardType::CREDIT, credit);
        reward.isDailyDelivery = isDailyDelivery;
        return reward;
    };
    InboxExtraTournamentWin win;
    win.actualWinCredit = 5000;
    add(InboxTypes::REWARD, makeReward(MakeCredit(1000), false));
    add(InboxTypes::REWARD, makeReward(MakeCredit(1000), true));
    add(InboxTypes::REWARD, makeReward(MakeCredit(1000, true), false));
    add(InboxTypes::TOURNAMENT_WIN, win);
    UpdateInboxItemList(items);
    // An empty update takes nothing away: all four items are still there.
    UpdateInboxItemList({});
    UpdateCollectAllCredit();
    // Only the plain reward and the tournament win are summed, 1000 + 5000. The daily delivery and
    // the reward for watching an ad are left out.
    EXPECT_EQ(Get<int64_t>("/collectAllCredit"), 6000);
    EXPECT_EQ(GetMaxInboxId(), 4);
    RemoveInboxItem(1);
    // There is no item 9, so only item 1 goes, and the rewards 2 and 3 remain.
    RemoveInboxItem(9);
    EXPECT_EQ(GetBlackboardInboxInfoFromType(InboxTypes::REWARD).size(), 2u);

    EXPECT_TRUE(IsUsableInboxItem(2));
    // Item 2 passes as usable until this list is drawn up from the inbox, which then leaves it
    // out.
    SetUsableInboxItemList(InboxList());
    EXPECT_FALSE(IsUsableInboxItem(2));
    SetWatchedInboxBannerItem(2);
    SetWatchedInboxBannerItem(4);
    // A copy, because RemoveWatchedInboxItem cuts the list it is given. Items 2 and 4 have been
    // watched, so 3 is left.
    const auto shown = InboxList().Copy();
    RemoveWatchedInboxItem(shown);
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(ReadValue<int64_t>(shown[0], "id"), 3);
    EXPECT_FALSE(IsInboxBanner(shown[0]));
}
