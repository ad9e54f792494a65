/*
 * Redeems what an action brings: a reward, a ticket, a tier, a survey's coins, a place in a group
 * or the form for a status match. Claim picks a routine by the action's type, starts it and
 * returns without waiting. Each routine asks the server through Ask, which is given the known
 * refusals and told to tell the player of unlisted errors as well. What a success changes in the
 * player's state happens in the apply callback, before the routine shows its result. The VIP
 * survey is the exception, as it only opens a web page.
 */
#include "shop/iam/Claims.h"

#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "engine/text/Encoding.h"
#include "net/KorvaneClientAPI.h"
#include "shop/iam/FollowUps.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/inbox/Inbox.h"
#include "state/rewards/Rewards.h"
#include "state/rules/TierUtils.h"
#include "views/PopupView.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Account.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Shop.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;
using ClientModels::ActionType;
using ClientModels::Error;

namespace {

// A code that the server doesn't know is most often one of an old link.
constexpr GlobalErrorHandler::Refusal IS_GONE{Error::INVALID_PARAM_FORMAT_ERROR, "POPUP_FCFS_FAIL_EXPIRE_TEXT"};

Routine RedeemReward(Ref<SceneObject> owner, std::string id) {
    const auto answer = co_await Ask(
        KorvaneClientAPI::RedeemActionRewardRequest, {.actionRewardId = id},
        {.refusals = {{Error::ALREADY_REDEEMED_ACTION_REWARD_ERROR, "POPUP_FCFS_FAIL_ALREADY_USED_TEXT"}, IS_GONE},
         .unlisted = Unlisted::Tell,
         .apply = [](const auto& redeemed) { ApplyRewardResult(redeemed.rewardResultList); }});
    if (!answer) co_return;
    // The popup takes its rewards as a blackboard list, so the answer is first written into a
    // blackboard of its own.
    Blackboard* const board = BlackboardUtils::CreateBlackboard("claim");
    ClientAPI2Blackboard::SerializeList(board, "rewardResultList", answer->rewardResultList);
    co_await PopupView::AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(
        owner, board->GetValue<BlackboardList>("rewardResultList"), false));
}

Routine UseTicket(int64_t id, std::string uri) {
    // Puts the title and the reason into one text, because this popup is given a single message
    // and a button.
    const auto tell = [](const char* title, const char* text) {
        using StringTableUtils::GetGlobalText;
        GlobalErrorHandler::OpenErrorOKPopup(GetGlobalText(title) + "\n" + GetGlobalText(text),
                                             GetGlobalText("BUTTON_OK"), nullptr);
    };
    // One table serves twice: its errors become the refusals for Ask, and its texts are looked up
    // after the answer. A missing ticket and an expired one share a text.
    constexpr std::pair<Error, const char*> REASONS[] = {
        {Error::NOT_EXIST_FCFS_TICKET_ERROR, "POPUP_FCFS_FAIL_EXPIRE_TEXT"},
        {Error::FCFS_TICKET_EXPIRED_ERROR, "POPUP_FCFS_FAIL_EXPIRE_TEXT"},
        {Error::NOT_ELIGIBLE_FCFS_TICKET_ERROR, "POPUP_FCFS_FAIL_NOT_ELIGIBLE_TEXT"},
        {Error::ALREADY_USED_FCFS_TICKET_ERROR, "POPUP_FCFS_FAIL_ALREADY_USED_TEXT"}};
    std::vector<GlobalErrorHandler::Refusal> refusals;
    // Pushed without a text, unlike the refusals of the other routines, because the message with
    // its title is put together below.
    for (const auto& [error, text] : REASONS) refusals.push_back({error});
    const auto answer = co_await Ask(KorvaneClientAPI::UseFCFSTicket, {.fcfsTicketId = id, .deeplinkUrl = uri},
                                     {.refusals = refusals, .unlisted = Unlisted::Tell});
    if (answer) tell("POPUP_FCFS_SUCCESS_TITLE", "POPUP_FCFS_SUCCESS_TEXT");
    // An error outside the table matches no row here. Ask has been told to speak of that one
    // itself, through Unlisted::Tell.
    for (const auto& [error, text] : REASONS)
        if (answer.error.errorCode == error) tell("POPUP_FCFS_FAIL_TITLE", text);
}

Routine MatchTier(std::string code) {
    const auto answer =
        co_await Ask(KorvaneClientAPI::TierMatchOfferClaimRequest, {.matchCode = code},
                     {.refusals = {{Error::ALREADY_TIER_MATCHED_CODE_ERROR, "POPUP_FCFS_FAIL_ALREADY_USED_TEXT"},
                                   {Error::EXPIRED_TIER_MATCH_CODE_ERROR, "POPUP_FCFS_FAIL_EXPIRE_TEXT"},
                                   {Error::INVALID_TIER_MATCH_CODE_ERROR, "POPUP_FCFS_FAIL_NOT_ELIGIBLE_TEXT"}},
                      .unlisted = Unlisted::Tell,
                      .apply = [](const auto& offer) {
                          // The answer brings the inbox as well as the user's new state, and both
                          // are taken over before the alert names the new tier.
                          UpdateInboxItemList(offer.inboxList);
                          TakeUserSync(offer);
                      }});
    if (!answer) co_return;
    // Cleared only after Ask has returned, and so after apply has taken in the user's new state.
    TierUtils::IsTierNew.Set(false);  // it is told here
    GlobalErrorHandler::OpenAlertPopup("POPUP_TIER_MATCH_SUCCESS", answer->currentTier);
}

Routine EndSurvey(std::string hash) {
    const auto answer =
        co_await Ask(KorvaneClientAPI::SurveyRequest, {.surveyHash = hash},
                     {.refusals = {{Error::ALREADY_CLAIMED_SURVEY_ERROR, "POPUP_FCFS_FAIL_ALREADY_USED_TEXT"}, IS_GONE},
                      .unlisted = Unlisted::Tell,
                      .apply = [](const auto& survey) { AddCoins(survey.rewardCredit); }});
    if (answer) GlobalErrorHandler::OpenAlertPopup("POPUP_SURVEY_SUCCESS", answer->rewardCredit);
}

Routine JoinGroup(int id) {
    const auto answer =
        co_await Ask(KorvaneClientAPI::RegisterUserGroup, {.userGroupId = id},
                     {.refusals = {{Error::ALREADY_EXIST_IN_USER_GROUP_ERROR, "POPUP_REGIST_GROUP_ALREADY"}, IS_GONE},
                      .unlisted = Unlisted::Tell});
    if (answer) GlobalErrorHandler::OpenAlertPopup("POPUP_REGIST_GROUP_SUCCESS");
}

Routine AllowStatusMatch(Ref<SceneObject> owner, int id) {
    const auto answer =
        co_await Ask(KorvaneClientAPI::StatusMatchEnable, {.deeplinkId = id}, {.unlisted = Unlisted::Tell});
    // An answer alone isn't enough: its success flag has to be set before the application form
    // opens. The form is started and not awaited.
    if (answer && answer->success) OpenPopupCoroutine(owner, ClientModels::ActionOpenPopupType::STATUS_MATCH).Start();
}

}

// True means that the type is known and its routine has been started, not that the claim has
// succeeded. The values are read from the action before Start, so the routines, except for the
// owner, hold copies and don't depend on the action.
bool Claim(SceneObject* owner, Blackboard* action) {
    const auto text = [&](const char* name) { return ReadValue<std::string>(action, name); };
    switch (ReadValue(action, "type", ActionType::NONE)) {
    case ActionType::REDEEM_ACTION_REWARD: RedeemReward(owner, text("actionRewardId")).Start(); return true;
    case ActionType::USE_FCFS_TICKET:
        UseTicket(ReadValue<int64_t>(action, "fcfsTicketId"), text("uri")).Start();
        return true;
    case ActionType::TIER_MATCH: MatchTier(text("matchCode")).Start(); return true;
    case ActionType::SURVEY: EndSurvey(text("hash")).Start(); return true;
    case ActionType::REGISTER_USER_GROUP: JoinGroup(ReadValue<int>(action, "id")).Start(); return true;
    case ActionType::ENABLE_STATUS_MATCH:
        AllowStatusMatch(owner, ReadValue<int>(action, "deeplinkId")).Start();
        return true;
    case ActionType::VIP_SURVEY:
        // Nothing is asked of the server here. The user's id is escaped so that a character like
        // "&" in it can't split the query.
        NativeHelper::OpenUrl(text("surveyUrl") + "?user_id=" + EscapeUrl(GetMyUserId()));
        return true;
    default: return false;
    }
}

}
