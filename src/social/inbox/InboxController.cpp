/*
 * Runs the inbox popup: it loads the entries, lists them, and collects all coins or buys on
 * request. Every path that changes the entries goes through Relist, which rebuilds the rows and
 * then refreshes the button area and tells the rest of the game. The rect controller serves as a
 * common lock: taking a letter, reloading and collecting all wait for it or give way to it, so
 * that the rows don't change under a running action. Whoever switches the interaction off has to
 * switch it on again at the end.
 */
#include "app/messages/IAMRouter.h"
#include "app/popup/ShopScene.h"
#include "app/requests/InboxUtils.h"
#include "blackboard/MainBlackboard.h"
#include "net/KorvaneClientAPI.h"
#include "social/inbox/InboxRectController.h"
#include "social/inbox/Recycling_InboxItems.h"
#include "state/UserSync.h"
#include "state/inbox/Inbox.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "wire/messages/Common.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

// The inbox's popup: its list, and the button that collects all the coins in it at once.
class InboxController : public PopupView {
    OBJECT(InboxController)

    Ref<Recycling_InboxItems> list;
    Ref<InboxRectController> rectController;

protected:
    void SetUp() override {
        // A row's click goes to the rect controller, which takes the letter.
        list->onAccept = [lock = rectController](int row) { lock->OnAcceptCoroutine(row); };
        OnClick("Button Area/Button Collect All", &InboxController::InboxCollectAllCoroutine);
        OnClick("Information/Button Purchase", &InboxController::OnClickBuy);
        OnEvent("RefreshInboxItem", &InboxController::RefreshInbox);
        OnEvent("ReloadInbox", &InboxController::ReloadInboxCoroutine);
        FollowChanges([this] { following = ShowNewAmounts(); });
        InitCoroutine();
    }

    void OnClose() override {
        // The answer is stored on the main blackboard and not on the popup's own, so it is removed
        // here by hand.
        BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), "inboxResponse");
        IAMRouter::Instance()->TriggerIAM(InAppMessageTriggerType::CLOSE_INBOX);
    }

private:
    // Both values lie in the shared state and are read anew at each use, as a request in between
    // may change them.
    static constexpr StateValue<int64_t> COLLECT_ALL_CREDIT{"/collectAllCredit"};
    static constexpr StateValue<bool> COLLECT_ALL_ENABLED{"/collectAllEnabled"};

    Routine InitCoroutine() {
        co_await RequestInboxListCoroutine(false);  // the spinner tells of it
        SetActive("Spinner", false);
        // The player may have closed the popup during the request. Then neither the hint nor the
        // message for entering may come.
        if (IsClosed()) co_return;
        // There are coins to collect but the button is still locked, so the hint on how to open it
        // is shown without a click.
        if (COLLECT_ALL_CREDIT() > 0 && !COLLECT_ALL_ENABLED()) ShowInformation();
        IAMRouter::Instance()->TriggerIAM(InAppMessageTriggerType::ENTER_INBOX);
    }

    // The rows go with their entries, in the same moment.
    Routine RequestInboxListCoroutine(bool showsLoading = true) {
        co_await InboxUtils::Load(Act<>(&InboxController::Relist), showsLoading);
    }

    void Relist() {
        // Goes first, because RefreshInbox reads the number of rows to decide whether the inbox is
        // empty.
        list->CreateItemList();
        RefreshInbox();
    }

    // Not under a letter that is being taken.
    Routine ShowNewAmounts() {
        while (!rectController->IsAcceptable()) co_await NextFrame();
        // Goes before Relist, so that the button is drawn after the update of the amount.
        UpdateCollectAllCredit();
        Relist();
    }

    // Waits until no other action holds the rows, then holds them itself for the length of the
    // request.
    Routine ReloadInboxCoroutine() {
        while (!rectController->IsAcceptable()) co_await NextFrame();
        rectController->SetRectInteraction(false);
        co_await RequestInboxListCoroutine();
        rectController->SetRectInteraction(true);
    }

    // Brings everything around the list in line with the state. With a credit of 5000 that isn't
    // enabled, the button shows in gray with the locked text and the amount; with a credit of 0,
    // the button and its information are both hidden.
    void RefreshInbox() {
        SetActive("Inbox Empty", list->GetItemCount() == 0);
        const int64_t credit = COLLECT_ALL_CREDIT();
        const bool isEnabled = COLLECT_ALL_ENABLED();
        SetActive("Button Area", credit > 0);
        SetActive("Information", credit > 0);
        const Element button = Find("Button Area/Button Collect All");
        button.Find("Base Green").SetActive(isEnabled);
        button.Find("Base Gray").SetActive(!isEnabled);
        button.Find("Text 02").SetGlobalText(
            isEnabled ? "BUTTON_COLLECT_ALL_COIN_COLLECT" : "BUTTON_COLLECT_ALL_COIN_LOCKED", credit);
        // InboxButton listens to this for the number on its badge.
        EventSender::SendGlobalMetaEvent({"OnInboxChanged"});
    }

    void ShowInformation() const { Find("Information").Get<Animator>()->SetTrigger("Appear"); }

    Routine InboxCollectAllCoroutine() {
        if (!rectController->IsAcceptable()) co_return;
        // A click on the locked button sends no request and only shows the hint.
        if (!COLLECT_ALL_ENABLED()) co_return ShowInformation();
        rectController->SetRectInteraction(false);
        // Stays at -1 if the request fails, and no letter is then opened at the end.
        int delivery = -1;
        if (co_await Ask(KorvaneClientAPI::InboxCollectAllRequest, {.maxInboxId = GetMaxInboxId()},
                         {.apply = TakeUserSync})) {
            CoinShower::Start(*Find("Button Area").GetObject());
            // The list is loaded before FindRow below, since a row number is good only for the
            // list that it was found in.
            co_await RequestInboxListCoroutine();
            co_await Seconds(0.6f);
            co_await IAMRouter::ShowMessages(this, InAppMessageTriggerType::CLICK_ACTIVATED_COLLECT_ALL);
            delivery = list->FindRow([](Blackboard* entry) { return ReadValue<bool>(entry, "isDailyDelivery"); });
        }
        // Also reached after a failed request, or the rows would stay locked.
        rectController->SetRectInteraction(true);
        // It comes with a popup of its own, and so isn't among the plain coins.
        if (delivery >= 0) co_await rectController->OnAcceptCoroutine(delivery);
    }

    // Any purchase opens the button.
    Routine OnClickBuy() {
        // The shop opens only if no message was shown in its place. The inbox is reloaded after
        // either.
        if (!co_await IAMRouter::ShowMessages(this, InAppMessageTriggerType::CLICK_COLLECT_ALL_TOOLTIP_INBOX))
            co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine({.caller = sceneObject});
        co_await ReloadInboxCoroutine();
    }

    // Holds the run of ShowNewAmounts that the latest change has started.
    SoleRoutine following;
};
DESCRIBE(InboxController, PopupView, FIELDS(list, rectController))

}
