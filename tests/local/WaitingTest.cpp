/*
 * Checks that what a player has left unclaimed, unspent or unfinished reaches him later, mostly as
 * letters in his inbox. The fixture puts him in a club, on a day when the listed events run
 * together; a test then writes unclaimed things into his save or earns them, moves the clock, and
 * lets him come back. Coming back means a login and then the lobby, and it is after these that the
 * letters are counted. Sums and counts are compared between visits, so that a thing sent twice
 * shows as clearly as one that was lost.
 */
#include "local/PlayerFixture.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Missions.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/account/Login.h"
#include "local/features/league/League.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Season.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

namespace Korvane::Local {

namespace {

// A member of a club whose days have all events at once. What he has earned or bought waits for him, wherever it is.
struct WaitingTest : PlayerFixture {
    // Noon of a Friday, as day 20'000 since 1970 is one. The test of the weekend's deals relies on
    // it: a day later is Saturday.
    WaitingTest() : PlayerFixture(20'000 * DAY + 12 * HOUR, true) {
        HoldEvents(server, 24,
                   {"SEASON_PASS", "COLLECTING_GAME", "BUILD_DREAM_SEASON", "LUCKY_FIVE", "GEM_JACKPOT", "CLUB_ARENA",
                    "MISSION_DEAL_GEM_SPEND", "SEASON_SYMBOL"});
        Visit([](Call& call) {
            SetLevel(call, 60);
            // Sixty days back, so that he isn't a newcomer.
            call.player.me.registerTimestamp = call.now - 60 * DAY;
            Admit(call, *FindClub(call, 1), ClubAuthority::MEMBER);
            FindClub(call, 1)->tierInfo->leagueTier = 5;
            Grant(call, Json::Parse(R"({"VIP_LOUNGE_OPEN_TICKET": {"openDays": 1}})"));
        });
        // The friends accepted here are those whose daily gifts are collected later.
        Ask<FriendAcceptAllResponse>("/v0/friend/accept/all");
        Come();
    }

    void Come() {
        Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
        Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
    }
    // The things that nobody has claimed, spread over the features as their players leave them.
    void LeaveAll() {
        Visit([](Call& call) {
            Player& player = call.player;
            const auto eventId = [&](EventInfoType type) { return FindEvent(call, type)->id; };
            player.Number("seasonPass/common/level") = 3;
            player.Kept<LuckyFiveInfoResponse>("luckyFive/hand").unclaimedWin = 7000;
            // The hand is tied to the event that is on at the moment. The id is looked up at each
            // call, so a second call a month later belongs to the event of that day.
            player.Number("luckyFive/event") = eventId(EventInfoType::LUCKY_FIVE);
            player.Number("gemJackpot/steps") = 4;
            player.Number("gemJackpot/multiplier") = 100;
            player.Number("vipLounge/owed") = 5000;
            player.Kept<LeaderboardEntry>("boards/1").maxWin = 1'000'000'000'000;
            player.Kept<VipDealInfoV2>("vipDeal").isViewedFree = true;
            player.Kept<SeasonSymbolPersonal>("missionDeals/season").userSymbol = 12;
            player.Kept<BuildDreamEnterResponse>("dreamBuilding/season").dailyChestList.push_back({.buildingIndex = 1});
            // Completes the pieces with ids up to 4 by giving as many as each requires, and leaves
            // the others as they are.
            for (ScratcherPieceInfo& piece : GetSharedPieces(call))
                if (piece.pieceId <= 4) piece.possessions = piece.requirement;
            Tell(call, {Deed::GEMS_SPENT, 50});
            // Trophies of the week before this one, since they are given for a week that is over.
            AwardTrophies(call, *FindMyClub(call), GetLeagueWeek(call.now) - 1, 0);
            AddToInbox(call, {.type = InboxTypes::TOURNAMENT_WIN,
                              .extraData = InboxExtraTournamentWin{.actualWinCredit = 70, .rank = 1},
                              .rewardCauseType = RewardCauseType::TOURNAMENT_WIN});
            Grant(call,
                  Json::Parse(R"({"DAILY_DELIVERY": {}, "DAILY_BOOST": {"baseCreditPerDay": 1000, "totalDayCount": 10},
                                        "MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX": {"cardPackType": "GOLD", "count": 3}})"));
        });
    }
    // By their causes, how many letters there are.
    std::map<std::string_view, int> CountLetters() {
        std::map<std::string_view, int> letters;
        for (const InboxInfoV1& letter : Ask<InboxListResponseV1>("/v1/inbox/list").inboxList)
            ++letters[NameOf(letter.rewardCauseType)];
        return letters;
    }
    // Adds up one kind of reward over the letters of one cause. The type has to be GEM or CREDIT:
    // what isn't gems is read as coins without a further check.
    int64_t SumOf(RewardCauseType cause, RewardType type) {
        int64_t sum = 0;
        Visit([&](Call& call) {
            for (const InboxInfoV1& letter : GetInbox(call)) {
                const auto* const inside = letter.extraData.As<InboxExtraDataReward>();
                if (letter.rewardCauseType != cause || !inside || inside->reward->type != type) continue;
                const auto* const gems = inside->reward->value.As<RewardInfoValueGem>();
                sum += gems ? gems->gem : inside->reward->value.As<RewardInfoValueCredit>()->credit;
            }
        });
        return sum;
    }
};

}

TEST_F(WaitingTest, WhoIsAwayForAMonthFindsAllOfIt) {
    LeaveAll();
    const auto collectGifts = [this] { return Ask<FriendGiftCollectResponse>("/v0/friend/gift/collect").earnCredit; };
    // Takes what the friends have given so far, so that the next collection holds the thirty days
    // of absence and nothing older.
    collectGifts();
    now += 30 * DAY;
    Come();
    const std::map<std::string_view, int> letters = CountLetters();
    for (const char* const cause :
         {"SEASON_PASS", "LUCKY_FIVE", "GEM_JACKPOT", "LOUNGE_JACKPOT_COMPENSATION", "RANKING_IAM",
          "VIP_DEAL_V2_COMPENSATION", "MISSION_DEAL", "GAME_COMPENSATION", "COLLECTING_GAME", "CLUB_LEAGUE_TROPHY",
          "TOURNAMENT_WIN", "DAILY_DELIVERY", "DAILY_BOOST"})
        EXPECT_GT(letters.contains(cause) ? letters.at(cause) : 0, 0) << cause;
    const int64_t gifts = collectGifts();
    now += DAY;
    // The right side is collected now, a day after the last time, and so is the gift of a single
    // day. Thirty days away have to be worth thirty times that.
    EXPECT_EQ(gifts, 30 * collectGifts());
    // Noted before the second absence. Afterwards the sum has to be exactly double, which shows
    // that the first boost's letters are still there and that none was sent again.
    const int64_t boost = SumOf(RewardCauseType::DAILY_BOOST, RewardType::CREDIT);

    LeaveAll();
    now += 30 * DAY;
    Come();
    EXPECT_EQ(SumOf(RewardCauseType::DAILY_BOOST, RewardType::CREDIT), 2 * boost);
    std::string grown;
    // Lists the causes with more letters than after the first absence. The map is sorted by name,
    // hence the fixed order in the expected text, with a space after each.
    for (const auto& [cause, count] : CountLetters())
        if (letters.contains(cause) && count > letters.at(cause)) grown += fmt::format("{} ", cause);
    EXPECT_EQ(grown, "COLLECTING_GAME MISSION_DEAL ") << "each card has its own letter, and each season's symbols";
}

TEST_F(WaitingTest, ALostSearchCostsNothing) {
    // Both stocks that a search uses up, as a pair. Pairs compare by their first part and look at
    // the second only if the first is equal, so the "less than" below holds as soon as finders are
    // spent, while the equality at the end demands both back.
    const auto count = [this] {
        std::pair<int64_t, int> has;
        Visit([&](Call& call) {
            has = {GetFinders(call), call.player.Kept<HiddenUniverseBooster>("hiddenUniverse/boosters").sniper};
        });
        return has;
    };
    Visit([](Call& call) {
        Grant(call, Json::Parse(R"({"HIDDEN_UNIVERSE_BOOSTER": {"boosterType": "SNIPER", "count": 2}})"));
    });
    const auto before = count();
    const auto play = Ask<HiddenUniversePlayEnterResponse>("/v0/hidden_universe/play/enter",
                                                           HiddenUniversePlayEnterRequest{.chapter = 1, .stage = 1});
    Ask<HiddenUniverseUseBoosterResponse>(
        "/v0/hidden_universe/use_booster",
        HiddenUniverseUseBoosterRequest{.token = play.token, .boosterType = HiddenUniverseBoosterType::SNIPER});
    EXPECT_LT(count(), before);
    // The stage was neither won nor given up. Logging in and entering the lobby is what ends it
    // and returns what it took.
    Come();
    EXPECT_EQ(count(), before);
}

TEST_F(WaitingTest, EnergyLastsFromOneRoundToTheNext) {
    const auto enter = [this] {
        int id = 0;
        // Looked up at each entry, because the event of the next day needn't have the id of the
        // one before.
        Visit([&](Call& call) { id = FindEvent(call, EventInfoType::CLUB_ARENA)->id; });
        return Ask<ClubArenaEnterResponse>("/v0/club_arena/enter", ClubArenaEnterRequest{.eventId = id})
            .myState->energy;
    };
    const int64_t gift = enter();
    Visit([](Call& call) { Grant(call, Json::Parse(R"({"CLUB_ARENA_ENERGY": {"energy": 35}})")); });
    // The first turn of the loop is still on the day of the grant, and the others follow a day
    // apart. The 35 that were granted are carried along, while the gift is counted once: with a
    // gift of 10 it would be 45 on each of the three days, not 55 or 65.
    for (int round = 0; round < 3; ++round, now += DAY) EXPECT_EQ(enter(), gift + 35) << "and the gift doesn't pile up";
}

TEST_F(WaitingTest, AFreePackOfAWeekendIsSentOnceItsDayIsOver) {
    // Null first and the new weekend after it, so that the deal list given here is the one that
    // stands.
    server.Amend("vip", Json::Parse(R"({"weekend": null})"));
    server.Amend("vip", Json::Parse(R"({"weekend": {"multiplierNumeratorList": [300], "dealList": [{"product": {
        "id": 15219, "price": 1.99, "itemList": [{"itemType": "CREDIT", "itemDetailInfo": {"baseCredit": 1000000}}]}}]}})"));
    Visit([](Call& call) { EarnPoints(call, 1000); });
    // Goes on to the next day, comes in, opens that day's deal and returns the request that would
    // redeem it, without sending it.
    const auto draw = [this] {
        now += DAY;
        Come();
        VipDealInfo deal;
        Visit([&](Call& call) { deal = call.player.Kept<VipDealInfo>("weekendVipDeal"); });
        Ask<SimpleResponse>("/v0/vip_deal/enter", VipDealEnterRequest{.vipDealInfoId = deal.vipDealInfoId});
        return PurchaseRedeemVipDealRequest{.dealUuid = deal.dealList[0].dealUuid, .vipDealInfoId = deal.vipDealInfoId};
    };
    const auto saturday = draw();
    // Read after the visit, so that what the visit itself may bring isn't taken for part of the
    // pack.
    const int64_t before = Me().credit;
    Ask<PurchaseRedeemVipDealResponse>("/v0/purchase/redeem_vip_deal", saturday);
    const int64_t pack = Me().credit - before;
    ASSERT_GT(pack, 0);
    // Sunday's pack, which is opened but not redeemed.
    draw();
    for (int day = 0; day < 2; ++day) {
        // On Sunday the sum is 0 * pack, as the deal can still be taken and Saturday's was
        // redeemed. On Monday it is 1 * pack, and on Tuesday, after the loop, it is still the
        // same.
        EXPECT_EQ(SumOf(RewardCauseType::VIP_DEAL_V2_COMPENSATION, RewardType::CREDIT), day * pack);
        now += DAY;
        Come();
    }
    EXPECT_EQ(SumOf(RewardCauseType::VIP_DEAL_V2_COMPENSATION, RewardType::CREDIT), pack) << "once";
}

TEST_F(WaitingTest, WhoLeavesHisClubTakesItsTrophiesAlong) {
    // The trophies of two weeks, the older first. The award of the newer week sends the older
    // one's by letter, and its own stay with the club until he claims them or leaves.
    for (int week = 2; week > 0; --week)
        Visit([&](Call& call) { AwardTrophies(call, *FindMyClub(call), GetLeagueWeek(call.now) - week, 0); });
    const int64_t ofOne = SumOf(RewardCauseType::CLUB_LEAGUE_TROPHY, RewardType::GEM);
    EXPECT_GT(ofOne, 0) << "the next week has closed";
    Ask<ClubLeaveResponse>("/v0/club/leave", ClubLeaveRequest());
    EXPECT_EQ(SumOf(RewardCauseType::CLUB_LEAGUE_TROPHY, RewardType::GEM), 2 * ofOne);
}

}
