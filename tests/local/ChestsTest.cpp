/*
 * Plays the collecting game through the server's requests and checks that chests, pieces and cards
 * are given, used up and closed as often as they should be. The fixture sets up one event of 24
 * hours, and its own Ask puts the id of the current day's event in a request that has room for it.
 * Where play would take long or depend on luck, the tests change the player's state through Visit.
 * Tests of the running event begin with GetInfo, and a day passes when a test moves now.
 */
#include <gtest/gtest.h>

#include "local/PlayerFixture.h"
#include "local/features/Inbox.h"
#include "local/features/club/Clubs.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

// The collecting game as the server serves it, without a client.
struct ChestsTest : PlayerFixture {
    ChestsTest() {
        server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
        // CountLetters counts the whole inbox, so mail from the catalogue would upset the sums of
        // the tests.
        server.Amend("inbox", Json::Parse(R"({"mail": null})"));
        server.Amend("collecting_game", Json::Parse(R"({"events": [{"hours": 24, "info": {"id": 4,
            "type": "COLLECTING_GAME", "constraints": {"collectingGameId": 1}}}]})"));
    }

    template <class Response, class Request>
    Response Ask(const char* path, Request request) {
        // The id carries the day: the catalogue's 4 plus 1000 times the day's number modulo 1000.
        // On day 20,001 that is 4 + 1 * 1000 = 1004, and after now += DAY the same call asks for
        // the next event, 2004. A request without an eventId goes out unchanged.
        if constexpr (requires { request.eventId; }) request.eventId = 4 + static_cast<int>(now / DAY % 1000) * 1000;
        return PlayerFixture::Ask<Response>(path, request);
    }
    template <class Request>
    Error Refuse(const char* path, Request request) {
        // The type of the response doesn't matter, as an error is expected. Going through Ask
        // still fills in the eventId, so a refusal isn't due to a missing one.
        return ErrorOf([&] { Ask<SimpleResponse>(path, request); });
    }
    auto GetInfo() {
        return Ask<CollectingGameInfoResponseV1>("/v1/collecting_game/info", CollectingGameInfoRequest());
    }
    void GivePieces(int count) {
        Visit([&](Call& call) {
            // Sets the count and doesn't add to it, for the pieces of all cards alike.
            for (ScratcherPieceInfo& piece : GetSharedPieces(call)) piece.possessions = count;
        });
    }
    size_t CountLetters() {
        size_t count = 0;
        Visit([&](Call& call) { count = GetInbox(call).size(); });
        return count;
    }
};

}

TEST_F(ChestsTest, OnlyWhatIsThereOpens) {
    const char *const open = "/v0/collecting_game/pack/open", *const free = "/v1/collecting_game/pack/free",
                      *const video = "/v1/collecting_game/pack/video_acls_free";
    GetInfo();
    for (const int chest : {-1, 0, 1, 4, 5})
        EXPECT_NE(Refuse(open, CollectingGamePackOpenRequest{.packId = chest}), Error::OK) << chest;
    EXPECT_NE(Refuse(video, CollectingGamePackFreeVideoAdsRequest()), Error::OK) << "the free one comes first";
    const auto given = Ask<CollectingGamePackFreeResponseV1>(free, CollectingGamePackFreeRequest());
    EXPECT_EQ(Refuse(free, CollectingGamePackFreeRequest()), Error::COOLTIME_NOT_YET_ERROR);
    Ask<CollectingGamePackFreeVideoAdsResponse>(video, CollectingGamePackFreeVideoAdsRequest());
    EXPECT_EQ(Refuse(video, CollectingGamePackFreeVideoAdsRequest()), Error::COOLTIME_NOT_YET_ERROR);

    const auto opened =
        Ask<CollectingGamePackOpenResponse>(open, CollectingGamePackOpenRequest{.packId = given.freePackInfo->packId});
    // The chest from the video stays closed and no pieces were held before, so what the cards hold
    // now must be exactly what this one chest brought.
    int brought = 0, held = 0;
    for (const CollectingGamePackOpenInfo& piece : opened.packOpenResultList) brought += piece.count;
    for (const CollectingGameScratcherInfo& card : opened.scratcherList)
        for (const ScratcherPieceInfo& piece : card.pieceList) held += piece.possessions;
    EXPECT_GT(brought, 3);
    EXPECT_EQ(held, brought);
}

TEST_F(ChestsTest, ComeByTheBetOfOneHand) {
    GetInfo();
    const auto bringsOne = [this](int64_t chosenBet) {
        bool isThere = false;
        Visit([&](Call& call) {
            // Set anew before each turn, so that a chest is due both times and the bet alone
            // decides. The first turn is 2000 / 400 = 5 hands and brings none, the second is a
            // single hand of 2000.
            call.player.Number("collectingGame/nextChest") = 1;
            call.turn = {.gameId = 1, .bet = 2000, .chosenBet = chosenBet};
            // The features are asked directly, with an empty response, so no machine has to be
            // spun.
            isThere = bool(Feature::Share(call, SlotSpinResponseV3()).metaGameInfo);
        });
        return isThere;
    };
    EXPECT_FALSE(bringsOne(400)) << "five hands";
    EXPECT_TRUE(bringsOne(2000));
}

TEST_F(ChestsTest, ACardTakesItsPieces) {
    const char* const redeem = "/v0/collecting_game/scratcher/redeem";
    GetInfo();
    for (const int card : {-1, 0, 1, 6})
        EXPECT_NE(Refuse(redeem, CollectingGameScratcherRedeemRequest{.scratcherId = card}), Error::OK) << card;
    // Three of each leave one of each, so this card takes two of each of its pieces. The one left
    // is too few for the second redeem below.
    GivePieces(3);
    const auto redeemed =
        Ask<CollectingGameScratcherRedeemResponse>(redeem, CollectingGameScratcherRedeemRequest{.scratcherId = 1});
    EXPECT_FALSE(redeemed.rewardResult->rewardResult.As<RewardResultScratcher>()->symbolList.empty());
    for (const ScratcherPieceInfo& piece : redeemed.updatedScratcherInfo->pieceList) EXPECT_EQ(piece.possessions, 1);
    EXPECT_NE(Refuse(redeem, CollectingGameScratcherRedeemRequest{.scratcherId = 1}), Error::OK);
}

TEST_F(ChestsTest, CompleteCardsOutlastTheirEvent) {
    const auto before = GetInfo();
    Ask<CollectingGamePackFreeResponseV1>("/v1/collecting_game/pack/free", CollectingGamePackFreeRequest());
    GivePieces(2);  // each card once, and the rarest more often
    size_t complete = 0;
    for (const CollectingGameScratcherInfo& card : GetInfo().scratcherList) {
        // A card is complete as often as its scarcest piece allows. With 2 of each held, a
        // requirement of 1 allows 2 / 1 = 2 times, one of 2 allows 1, and one of 3 makes it 0 for
        // the whole card.
        int count = 2;
        for (const ScratcherPieceInfo& piece : card.pieceList) count = std::min(count, 2 / piece.requirement);
        complete += count;
    }
    now += DAY;
    // The inbox is asked before the game, so the letters for the ended event must come without a
    // look at the game itself.
    PlayerFixture::Ask<InboxListResponseV1>("/v1/inbox/list", SimpleRequest());
    EXPECT_EQ(CountLetters(), complete) << "as soon as he looks";
    const auto after = GetInfo();
    EXPECT_NE(before.scratcherList[0].reward->value.As<RewardInfoValueScratcher>()->scratcherName,
              after.scratcherList[0].reward->value.As<RewardInfoValueScratcher>()->scratcherName);
    EXPECT_EQ(after.scratcherList[0].pieceList[0].possessions, 0);
    int chests = 0;
    for (const ScratcherPackInfo& chest : after.packList) chests += chest.possessions;
    EXPECT_EQ(chests, 1) << "the one that wasn't opened";
    GetInfo();
    EXPECT_EQ(CountLetters(), complete) << "they are sent once";
}

TEST_F(ChestsTest, ADealBringsCardsAndItsBoosterMore) {
    constexpr int BOOSTER = 1700;
    Visit([](Call& call) {
        const Purchase deal = GiveProduct(call, {.productId = 15107});
        EXPECT_EQ(GetInbox(call).size(), 5U);
        const Purchase boosted = GiveProduct(call, {.productId = BOOSTER, .targetPurchaseId = deal.id});
        EXPECT_GT(boosted.boostNumerator, 100);
        // The letters of the booster come on top of the deal's own five, and both are counted
        // here: a boostNumerator of 200 would make 5 * 200 / 100 = 10 in all.
        EXPECT_EQ(GetInbox(call).size(), 5 * boosted.boostNumerator / 100);
    });
}

}
