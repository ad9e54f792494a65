/*
 * Plays nine parts of the game to the end and checks that the coins a player was told of are the
 * coins that reach the balance. Each Play function brings the player into a state where the prize
 * is due, reads what is announced, collects it and returns the announced sum. The first test
 * compares that sum with the change in credit at three levels and two tiers. The other tests check
 * single numbers: a level gift's bet, the members' share of a club deal and the growth of the pot.
 * Much of the setup writes straight into the player's kept state, so it depends on the key names
 * used there.
 */
#include <gtest/gtest.h>

#include "local/PlayerFixture.h"
#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Turns.h"
#include "local/features/bonuses/WheelJackpots.h"
#include "local/features/club/Clubs.h"
#include "local/features/scratchers/Scratchers.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Play.h"
#include "wire/messages/Season.h"
#include "wire/messages/Shop.h"

// What a window shows before it is won is what comes, whatever the player's level and tier, and is worth winning.
namespace Korvane::Local {

namespace {

// Rewards of other kinds count nothing, because the sum is compared with the player's credit
// alone. An empty list gives 0.
int64_t SumCoins(const MessageList<RewardInfo>& rewards) {
    int64_t sum = 0;
    for (const RewardInfo& reward : rewards)
        if (const auto* const coins = reward.value.As<RewardInfoValueCredit>()) sum += coins->credit;
    return sum;
}

struct PromisesTest : PlayerFixture {
    PromisesTest() : PlayerFixture(20'000 * DAY, true) {
        // Each pair names a content file and the single event that the loop below puts into it.
        // PlayTower enters its event by the id 302, so the two must agree.
        static constexpr std::pair<const char*, const char*> EVENTS[] = {
            {"gem_jackpot", R"({"id": 302, "type": "GEM_JACKPOT", "constraints": {}})"},
            {"dream_building", R"({"id": 921, "type": "BUILD_DREAM_SEASON", "constraints": {"seasonThemeId": 2}})"},
            {"level_up_dash", R"({"id": 303, "type": "LEVEL_UP_DASH_MISSION", "constraints": {}})"},
            {"mission_deals", R"({"id": 911, "type": "MISSION_DEAL_GAME", "constraints": {}})"}};
        server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
        server.Amend("doors",
                     Json::Parse(R"({"answers": {"LoginResponse": {"values": {"featureUnlockLevel": {"7": 1}}}}})"));
        for (const auto& [file, event] : EVENTS)
            server.Amend(file, Json::Object{{"events", Json::List{Json::Object{{"info", Json::Parse(event)}}}}});
        server.Amend("bonuses", Json::Parse(R"({"answers": {"LoginResponse": {"values": {"dailySpin": {
            "purchasedWheelBaseCreditProbability": null}}}}})"));
        // The first of the eight chances gets all the weight, so the wheel has only one outcome
        // and PlayWheel can know its prize beforehand. The list is set to null first and then
        // given anew, as the gift test below does too.
        server.Amend("bonuses", Json::Parse(R"({"answers": {"LoginResponse": {"values": {"dailySpin": {
            "purchasedWheelBaseCreditProbability": [1.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0]}}}}})"));
    }

    // What a part of the game announces. It then brings that.
    using Play = int64_t(Call& call);

    // Promises the free and the paid reward of one level together, and claims them with one
    // request each.
    static int64_t PlayPass(Call& call) {
        constexpr int LEVEL = 30;
        const int eventId = FindEvent(call, EventInfoType::SEASON_PASS_V2)->id;
        const auto getTrack = [&] {
            return Ask<SeasonPassInfoResponseV2>(call, "/v2/season_pass/info",
                                                 SeasonPassInfoRequest{.eventId = eventId})
                .seasonPassInfoV2->rewardInfoList;
        };
        getTrack();  // begins the season
        // These are written after the season has begun, so that its beginning cannot overwrite
        // them. With both claim counters at 0, neither reward of the level counts as taken.
        call.player.Number("seasonPass/always/level") = LEVEL;
        call.player.Number("seasonPass/always/paid") = 1;
        call.player.Number("seasonPass/always/freeClaims") = call.player.Number("seasonPass/always/paidClaims") = 0;
        // Rows count from 0, so level 30 is row 29. The row is copied because the list that
        // getTrack returns is gone after this statement.
        const auto row = getTrack()[LEVEL - 1];
        for (const bool isPaid : {false, true})
            Ask<SeasonPassRewardClaimResponseV2>(
                call, "/v2/season_pass/reward/claim",
                SeasonPassRewardClaimRequest{.eventId = eventId, .level = LEVEL, .isPaidReward = isPaid});
        return SumCoins(row.free->rewardList) + SumCoins(row.paid->rewardList);
    }
    // The stops of the next spin are laid down beforehand, so chance has no say. The prize is
    // looked up in the list received on entering, at the place that the spin's answer names.
    static int64_t PlayTower(Call& call) {
        call.player.me.gem = 1000;
        call.player.Document("gemJackpot/nextStops") = Json::Parse("[[3, 0, 1, 0, 0]]");
        const auto tower =
            Ask<GemJackpotEnterResponse>(call, "/v0/gem_jackpot/enter", GemJackpotEnterRequest{.eventId = 302});
        const auto spin = Ask<GemJackpotSpinResponse>(call, "/v0/gem_jackpot/spin", GemJackpotSpinRequest());
        Ask<GemJackpotCollectRewardResponse>(call, "/v0/gem_jackpot/collect_reward", SimpleRequest());
        return tower.slotReelRewardList[spin.nextProgress];
    }
    // Leaves the season one step short of its end: all buildings stand at level 5 but the first,
    // which stands at 4. One wild puzzle then lifts it to 5, which brings both the reward for that
    // level and the final one of the season.
    static int64_t PlayDream(Call& call) {
        Grant(call, Json::Parse(R"({"VIP_LOUNGE_OPEN_TICKET": {"openDays": 1}})"));
        const auto enter = [&] { return Ask<BuildDreamEnterResponse>(call, "/v0/build_dream/enter", SimpleRequest()); };
        // The first entry creates the season that is edited below. The second one reads the
        // announcement after the edit and before the puzzle is spent.
        enter();
        auto& season = call.player.Kept<BuildDreamEnterResponse>("dreamBuilding/season");
        season.rivodBuilding = {};
        for (BuildingValues& building : season.buildingList) building.level = 5;
        season.buildingList[0] = {.buildingIndex = 1, .level = 4};
        season.wildPuzzleCount = 10;
        const auto dream = enter();
        Ask<BuildDreamCollectWildPuzzleResponse>(call, "/v0/build_dream/collect_wild_puzzle",
                                                 BuildDreamCollectWildPuzzleRequest{.targetBuildingIndex = 1});
        return dream.buildingPresetList[0].levelList[4].levelUpReward +
               dream.buildDreamConstants->SEASON_FINAL_REWARD_CREDIT;
    }
    // Makes the jackpot due now and fixes the field on which the wheel stops. The requests must
    // keep the order info, spin, collect, and the promise is the least value that the info shows
    // for that field.
    static int64_t PlayLounge(Call& call) {
        constexpr int FIELD = 1;
        call.player.Number("vipLounge/jackpotAt") = call.now;
        call.player.Document("vipLounge/next") = Json::List{FIELD};
        const auto lounge = Ask<LoungeJackpotInfoResponse>(call, "/v0/vip_lounge/lounge_jackpot/info", SimpleRequest());
        Ask<LoungeJackpotSpinResponse>(call, "/v0/vip_lounge/lounge_jackpot/spin", LoungeJackpotSpinRequest());
        Ask<LoungeJackpotCollectResponse>(call, "/v0/vip_lounge/lounge_jackpot/collect", SimpleRequest());
        return lounge.loungeJackpotInfo->wheelPreset[FIELD].minValue;
    }
    // The mission is emptied and then filled by the shared login answer. The reference stays bound
    // to the kept mission, so the last line reads the stage that was set up there.
    static int64_t PlayDash(Call& call) {
        auto& mission = call.player.Kept<LevelUpDashMissionExtendedPersonal>("levelUpDash/mission") = {};
        Feature::Share(call, LoginResponse());
        // Feigns a level won by a spin. At level 60, levelBefore becomes 60 and the level 61 while
        // the spin's answer is shared, and afterwards the level returns to 60.
        call.turn.levelBefore = call.player.me.level++;
        Feature::Share(call, SlotSpinResponseV3());
        --call.player.me.level;
        call.turn = {};
        return SumCoins(mission.stageList[0].rewardBundle);
    }
    // Empties the deal and lets SettleEnds fill it again. Every mission is then marked as
    // completed and collected on its own, while its coins are added up.
    static int64_t PlayDeal(Call& call) {
        auto& deal = call.player.Kept<MissionDealChallenge>("missionDeals/GAME") = {};
        SettleEnds(call);
        deal.isPurchased = true;
        int64_t promised = 0;
        for (MissionDealMission& mission : deal.missionList) {
            mission.status = MissionDealMissionStatus::COMPLETED;
            promised += SumCoins(mission.rewardList);
            Ask<MissionDealMissionCollectResponse>(call, "/v0/mission_deal/collect",
                                                   MissionDealMissionCollectRequest{.missionId = mission.id});
        }
        return promised;
    }
    // The jackpot is read before the spin, since winning it may change what is shown.
    static int64_t PlayWheel(Call& call) {
        call.player.Number("dailySpin/left") = 2;
        const int64_t jackpot = DescribeJackpot(call, DAILY_WHEEL)[0].prev;
        Ask<DailyBonusWheelSpinResponse>(call, "/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest());
        return jackpot;
    }
    // With a bet that adds nothing to the pool.
    static int64_t PlayTournament(Call& call) {
        const auto getFirstPrize = [&] {
            return Ask<TournamentInfoResponse>(call, "/v0/tournament/info", TournamentInfoRequest())
                .info->prizeList[0]
                .actualPrize;
        };
        // Starts from an empty standing, so that nothing from an earlier level or tier counts. The
        // single play then puts the player into the tournament, and clearing the turn keeps the
        // later requests from seeing it.
        auto& standing = call.player.Kept<TournamentInfoForMetaInfo>("tournament") = {};
        SettleEnds(call);
        call.turn = {.gameId = 1, .bet = 200, .win = 1'000'000};
        CountPlay(call);
        call.turn = {};
        const int64_t prize = getFirstPrize();
        standing.endByTimestamp = call.now;
        // Asked again for its effect and not for its answer, now that the end has come. The prize
        // is then expected in the last letter of the inbox, and only accepting that letter pays
        // it.
        getFirstPrize();
        const MessageList<InboxInfoV1> letters = GetInbox(call);
        Ask<InboxAcceptResponse>(call, "/v1/inbox/accept",
                                 InboxAcceptRequestV1{.inboxId = letters[letters.size() - 1].id});
        return prize;
    }
    // Here the promise is the printed card itself: the prizes of all cells that show the hit
    // symbol. Granting the card has already paid it.
    static int64_t PlayCard(Call& call) {
        const RewardResult card = Grant(call, PromiseGrownScratcher(call, ScratcherName::VIZAD_SEVENS));
        const auto& printed = *card.rewardResult.As<RewardResultScratcher>();
        const int hit = printed.scratcherInfo.As<ScratcherInfoInstantCashDefault>()->hitSymbol;
        int64_t lit = 0;
        for (const ScratcherSymbol& cell : printed.symbolList)
            if (cell.symbolId == hit) lit += cell.prize;
        return lit;
    }
};

TEST_F(PromisesTest, AreKeptAtEveryLevelAndTier) {
    constexpr int64_t HIGHEST_BET = 20'000'000;  // that a level opens
    static constexpr std::pair<const char*, Play*> PARTS[] = {
        {"the pass", PlayPass},     {"the tower", PlayTower}, {"the dream", PlayDream},
        {"the lounge", PlayLounge}, {"the dash", PlayDash},   {"the deal", PlayDeal},
        {"the wheel", PlayWheel},   {"a card", PlayCard},     {"the tournament", PlayTournament}};
    // All parts play with the same player, one visit each, which is why each Play function sets up
    // the state it needs.
    for (const int level : {12, 60, 198})
        for (const int tier : {0, 6})
            for (const auto& [part, play] : PARTS)
                Visit([&](Call& call) {
                    SetLevel(call, level);
                    call.player.me.tier = tier;
                    // The order matters: variables in one declaration are initialised from left to
                    // right, so the credit is read before the part is played.
                    const int64_t before = call.player.me.credit, promised = play(call);
                    EXPECT_EQ(call.player.me.credit - before, promised)
                        << part << " at level " << level << ", tier " << tier;
                    // Without this, a part that promised 0 and paid 0 would pass. At level 198 a
                    // promise must reach 2,000,000, and only the card is exempt.
                    if (level == 198 && play != PlayCard) EXPECT_GE(promised, HIGHEST_BET / 10) << part;
                });
}

}

TEST_F(PromisesTest, TheBonusOfALevelsGiftGrowsOnce) {
    const Json ticket = Json::Parse(R"([{"TICKETED_BONUS_TICKET_FOR_BOOST": {
        "gameId": 1, "baseBet": 2000, "applyLevelMultiplier": true, "tag": "BUY_A_BONUS"}}])");
    server.Amend("mystery_gifts", Json::Parse(R"({"gifts": null})"));
    server.Amend("mystery_gifts", Json::Object{{"gifts", ticket}});
    // The base bet of 2000 stays as it is at level 5 and is 22 times as much at level 60, which
    // makes 44,000. Growing it twice there would make 968,000.
    for (const auto& [level, bet] : {std::pair{5, 2000}, {60, 44'000}, {100, 176'000}, {200, 600'000}})
        Visit([&](Call& call) {
            SetLevel(call, level);
            // A level before the spin that is one lower makes this spin the one that reached the
            // level, and so brings the gift.
            call.turn.levelBefore = level - 1;
            const auto gift = Feature::Share(call, SlotSpinResponseV3()).mysteryGiftInfo;
            ASSERT_TRUE(gift) << level;
            const auto& promise = *gift->rewardResultList[0].rewardInfo->value.As<RewardInfoValueTicketedBonusTicket>();
            // The client applies the level itself, so the notice has to carry the bet before
            // growth. The letter below carries the grown bet, which is compared as it stands.
            EXPECT_EQ(WithLevel(call, promise.baseBet, "ticketedBonus"), bet) << "as the client shows it";
            const MessageList<InboxInfoV1> letters = GetInbox(call);
            const auto* const letter =
                letters[letters.size() - 1].extraData.As<InboxExtraTicketedBonusTicketForInbox>();
            EXPECT_EQ(letter->reward->value.As<RewardInfoValueTicketedBonusTicket>()->baseBet, bet) << level;
        });
}

TEST_F(PromisesTest, MembersGetWhatTheClubDealSaysWhereverItIsTold) {
    Visit([](Call& call) { SetLevel(call, 160); });
    // Gives the members' coins of the first club reward found in any message, or 0 if there is
    // none.
    const auto read = [](const auto& messages) {
        for (const InAppMessageInfo& message : messages)
            for (const CommonComponent& component : message.componentList)
                if (const auto* const text = component.data.As<InAppMessageComponentText>(); text && text->product)
                    for (const RewardInfoForProduct& reward : text->product->rewardList)
                        if (const auto* const coins = reward.value.As<RewardInfoValueClubCredit>())
                            return coins->memberCredit;
        return int64_t{};
    };
    int64_t paid = 0;
    Visit([&](Call& call) { paid = GetMembersShareOfDeal(call); });
    // Also rules out that both sides of the comparisons below are 0, which is what read gives when
    // no message tells of the deal.
    EXPECT_GT(paid, 1'000'000);
    EXPECT_EQ(read(Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest()).inAppMessageList), paid);
    EXPECT_EQ(read(Ask<CampaignListResponse>("/v0/main/campaign/list").inAppMessageList), paid);
}

TEST_F(PromisesTest, ThePotSavesHalfOfEachBetAtEveryLevel) {
    for (const int level : {1, 60, 198})
        Visit([&](Call& call) {
            SetLevel(call, level);
            call.player.me.piggyCredit = 2'000'000;
            // The pot is kept as an amount without the level, and shown with it.
            const auto getPot = [&] { return WithLevel(call, call.player.me.piggyCredit, "pog"); };
            const int64_t before = getPot();
            call.turn = {.gameId = 1, .bet = 1'000'000};
            CountPlay(call);
            call.turn = {};
            // Half of the bet is 500,000 as shown, but the pot is kept in whole units. If one unit
            // shows as 30 coins, rounding may put the result off by up to 30, hence the tolerance.
            EXPECT_NEAR(getPot() - before, 500'000, WithLevel(call, 1, "pog")) << "at level " << level;
        });
}

}
