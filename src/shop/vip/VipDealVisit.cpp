#include "core/text/StringTableUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/VipDeal.h"
#include "ui/popup/PopupManager.h"
#include "views/PopupView.h"
#include "views/timers/Countdown.h"

namespace Korvane {

namespace {

// What is free at weekends is a pack that may be taken afterwards; the server sends one that is left.
bool IsFreePackLeft() {
    using VipDealV2::Utils::GetDealList;
    return VipDealV2::Utils::GetIsViewed(VipDealKind::FIRST_FORM) &&
           std::ranges::any_of(GetDealList(VipDealKind::FIRST_FORM), [](Blackboard* deal) {
               return BlackboardQueryUtils::ReadValue<bool>(deal, "isFree") &&
                      !BlackboardQueryUtils::ReadValue<bool>(deal, "isSoldOut");
           });
}

}

// The stage of the VIP deal, on which its screens follow each other from the first that the player hasn't seen. When
// the deal ends they close, and he is told.
class VipDealVisit : public PopupView {
    OBJECT(VipDealVisit)

protected:
    void SetUp() override {
        if (end > 0) untilEnd.Start(*this, end, {}, Act<>([this] { closing = CloseShown(); }));
        Visit();
    }
    void OnClose() override {
        BlackboardQueryUtils::StateValue<bool>{"/isSimpleMenuButtons"}.Set(false);
        EventSender::SendGlobalMetaEvent({"OnRefreshVipDeal"});
    }

private:
    Routine Visit() {
        EventSender::SendEvent(GetCaller(), {"StartLoadScene"});
        co_await Seconds(0.2f);
        const bool isV2 = Read<bool>("isVipDealV2"), isEntered = Read<bool>("isEnter");
        bool goesOn = isEntered;
        if (goesOn && isV2 && !Read<bool>("isPayDeal")) goesOn = co_await Show("VIP Free Deal Scene");
        if (goesOn && !Read<bool>("isVipDealShop"))
            goesOn = co_await Show(isV2 ? "VIP Pay Deal Scene" : "VIP Deal Scene");
        if (goesOn) co_await Show(isV2 ? "VIP Pay Deal Shop Scene" : "VIP Deal Shop Scene");
        if (isEntered && IsOver())
            co_await ShowMessage(StringTableUtils::GetGlobalText(
                !isV2 && IsFreePackLeft() ? "VIP_DEAL_IS_OVER_FREE_LEFT" : "VIP_DEAL_IS_OVER"));
        Close();
    }

    bool IsOver() const { return end <= TimeUtils::GetTimeStamp(); }
    Task<bool> Show(const char* scene) {
        if (IsOver()) co_return false;
        shown = OpenPopup(scene);
        co_return !(co_await AnswerOf(shown)).IsNone();
    }

    // Once nothing lies over it. Free cards that are being turned are played to their end, as they are his.
    Routine CloseShown() {
        const auto isAsideOfPlay = [this] {
            auto* const screen = shown ? shown->Get<Popup>() : nullptr;
            const bool isPlaying =
                shown && shown->name == "VIP Free Deal" && VipDealV2::Utils::GetIsViewed(VipDealKind::FREE);
            return screen && !isPlaying && PopupManager::Instance()->Peek() == screen;
        };
        while (!isAsideOfPlay()) co_await NextFrame();
        Ref(shown->Get<PopupView>())->Close();
    }

    const int64_t end = VipDealV2::GetRunningDeal().GetEnd();
    Ref<SceneObject> shown;
    Countdown untilEnd;
    SoleRoutine closing;
};
DESCRIBE(VipDealVisit, PopupView)

}
