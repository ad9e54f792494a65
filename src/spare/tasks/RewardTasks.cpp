/*
 * Shows what the player has been given: one action runs the result popup to its end, one prepares
 * a list of results and the texts around it, and one fills a single cell. The list action writes
 * the scene into each result and the cell action reads it back from there, so a cell filled
 * without that step works with the default scene.
 */
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "views/rewards/RewardCell.h"
#include "views/rewards/RewardPopups.h"

namespace Korvane::MetaTasks {

ACTION(OpenRewardResultPopupAsync, "Open Reward Result Popup Async", RewardType rewardType)->Routine {
    co_await MetaCommonRewardUtils::RewardResultProcessCoroutine(self.sceneObject, rewardType, true);
};

// What only others get needs no collecting.
ACTION(GetCommonRewardListInfoBB, "", BlackboardList rewardResultList, Out<Text> buttonTextKey, Out<Text> titleText) {
    buttonTextKey = "BUTTON_OK";
    for (Blackboard* const result : rewardResultList) {
        BlackboardUtils::SetOrCreateValue(result, "rewardCheckScene",
                                          ReadValue(self.board, "rewardCheckScene", RewardCheckScene::DEFAULT));
        const auto type = ReadValue(result, "rewardType", RewardType::UNKNOWN);
        // One reward of another type is enough to change the button; with an empty list it stays
        // at OK.
        if (type != RewardType::SOCIAL_CREDIT && type != RewardType::CLUB_CREDIT) buttonTextKey = "BUTTON_COLLECT";
    }
    // The first result names the popup for the whole list. Without a title there, titleText keeps
    // its value.
    if (const Text title = ReadValue<Text>(ItemAt(rewardResultList, 0), "title"); !title.empty()) titleText = title;
};

ACTION(UpdateCommonRewardItem, "Update Common Reward Item", Board rewardResponseInfoBB, bool isMultiline) {
    Blackboard& response = *rewardResponseInfoBB;
    const bool isInbox = response.GetValue<bool>("isSentToInbox"),
               isPromise = isInbox || response.GetValue<bool>("fromLevelUpDash");
    // Results from the inbox or the level-up dash wrap the reward in "rewardInfo" and keep its
    // type under "type". Others are the reward themselves and keep it under "rewardType".
    const Board reward = isPromise ? response.GetValue<Board>("rewardInfo") : rewardResponseInfoBB;
    const auto type = reward->GetValue<RewardType>(isPromise ? "type" : "rewardType");
    const auto scene = ReadValue(&response, "rewardCheckScene", RewardCheckScene::DEFAULT);
    const Element cell = RootOf(self);
    MetaCommonRewardUtils::CommonRewardResultSetter(
        {cell.Find("Image Area"), cell.Find("Text"), isMultiline, &response}, {reward, isInbox, type, scene});

    const bool isTicket =
        type == RewardType::TICKETED_BONUS_TICKET || type == RewardType::TICKETED_BONUS_TICKET_FOR_BOOST;
    // UNKNOWN matches none of the three badges below, so other rewards, and tickets in the
    // level-up dash, get no badge.
    const BonusTag tag = isTicket && scene != RewardCheckScene::LEVEL_UP_DASH
                             ? ReadValue(reward, "tag", BonusTag::UNKNOWN)
                             : BonusTag::UNKNOWN;
    if (tag == BonusTag::BUY_A_BONUS) cell.Find("Buy A Bonus").SetActive(true);
    if (tag == BonusTag::SUPER_BONUS) cell.Find("Super Bonus").SetActive(true);
    if (tag == BonusTag::INSTANT_BONUS) cell.Find("Instant Bonus").SetActive(true);
    if (response.GetValue<bool>("isFromBingo")) cell.Find("Bingo Reward").SetActive(true);
    cell.Find("Check").SetActive(isInbox);
};

}
