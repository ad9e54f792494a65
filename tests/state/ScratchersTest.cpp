/*
 * Follows a scratcher from its redemption to the popups that show the prize. Redeem runs the
 * coroutine against a prepared server answer and returns the callbacks that were called. On
 * success the coins go up and the reward lies on the popup's board, from which the prize lists are
 * filled; on refusal an error text appears instead. The last test checks the prize count of a deal
 * by itself.
 */
#include "app/errors/ErrorPopupHandler.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "meta/scratchers/ScratcherRedeem.h"
#include "net/ServerFixture.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/metagames/PrizeLists.h"
#include "wire/messages/Game.h"
#include "wire/messages/Reward.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

// The string table supplies both the name of a scratcher and the error text, and the error handler
// writes its popup to the main board, where the refusal test reads it.
struct Scratchers : Test::ServerTest {
    Scratchers() {
        SceneObject::Create("Strings").Add<StringTable>(
            [](StringTable& table) { table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>(); });
        auto& owner = SceneObject::Create("Errors").Add<GraphOwner>();
        owner.sceneObject->Add<ErrorPopupHandler>([&](ErrorPopupHandler& handler) {
            handler.handlerOwner = &owner;
            handler.handlerBB = &main;
        });
        StringTableUtils::UpdateString(StringTableType::Global,
                                       {{"COLLECTING_GAME_SCRATCHER_NAME_CASINO_NIGHT", "Casino Night"},
                                        {"ERROR_UNEXPECTED", "oh"},
                                        {"BUTTON_OKAY", "OK"}});
    }
    // Which callbacks have been called when it ends.
    std::string Redeem() {
        std::string told;
        const Routine redeeming =
            RedeemCollectingGameScratcherCoroutine(popup, 3, [&] { told += "success;"; }, [&] { told += "failure;"; });
        redeeming.Start();
        // The callbacks write into a local string, so the frames run until the routine has ended
        // and the string can be returned.
        EXPECT_TRUE(RunFramesUntil(world, [&] { return !redeeming.IsRunning(); }));
        return told;
    }

    Blackboard* const popup = BlackboardUtils::CreateBlackboard("Popup");
};

}

TEST_F(Scratchers, BringTheirPrize) {
    BlackboardUtils::GetOrCreateBlackboard(&main, "me")->SetValue("credit", int64_t{1000});
    RewardResultScratcher prize;
    prize.credit = 500;
    prize.bigWinType = ScratcherBigWinType::MEGA;
    prize.scratcherName = ScratcherName::CASINO_NIGHT;
    CollectingGameScratcherRedeemResponse response;
    response.error = Error::OK;
    response.rewardResult = RewardResult();
    response.rewardResult->rewardType = RewardType::SCRATCHER;
    response.rewardResult->rewardResult = prize;
    Answer("/api/v0/collecting_game/scratcher/redeem", {200, response.Serialize()});
    // The exact string also shows that success was called once and failure not at all.
    EXPECT_EQ(Redeem(), "success;");
    EXPECT_EQ(GetMyCoin(), 1500);

    // The popup of the total goes on with the lists of this one.
    Blackboard* const total = BlackboardUtils::CreateBlackboard("Total");
    // The redemption left its result on the popup's board under this name; this call turns it into
    // the popup's lists, and the next one passes them on to the total.
    SetScratcherPrizeInfoFromRewardResult(popup, ReadValue<Ref<Blackboard>>(popup, "_scratcherRewardResult"));
    SetScratcherTotalResultPopupInfo(total, popup, nullptr, false);
    ASSERT_EQ(ReadValue<List<int64_t>>(popup, "_prizeList").size(), 2u);
    // The lists run in parallel: index 1 gives the amount, name and win type of the same prize.
    // The name is the text found in the string table, not the enum's own.
    EXPECT_EQ(ReadValue<List<int64_t>>(total, "_prizeList")[1], 500);
    EXPECT_EQ(ReadValue<List<std::string>>(total, "_scratcherNameList")[1], "Casino Night");
    EXPECT_EQ(ReadValue<List<int>>(total, "_winTypeList")[1], static_cast<int>(ScratcherBigWinType::MEGA));
    ClearScratcherPrizeInfo(total);
    SetScratcherPrizeInfo(total, popup, true);
    EXPECT_TRUE(ReadValue<List<int64_t>>(total, "_prizeList").empty());

    Destroy(*popup->sceneObject);  // before the answer comes
    Answer("/api/v0/collecting_game/scratcher/redeem", {200, response.Serialize()});
    // Without the popup the redemption still ends in success and the prize still counts: 1500 +
    // 500.
    EXPECT_EQ(Redeem(), "success;");
    EXPECT_EQ(GetMyCoin(), 2000);
}

TEST_F(Scratchers, EndWhenTheServerRefuses) {
    CollectingGameScratcherRedeemResponse refusal;
    refusal.error = Error::INTERNAL_ERROR;
    // The transport succeeds with status 200; it is the error in the body that makes this a
    // refusal.
    Answer("/api/v0/collecting_game/scratcher/redeem", {200, refusal.Serialize()});
    EXPECT_EQ(Redeem(), "failure;");
    EXPECT_EQ(ReadValue<std::string>(&main, "popupText"), "oh");
    EXPECT_FALSE(popup->GetVariable("_scratcherRewardResult"));
}

TEST_F(Scratchers, ADealCountsItsPrizes) {
    // A board on which nothing has been set counts as 0, so no preparation is needed before the
    // first prize.
    EXPECT_EQ(GetHogDealTotalPrizeCount(popup), 0);
    AddHogDealTotalPrizeInfo(popup, 100, HogDealJackpotType::NONE);
    AddHogDealTotalPrizeInfo(popup, 200, HogDealJackpotType::BIG);
    EXPECT_EQ(GetHogDealTotalPrizeCount(popup), 2);
    ClearHogDealTotalPrizeInfo(popup);
    EXPECT_EQ(GetHogDealTotalPrizeCount(popup), 0);
}
