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
        Write("error", Error::NOT_EXIST_COUPON_CODE_ERROR);
        if (code.empty()) co_return false;
        const auto take = [](const auto& answer) { BlackboardQueryUtils::ApplyRewardResult(answer.rewardResultList); };
        const auto answer =
            co_await Ask(KorvaneClientAPI::CouponRedeem, {.code = code}, {.explainsErrors = true, .apply = take});
        Write("error", answer.error.errorCode);
        if (answer) {
            BlackboardUtils::DestroyBlackboardList(&Board(), "rewardResultList");
            ClientAPI2Blackboard::SerializeList(&Board(), "rewardResultList", answer->rewardResultList);
        }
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
        EventSender::SendGlobalMetaEvent({"OnRedeemSuccess"});
    }

    Routine RedeemFailureCoroutine(Error error) {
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

    static const char* GetRefusalKey(Error error) {
        switch (error) {
        case Error::ALREADY_USED_COUPON_ERROR:
        case Error::COUPON_CODE_ALREADY_EXIST_ERROR: return "POPUP_COUPON_USED";
        case Error::COUPON_EXPIRED_ERROR: return "POPUP_COUPON_EXPIRED";
        case Error::NOT_EXIST_COUPON_CODE_ERROR: return "POPUP_COUPON_WRONG";
        case Error::NOT_ELIGIBLE_COUPON_ERROR: return "POPUP_COUPON_RESTRICTED";
        case Error::COUPON_COUNT_EXCEEDED_ERROR: return "POPUP_COUPON_EXCEEDED";
        case Error::RATE_LIMIT_EXCEEDED_ERROR: return "POPUP_COUPON_EXCESSIVE";
        default: return "POPUP_COUPON_GENERAL";
        }
    }
};

DESCRIBE(MetaSystemCouponController, View, OPERATIONS(RedeemCoroutine, ShowRewardsCoroutine, RedeemFailureCoroutine))

}
