/*
 * Loads the season pass, claims its rewards and reports its videos on behalf of graphs. The claims
 * go through Collect and the two requests about videos and free points through Succeed; both
 * helpers put the outcome into a variable and let the task itself succeed. A graph therefore has
 * to test that variable after these actions, while a failed load of the pass does fail its task.
 */
#include "meta/season_pass/SeasonPass.h"
#include "meta/season_pass/SeasonPassStep.h"
#include "state/metagames/SeasonPass.h"
#include "tasks/ViewTask.h"

// The season pass that is an event, for graphs that show it. What a claim gives is the player's when its answer comes.
namespace Korvane::MetaTasks {

namespace {

const SeasonPass& GetPass() { return SeasonPass::Of(MetaGameType::SEASON_PASS); }

// The results are lists of the agent's blackboard.
Task<bool> Collect(Ref<Blackboard> agent, Task<std::optional<SeasonPassRewards>> request, Out<bool> success,
                   Out<BlackboardList> results) {
    // Cleared before the wait, so that a graph that looks meanwhile does not take an earlier
    // success for this one.
    success = false;
    const auto rewards = co_await request;
    if (!rewards) co_return true;
    success = true;
    // The agent is tested after the wait, since it may be gone by then. The claim still counts as
    // a success, but there is no blackboard left to take the results.
    if (!agent) co_return true;
    rewards->CopyTo(agent);
    results = ReadValue<BlackboardList>(agent, "free");
    co_return true;
}
// Refusals are part of the game: only the variable tells of them.
Task<bool> Succeed(Task<bool> request, Out<bool> success) {
    success = false;
    const bool isDone = co_await request;
    success = isDone;
    co_return true;
}

}

ACTION(RequestSeasonPassInfo, "Request Season Pass Info", Out<List<Text>> saveAsImageUrlList)->Task<bool> {
    if (!co_await GetPass().Load()) co_return false;
    auto pictures = List<Text>::Empty();
    // Pictures without an address are left out, so a position in the list does not tell which
    // picture it is.
    for (const char* const key : {"iconBigImageUrl", "iconSmallImageUrl", "pointIconImageUrl", "titleImageUrl",
                                  "backgroundImageUrl", "decorationLeftImageUrl", "decorationRightImageUrl"})
        if (const Text address = ReadValue<Text>(GetPass().getBoard(), key); !address.empty())
            pictures.push_back(address);
    saveAsImageUrlList = pictures;
    co_return true;
};

// The object is one side of a level.
ACTION(RequestCollectSeasonPassReward, "Request Collect Season Pass Reward", ObjectRef rewardCellObj,
       Out<bool> saveAsSuccess, Out<BlackboardList> saveAsRewardResultList)
    ->Task<bool> {
    saveAsSuccess = false;
    // The level comes from the step above the object in the scene. An object outside a step claims
    // nothing: the task ends well and success stays false.
    const Ref step = rewardCellObj ? rewardCellObj->GetAbove<SeasonPassStep>() : nullptr;
    if (!step) co_return true;
    // The name of the object tells the side, so renaming it in the scene would turn a paid claim
    // into an unpaid one.
    const bool isPaid = rewardCellObj->name == "Vivo Dizu Rewards";
    co_return co_await Collect(self.board, GetPass().Claim(step->GetLevel(), isPaid), saveAsSuccess,
                               saveAsRewardResultList);
};

ACTION(RequestCollectAllSeasonPassReward, "Request Collect All Season Pass Reward", Out<bool> saveAsSuccess,
       Out<BlackboardList> saveAsRewardResultList)
    ->Task<bool> {
    co_await Collect(self.board, GetPass().ClaimAll(), saveAsSuccess, saveAsRewardResultList);
    // A refused claim leaves the earlier "rewardResultList" in place.
    if (saveAsSuccess.Get() && self.board)
        BlackboardUtils::SetOrCreateValue(self.board, "rewardResultList",
                                          ReadValue<BlackboardList>(self.board, "free"));
    co_return true;
};

ACTION(RequestSeasonPassAdsView, "Request Season Pass Ads View", Out<bool> saveAsSuccess, Out<int64_t> saveAsAdPoint) {
    // Read before the request is made, so these are the points as the pass offered them before the
    // answer. They are written even if the request is refused.
    saveAsAdPoint = ReadValue<int64_t>(GetPass().getBoard(), "adsFreePoint");
    return Succeed(GetPass().ReportVideo(), saveAsSuccess);
};

ACTION(RequestSeasonPassAdsClaim, "Request Season Pass Ads Claim", Out<bool> saveAsSuccess) {
    return Succeed(GetPass().ClaimFreePoints(), saveAsSuccess);
};

}
