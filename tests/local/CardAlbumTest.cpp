/*
 * Tests the card album by its requests: packs, merging, collecting, deleting, rewards and the free
 * pack. Cards and packs are kept with the player; helpers read or overwrite them in a Visit, while
 * Ask goes the way of the client and leaves its response in answer. Info asks too and replaces
 * that response, so a test has to read one answer before it calls for the next. The longest test
 * makes random steps and keeps its own count of cards and packs beside them.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "local/PlayerFixture.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Season.h"

namespace Korvane::Local {

struct CardAlbumTest : PlayerFixture {
    Error Ask(const std::string& path, const AnyMessage& request = MergeCardAlbumSimpleRequest()) {
        return Try("/v0/merge_card_album/" + path, request);
    }
    RewardResult Give(std::string_view reward) {
        RewardResult result;
        Visit([&](Call& call) { result = Grant(call, Json::Parse(reward))[0]; });
        return result;
    }
    MergeCardAlbumInfo Info() {
        EXPECT_EQ(Ask("info"), Error::OK);
        return *answer.As<MergeCardAlbumInfoResponse>()->info;
    }
    // Overwrites both lists without any check, so even cards that don't exist can be held. The
    // copies keep the player's lists apart from the test's.
    void Hold(Engine::List<int> cards, Engine::List<int> collected = Engine::List<int>::Empty()) {
        Visit([&](Call& call) {
            auto& info = call.player.Kept<MergeCardAlbumInfo>("cardAlbum");
            info.inventoryCardList = cards.Copy();
            info.collectedCardList = collected.Copy();
        });
    }
    MessageList<InboxInfoV1> Inbox() {
        MessageList<InboxInfoV1> packs;
        Visit([&](Call& call) {
            // Letters of another kind have no reward inside, so that is tested before the group is
            // read.
            for (const InboxInfoV1& item : GetInbox(call))
                if (const auto* const inside = item.extraData.As<InboxExtraDataReward>();
                    inside && inside->groupId.starts_with("cards"))
                    packs.push_back(item);
        });
        return packs;
    }
    size_t CountPacks() {
        size_t count = OpenPacks().size();
        // A letter can hold several packs, while an open pack counts as one: letters of 2 and 4
        // with one open make 7. The count is looked up by name, which serves rewards of both
        // kinds.
        for (const InboxInfoV1& letter : Inbox())
            count += *FindField<int32_t>(letter.extraData.As<InboxExtraDataReward>()->reward->value, "count");
        return count;
    }
    Json::List OpenPacks() {
        Json::List packs;
        Visit([&](Call& call) { packs = call.player.Document("cardAlbum/packs").Items(); });
        return packs;
    }
    void EnterLobby() {
        Visit([](Call& call) { Feature::Share(call, LobbyResponseV8()); });
    }
    static std::vector<int> Sorted(const Engine::List<int>& cards) {
        std::vector<int> sorted(cards.begin(), cards.end());
        std::ranges::sort(sorted);
        return sorted;
    }
};

// Cards come out of packs, and go by merging and deleting; packs wait in the inbox or are open.
TEST_F(CardAlbumTest, NoSequenceCreatesOrLosesACard) {
    // A fixed seed, so that a failing step can be repeated.
    std::mt19937 chance(11);
    size_t cards = 0, packs = 0;
    std::map<Error, int> outcomes;
    for (int step = 0; step < 1500; ++step) {
        const MergeCardAlbumInfo before = Info();
        const auto pick = [&] {
            // With no card in hand, 5 stands for one he lacks, and the request has to be refused.
            return before.inventoryCardList.empty()
                       ? 5
                       : before.inventoryCardList[chance() % before.inventoryCardList.size()];
        };
        const Json::List open = OpenPacks();
        Error outcome = Error::OK;
        switch (chance() % 10) {
        case 0: {
            // Two silver packs give four cards each at once, or wait in the inbox as two packs.
            const RewardResult got =
                Give(R"({"MERGE_CARD_ALBUM_NORMAL_CARD_PACK": {"cardPackType": "SILVER", "count": 2}})");
            (got.isSentToInbox ? packs : cards) += got.isSentToInbox ? 2 : 8;
            break;
        }
        case 1:
            Give(R"({"MERGE_CARD_ALBUM_SELECT_CARD_PACK": {"cardPackType": "DIAMOND", "count": 2}})");
            // These count as packs whether they open or wait, since a card comes only with the
            // choice.
            packs += 2;
            break;
        case 2:
            if (const auto inbox = Inbox(); !inbox.empty()) {
                const InboxInfoV1 item = inbox[chance() % inbox.size()];
                const bool isSelect = item.extraData.As<InboxExtraDataReward>()->reward->type ==
                                      RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK;
                try {
                    Visit([&](Call& call) {
                        Feature::Answer(*Feature::Find("/v1/inbox/accept"), call,
                                        InboxAcceptRequestV1{.inboxId = item.id});
                    });
                    // Accepting opens one pack of the letter, even if it holds more. A pack to
                    // choose from only moves from the inbox to the open ones, so neither count
                    // changes.
                    if (!isSelect) --packs, cards += 4;
                } catch (const Refusal& refusal) {
                    // Answer throws where Ask returns an error; a refusal leaves both counts as
                    // they were.
                    outcome = refusal.error;
                }
            }
            break;
        case 3:
        case 4:
            outcome = Ask("card/merge/all");
            if (outcome == Error::OK)
                for (const auto& merge : answer.As<MergeCardAlbumMergeAllCardsResponse>()->mergeInfoList) {
                    EXPECT_EQ(merge.deletedCardCount, 3 * merge.addedCardCount);
                    // Three go and one comes: six deleted for two added lower the count by four.
                    cards -= merge.deletedCardCount - merge.addedCardCount;
                }
            break;
        // Collecting moves a card between the two lists, whose sum is what is counted.
        case 5: outcome = Ask("card/collect", MergeCardAlbumCollectCardRequest{.cardIndex = pick()}); break;
        case 6: outcome = Ask("card/collect/all"); break;
        case 7: {
            const Engine::List<int> chosen{pick(), pick()};
            outcome = Ask("card/delete", MergeCardAlbumDeleteCardsRequest{.cardIndexList = chosen});
            // pick may name the same card twice; a success then has to take two copies of it.
            if (outcome == Error::OK) cards -= 2;
            break;
        }
        case 8:
            if (open.empty()) break;
            // About half of the time the pack is put back. It is still there to be opened later,
            // so the count stays.
            if (const auto id = static_cast<int>(Whole(open[0]["id"])); chance() % 2) {
                outcome =
                    Ask("select_card_pack/cancel", MergeCardAlbumCancelSelectCardPackRequest{.selectCardPackId = id});
            } else {
                const Json::List& offer = open[0]["cards"].Items();
                const auto card = static_cast<int>(Whole(offer.at(chance() % offer.size())));
                outcome = Ask("select_card_pack/select",
                              MergeCardAlbumSelectSelectCardPackRequest{.selectCardPackId = id, .cardIndex = card});
                // Counted whatever the outcome is: an open pack has a place reserved in the
                // inventory, so choosing an offered card has to succeed.
                ++cards, --packs;
            }
            break;
        case 9: EnterLobby(); break;
        }
        ++outcomes[outcome];
        const MergeCardAlbumInfo after = Info();
        ASSERT_EQ(after.inventoryCardList.size() + after.collectedCardList.size(), cards) << "step " << step;
        ASSERT_EQ(CountPacks(), packs) << "step " << step;
        ASSERT_LE(Inbox().size(), 2u) << "a letter for each kind";
        // Open packs take up room, one place each, until a card is chosen.
        ASSERT_LE(after.inventoryCardList.size() + OpenPacks().size(), static_cast<size_t>(after.inventorySize));
        if (outcome != Error::OK)
            ASSERT_EQ(Sorted(after.inventoryCardList), Sorted(before.inventoryCardList)) << "step " << step;
    }
    // The walk proves little unless it succeeds often and also runs into a full inventory, a card
    // collected before and one not held.
    EXPECT_GT(outcomes[Error::OK], 800);
    EXPECT_GT(outcomes[Error::MERGE_CARD_ALBUM_INVENTORY_FULL_ERROR], 0);
    EXPECT_GT(outcomes[Error::MERGE_CARD_ALBUM_ALREADY_COLLECTED_CARD_ERROR], 0);
    EXPECT_GT(outcomes[Error::MERGE_CARD_ALBUM_CARD_NOT_IN_INVENTORY_ERROR], 0);
}

TEST_F(CardAlbumTest, ThreeEqualCardsMakeTheNextOfTheirRow) {
    Hold({0, 0, 0, 0, 5, 5, 5, 2, 2, 700, 700, 700});
    ASSERT_EQ(Ask("card/merge/all"), Error::OK);
    // Refers into answer, so it is read before Info asks again.
    const auto& merges = answer.As<MergeCardAlbumMergeAllCardsResponse>()->mergeInfoList;
    ASSERT_EQ(merges.size(), 2u) << "and nothing comes of cards that don't exist";
    EXPECT_EQ(merges[0].addedCardIndex, 1);
    EXPECT_TRUE(merges[1].addedCardIndex == 8) << "the last one that he lacks: " << merges[1].addedCardIndex;
    // Twelve cards less six plus two make eight. The fourth 0 stays, and so do the two 2s, which
    // are too few.
    EXPECT_EQ(Sorted(Info().inventoryCardList), (std::vector{0, 1, 2, 2, 8, 700, 700, 700}));
    EXPECT_EQ(Ask("card/merge/all"), Error::MERGE_CARD_ALBUM_CARD_NOT_IN_INVENTORY_ERROR);
}

TEST_F(CardAlbumTest, WhoLacksNothingGetsOneOfTheBestForThree) {
    Hold({2, 2, 2, 5, 5, 5, 8}, {0, 1});
    ASSERT_EQ(Ask("card/merge/all"), Error::OK);
    // Seven cards less six plus two make three: both merges give an 8, beside the one already
    // held.
    EXPECT_EQ(Sorted(Info().inventoryCardList), (std::vector{8, 8, 8}));
}

TEST_F(CardAlbumTest, StarsOpenAlbumsAndPayOnce) {
    const auto collect = [&](std::string id) {
        return Ask("reward/collect", MergeCardAlbumCollectRewardRequest{.rewardId = std::move(id)});
    };
    Hold({}, {0, 1});
    EXPECT_EQ(collect("0-0"), Error::MERGE_CARD_ALBUM_INVALID_ALBUM_REWARD_ID_ERROR) << "three stars of six";
    EXPECT_FALSE(Info().albumInfoList[1].isOpened);
    // Card 2 brings the three stars that were missing. Of the two copies one is collected and one
    // stays.
    Hold({2, 2}, {0, 1});
    EXPECT_EQ(Ask("card/collect", MergeCardAlbumCollectCardRequest{.cardIndex = 2}), Error::OK);
    const MergeCardAlbumInfo info = Info();
    EXPECT_EQ(info.totalStar, 6);
    EXPECT_TRUE(info.albumInfoList[1].isOpened);
    EXPECT_EQ(info.inventoryCardList.size(), 1u);
    EXPECT_EQ(collect("0-0"), Error::OK);
    EXPECT_EQ(answer.As<MergeCardAlbumCollectRewardResponse>()->rewardResult->rewardResult.As<RewardResultGem>()->gem,
              10);
    EXPECT_EQ(collect("0-0"), Error::MERGE_CARD_ALBUM_ALREADY_COLLECTED_REWARD_ERROR);
    // An unknown id gets the same error as a reward whose stars are still lacking.
    EXPECT_EQ(collect("9-9"), Error::MERGE_CARD_ALBUM_INVALID_ALBUM_REWARD_ID_ERROR);
}

TEST_F(CardAlbumTest, OnlyAnOfferedCardCanBeTaken) {
    Give(R"({"MERGE_CARD_ALBUM_SELECT_CARD_PACK": {"cardPackType": "DIAMOND", "count": 1}})");
    const auto take = [&](int pack, int card) {
        return Ask("select_card_pack/select",
                   MergeCardAlbumSelectSelectCardPackRequest{.selectCardPackId = pack, .cardIndex = card});
    };
    EXPECT_EQ(take(2, 1), Error::MERGE_CARD_ALBUM_INVALID_SELECT_CARD_PACK_ID_ERROR);
    EXPECT_EQ(take(1, 0), Error::MERGE_CARD_ALBUM_INVALID_CARD_INDEX_ERROR) << "a first step is in none of these";
    // Kept to compare: the pack opened next has the id 2 but the same cards.
    const Json offer = OpenPacks()[0]["cards"];
    EXPECT_EQ(Ask("select_card_pack/cancel", MergeCardAlbumCancelSelectCardPackRequest{.selectCardPackId = 1}),
              Error::OK);
    Give(R"({"MERGE_CARD_ALBUM_SELECT_CARD_PACK": {"cardPackType": "DIAMOND", "count": 1}})");
    EXPECT_TRUE(OpenPacks()[0]["cards"] == offer) << "to put a pack back brings no better cards";
    const auto offered = static_cast<int>(Whole(offer.Items()[3]));
    EXPECT_EQ(take(2, offered), Error::OK);
    EXPECT_EQ(take(2, offered), Error::MERGE_CARD_ALBUM_INVALID_SELECT_CARD_PACK_ID_ERROR);
}

TEST_F(CardAlbumTest, AFreePackComesOnceInAWhile) {
    EXPECT_EQ(Ask("claim_video_acls"), Error::OK);
    EXPECT_EQ(Ask("claim_video_acls"), Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR);
    now += 4 * HOUR;
    EXPECT_EQ(Ask("claim_video_acls"), Error::OK);
    // Two free packs of three cards each.
    EXPECT_EQ(Info().inventoryCardList.size(), 6u);
}

// Each side has a table of its own.
TEST_F(CardAlbumTest, TheClientKnowsTheServersCards) {
    std::stringstream text;
    text << std::ifstream(InProject("content/lobby0/card_album/Card Table.json")).rdbuf();
    const Json table = Json::Parse(text.str());
    const MergeCardAlbumInfo info = Info();
    EXPECT_EQ(table["mergeCardAlbumAlbumDataList"].Items().size(), info.albumInfoList.size());
    const Json::List& cards = table["mergeCardAlbumCardDataList"].Items();
    for (size_t card = 0; card < cards.size(); ++card) {
        // Hold empties the collection each time, so the album's stars are those of this card
        // alone.
        Hold({static_cast<int>(card)});
        ASSERT_EQ(Ask("card/collect", MergeCardAlbumCollectCardRequest{.cardIndex = static_cast<int>(card)}),
                  Error::OK);
        EXPECT_EQ(Info().albumInfoList[Whole(cards[card]["card_album_num"])].albumStar,
                  Whole(cards[card]["card_star"]));
    }
    // The first index past the client's table must be unknown to the server too, or it would have
    // more cards than the client.
    Hold({static_cast<int>(cards.size())});
    EXPECT_EQ(Ask("card/collect", MergeCardAlbumCollectCardRequest{.cardIndex = static_cast<int>(cards.size())}),
              Error::MERGE_CARD_ALBUM_INVALID_CARD_INDEX_ERROR);
}

}
