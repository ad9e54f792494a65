/*
 * Takes a coupon code from a meta event through the server call to a popup and a closing event.
 * Redeem drives the three coroutines: RedeemCoroutine asks the server and leaves its outcome in
 * the blackboard, then either the rewards or the refusal are shown from there. The blackboard is
 * the link between these steps, so the outcome must be written before the showing begins. The
 * closing event goes out last, after the player has dealt with what was shown.
 */
#include "copiers/ClientAPI2Blackboard.h"
#include "core/host/Analytics.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/rewards/Rewards.h"
#include "views/PopupView.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Shop.h"

namespace Korvane {

using ClientModels::Error;

// Redeems the code of each "RedeemCoupon", shows what has come of it, and tells everyone how that has ended.
class MetaSystemCouponController : public WeakComponentSingleton<MetaSystemCouponController, View> {
    OBJECT(MetaSystemCouponController)

    // Leaves "error" in its blackboard, UNKNOWN after a success, and "rewardResultList".
    Task<bool> RedeemCoroutine(std::string code) {
        // Written ahead of the check below, because an empty code returns without asking the
        // server. Redeem then reads this error, and the player sees POPUP_COUPON_WRONG.
        Write("error", Error::NOT_EXIST_COUPON_CODE_ERROR);
        if (code.empty()) co_return false;
        const auto take = [](const auto& answer) { BlackboardQueryUtils::ApplyRewardResult(answer.rewardResultList); };
        const auto answer = co_await Ask(KorvaneClientAPI::CouponRedeem, {.code = code},
                                         {.refusals = GetExpected(), .unlisted = Unlisted::GoOn, .apply = take});
        Write("error", answer.error.errorCode);
        if (answer) {
            // The list of an earlier coupon is removed first, so that GetRewards finds the rewards
            // of this one alone.
            BlackboardUtils::DestroyBlackboardList(&Board(), "rewardResultList");
            ClientAPI2Blackboard::SerializeList(&Board(), "rewardResultList", answer->rewardResultList);
        }
        // Sent for refusals as well as successes. The error code stays an empty Value after a
        // success.
        Analytics::CustomEvent("client_use_coupon",
                               Dictionary<std::string, Value>{
                                   {"input_string", code},
                                   {"status", answer ? "SUCCESS" : "FAIL"},
                                   {"error_code", answer ? Value() : Value(Value(answer.error.errorCode).Text())}});
        co_return bool(answer);
    }

    Routine ShowRewardsCoroutine() {
        co_await PopupView::AnswerOf(
            MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, GetRewards(), false));
        co_await MetaCommonRewardUtils::CheckTierUpCoroutine(sceneObject);
        EventSender::SendGlobalMetaEvent({"OnRedeemSuccess"});
    }

    Routine RedeemFailureCoroutine(Error error) {
        // Errors of the session get no message here, but the event below still goes out, since the
        // popup for entering codes waits for it to come back.
        if (!GlobalErrorHandler::IsOfSession(error))
            co_await ShowMessage(StringTableUtils::GetGlobalText(GetRefusalKey(error)));
        EventSender::SendGlobalMetaEvent({"OnRedeemFailure"});
    }

protected:
    void SetUp() override {
        OnMetaEvent("RedeemCoupon", [this](const EventData& event) { Redeem(event.value.To<std::string>()); });
    }

private:
    Routine Redeem(std::string code) {
        if (co_await RedeemCoroutine(code)) co_await ShowRewardsCoroutine();
        else co_await RedeemFailureCoroutine(Read<Error>("error"));
    }

    BlackboardList GetRewards() const { return Read<BlackboardList>("rewardResultList", {}); }

    // Serves two ends: GetExpected hands these errors to the request, and GetRefusalKey picks the
    // text. A new row therefore changes both. Two errors share POPUP_COUPON_USED.
    static constexpr GlobalErrorHandler::Refusal REFUSALS[] = {
        {Error::ALREADY_USED_COUPON_ERROR, "POPUP_COUPON_USED"},
        {Error::COUPON_CODE_ALREADY_EXIST_ERROR, "POPUP_COUPON_USED"},
        {Error::COUPON_EXPIRED_ERROR, "POPUP_COUPON_EXPIRED"},
        {Error::NOT_EXIST_COUPON_CODE_ERROR, "POPUP_COUPON_WRONG"},
        {Error::NOT_ELIGIBLE_COUPON_ERROR, "POPUP_COUPON_RESTRICTED"},
        {Error::COUPON_COUNT_EXCEEDED_ERROR, "POPUP_COUPON_EXCEEDED"},
        {Error::RATE_LIMIT_EXCEEDED_ERROR, "POPUP_COUPON_EXCESSIVE"}};

    // All without their texts, as RedeemFailureCoroutine tells them.
    static std::vector<GlobalErrorHandler::Refusal> GetExpected() {
        std::vector<GlobalErrorHandler::Refusal> expected;
        for (const auto& refusal : REFUSALS) expected.push_back({refusal.error});
        return expected;
    }

    static const char* GetRefusalKey(Error error) {
        // An error without a row gets the general text. COUPON_EXPIRED_ERROR, for example, is
        // found in the third row and gives POPUP_COUPON_EXPIRED.
        const auto* const found = std::ranges::find(REFUSALS, error, &GlobalErrorHandler::Refusal::error);
        return found == std::end(REFUSALS) ? "POPUP_COUPON_GENERAL" : found->text;
    }
};

DESCRIBE(MetaSystemCouponController, View, OPERATIONS(RedeemCoroutine, ShowRewardsCoroutine, RedeemFailureCoroutine))

}
