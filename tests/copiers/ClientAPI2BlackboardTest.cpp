/*
 * Checks how Serialize turns wire messages into blackboard variables. Plain fields become
 * variables under their own names, nested messages become child boards, and lists of messages
 * become lists of boards, so that a path such as userSyncInfo/credit reaches any depth. Several
 * tests write to the same board twice, because what a second message keeps, replaces or removes
 * matters as much as the first result.
 */
#include "copiers/ClientAPI2Blackboard.h"

#include <gtest/gtest.h>

#include "blackboard/Boards.h"
#include "wire/codec/Errors.h"
#include "wire/messages/Account.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::ClientModels;
using BlackboardUtils::FindVariable;
using ClientAPI2Blackboard::Serialize;

namespace {

struct CopierTest : testing::Test {
    template <class T>
    T Read(std::string_view path) {
        // A variable that is missing fails the test but yields an empty value, so the remaining
        // checks still run.
        const auto found = FindVariable<T>(&bb, path);
        EXPECT_TRUE(found) << path;
        return found ? *found : T();
    }
    bool Has(std::string_view path) { return FindVariable(&bb, path); }

    Boards boards;
    // Bound to a child of boards.main, so boards has to be declared before it.
    Blackboard& bb = *BlackboardUtils::GetOrCreateBlackboard(&boards.main, "response");
};

RewardInfo Gems(int64_t gem) {
    RewardInfoValueGem value;
    value.gem = gem;
    RewardInfo reward;
    reward.type = RewardType::GEM;
    reward.value = value;
    reward.inboxInfo = true;
    return reward;
}

}

TEST_F(CopierTest, WritesEachFieldUnderItsNameAndType) {
    SlotSpinResponseV3 spin;
    spin.error = Error::OK;
    spin.common = CommonResponse();
    spin.common->blockseq = 7;
    spin.common->ongoingEventIdList = {3, 4};
    spin.userSyncInfo = UserSyncInfo();
    // Too large for 32 bits, so a field narrowed on its way would show.
    spin.userSyncInfo->credit = 5'000'000'000;
    spin.contents = "{}";
    spin.featureUnlockList = {LockedFeatureType::CLUB};
    Serialize(&bb, spin);

    EXPECT_EQ(Read<Error>("error"), Error::OK);
    EXPECT_EQ(Read<uint32_t>("common/blockseq"), 7u);
    EXPECT_EQ(Read<List<int>>("common/ongoingEventIdList"), spin.common->ongoingEventIdList) << "shared, not copied";
    EXPECT_EQ(Read<int64_t>("userSyncInfo/credit"), 5'000'000'000);
    EXPECT_EQ(Read<std::string>("contents"), "{}");
    EXPECT_EQ(Read<List<LockedFeatureType>>("featureUnlockList")[0], LockedFeatureType::CLUB);
    EXPECT_EQ(TypeOf<Error>().Text(&spin.error), "OK");
    EXPECT_FALSE(Has("tournamentInfo"));

    // The next answer comes into the same children; what it doesn't bring goes.
    const auto before = Read<Ref<Blackboard>>("userSyncInfo");
    spin.userSyncInfo->credit = 1;
    // An emptied nested message takes its child board away, while userSyncInfo, still set, keeps
    // the same board and gets only a new value.
    spin.common = {};
    Serialize(&bb, spin);
    EXPECT_EQ(Read<Ref<Blackboard>>("userSyncInfo"), before);
    EXPECT_EQ(Read<int64_t>("userSyncInfo/credit"), 1);
    EXPECT_FALSE(Has("common"));

    // Serializing an empty nested message by itself changes nothing on the board, unlike an empty
    // field inside a message.
    Serialize(&bb, Nested<UserSyncInfo>());
    EXPECT_EQ(Read<int64_t>("userSyncInfo/credit"), 1);
}

TEST_F(CopierTest, MakesListsAnew) {
    RewardInfoWithIsClaimedV2 rewards;
    rewards.rewardList.push_back(Gems(10));
    rewards.rewardList.push_back(Gems(20));
    Serialize(&bb, rewards);
    EXPECT_EQ(Read<int64_t>("rewardList/1/gem"), 20);
    EXPECT_EQ(Read<BlackboardList>("rewardList")[0]->sceneObject->name, "RewardInfo");
    const auto first = Read<BlackboardList>("rewardList")[0];

    rewards.rewardList = {};
    Serialize(&bb, rewards);
    EXPECT_TRUE(Read<BlackboardList>("rewardList").empty());
    // The boards of the old list are destroyed with the next frame, not at once, so the reference
    // is checked only after one has run.
    boards.world.Frame(0);
    EXPECT_FALSE(first);
}

TEST_F(CopierTest, PutsTheMemberOfAUnionBesideItsSelector) {
    // The fields of the union's member land directly beside type, without a board named value
    // between them.
    Serialize(&bb, Gems(30));
    EXPECT_EQ(Read<RewardType>("type"), RewardType::GEM);
    EXPECT_EQ(Read<int64_t>("gem"), 30);
    EXPECT_TRUE(Read<bool>("inboxInfo"));
    EXPECT_FALSE(Has("value"));

    // A kind without a member, and one whose member is of another class.
    RewardInfo reward;
    reward.type = RewardType::BINGO_RUSH_TOKEN;
    Serialize(&bb, reward);
    EXPECT_EQ(Read<RewardType>("type"), RewardType::BINGO_RUSH_TOKEN);
    EXPECT_FALSE(Read<bool>("inboxInfo"));
    reward = Gems(40);
    // The value still holds gems, so it no longer fits the type. The throw comes after type is
    // written but before inboxInfo, which therefore keeps the false of the previous reward instead
    // of this one's true.
    reward.type = RewardType::CREDIT;
    EXPECT_THROW(Serialize(&bb, reward), WireError);
    EXPECT_EQ(Read<RewardType>("type"), RewardType::CREDIT);
    EXPECT_FALSE(Read<bool>("inboxInfo")) << "what follows the union isn't written";
}

TEST_F(CopierTest, WritesMapsOfMessagesAsChildren) {
    LobbyResponseV8 lobby;
    JackpotInfo jackpot;
    jackpot.current = 9;
    lobby.metaJackpotInfoDict["DAILY_BONUS"].push_back(jackpot);
    ExtraBetInfo bets;
    bets.useForcedExtraBet = true;
    lobby.extraBetInfoDict[12] = bets;
    lobby.winxNumeratorDict[3] = 4;
    Serialize(&bb, lobby);
    // Each key becomes a child board, number keys as text. A list under a key sits one step
    // deeper, in value, while a map of plain numbers stays a Dictionary.
    EXPECT_EQ(Read<int64_t>("metaJackpotInfoDict/DAILY_BONUS/value/0/current"), 9);
    EXPECT_TRUE(Read<bool>("extraBetInfoDict/12/useForcedExtraBet"));
    EXPECT_EQ((Read<Dictionary<int, int64_t>>("winxNumeratorDict")[3]), 4);
}

TEST_F(CopierTest, LeavesPicturesOut) {
    UploadImageRequest request;
    request.screenshot = "PNG";
    Serialize(&bb, request);
    // Counting the variables would catch the picture under any name.
    EXPECT_EQ(bb.GetVariables().size(), 2u);
}
