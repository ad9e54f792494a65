/*
 * Shows a message of the server and carries out what its buttons ask for. LoadIAM puts the message
 * on the view's board and builds the components from there; a click on one comes back as an event
 * and runs as a single routine, which buys, plays a video or hands the action on. A sale ends in
 * OnSold, which counts it, closes or reloads the view and then plays the ticket. The derived
 * popups add reports, a question and a gem offer before closing, or turn the clicks off.
 */
#include "analytics/ShopEvents.h"
#include "app/ads/VideoAdsController.h"
#include "app/messages/Campaigns.h"
#include "app/messages/IAMRouter.h"
#include "app/messages/MessageRules.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "events/Trigger.h"
#include "net/KorvaneClientAPI.h"
#include "shop/Shop.h"
#include "shop/iam/Actions.h"
#include "shop/iam/IAMUtils.h"
#include "shop/iam/Sales.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/inbox/InAppMessages.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/Shops.h"
#include "views/PopupView.h"
#include "views/rewards/RewardPopups.h"
#include "views/timers/CloseButtonTimer.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Session.h"

namespace Korvane {

namespace {

using namespace BlackboardQueryUtils;
using ClientModels::ActionType;
using ClientModels::InAppMessageTriggerType;
using ClientModels::InAppMessageType;

// One of the server's messages, laid out as the server says, and what its buttons do. As a popup it can be closed once
// its time of lock is over; inside another screen it stays.
class InAppMessageBase : public PopupView, public IamViewer {
    OBJECT(InAppMessageBase)

    void LoadIAM(Blackboard* iamInfo, int64_t endTimestamp, IamContentsType contentsType) override {
        shownAs = contentsType;
        Write("_iamInfo", Ref(iamInfo));
        Write("iamId", ReadValue<int>(iamInfo, "id"));
        type = ReadValue(iamInfo, "type", InAppMessageType::UNKNOWN);
        until = endTimestamp;
        MakeComponents();
        if (!IsPopup()) return ReleaseBackButton();
        if (type == InAppMessageType::TERMS_OF_USE_POPUP) return;
        const int lock = ReadValue<int>(iamInfo, "locktimeSec");
        if (lock < 1) Get<CloseButtonTimer>()->StopTimer();
        else Get<CloseButtonTimer>()->StartTimer(static_cast<float>(lock));
    }

protected:
    void SetUp() override {
        OnEvent("OnClickButton", [this](const EventData& event) {
            const Ref button = Blackboard::Of(*event.value.To<Ref<ContextElement>>()->sceneObject);
            // A click during a running one is dropped, not queued, so two quick taps can't buy
            // twice. A purchase waits for popups and the shop, and `acting` runs until it is
            // through.
            if (!acting.IsRunning()) acting = OnClickButton(button->GetValue<Ref<Blackboard>>("componentBB"));
        });
        FollowChanges([this] {
            if (!repricing.IsRunning()) repricing = ShowNewPrices();
        });
    }

    bool IsPopup() const { return shownAs == IamContentsType::NONE; }
    BiEventUtils::ShownMessage GetReported() const {
        return BiEventUtils::ShownMessage::Of(Read<Ref<Blackboard>>("_iamInfo"),
                                              BiEventUtils::ColumnSource(&Board()).Any("triggerType"),
                                              Read<std::string>("_biBackgroundURL", ""), GetContextId());
    }

    // isPreview has to be set before LoadIAM, which lays out with it. isPurchaseSuccess stays true
    // once something was sold: it stops the rebuild for new prices, spares the question before
    // closing and has the caller marked as purchased.
    bool isPreview = false, isPurchaseSuccess = false;
    InAppMessageType type = InAppMessageType::UNKNOWN;

private:
    // Can run again after LoadIAM, which has kept all that it needs. The objects of the last run
    // are destroyed first, else two layouts would lie on each other.
    void MakeComponents() {
        Blackboard* const iamInfo = Read<Ref<Blackboard>>("_iamInfo");
        for (SceneObject* const component : componentObjList) Destroy(component);
        const auto layout = shownAs == IamContentsType::SHOP_HEADER ? "commonComponentList" : "componentList";
        componentObjList = IAMUtils::MakeComponents({.type = IAMUtils::ComponentViewerType::IAM,
                                                     .owner = sceneObject,
                                                     .componentAnchor = Find("Layout").GetObject(),
                                                     .scrollViewAnchor = Optional("Scroll View Anchor").GetObject(),
                                                     .loadingArea = Find("Loading Area").GetObject(),
                                                     .viewerInfo = iamInfo,
                                                     .isPreview = isPreview,
                                                     .endTimestamp = until},
                                                    ReadValue<BlackboardList>(iamInfo, layout));
    }

    // Those of a bonus follow what multiplies them, but not under a question that tells the old one.
    Routine ShowNewPrices() {
        if (!IsBonusPurchase(type) && type != InAppMessageType::COIN_BONUS_POPUP) co_return;
        while (acting.IsRunning()) co_await NextFrame();
        // The click that was waited for may have sold the bonus. OnSold has then closed or
        // reloaded the view, and the old layout must not be built over that.
        if (!isPurchaseSuccess) MakeComponents();
    }

    // A product without an action is bought from the component itself; otherwise the type of the
    // action decides, and a product beside it on the component is not looked at.
    Routine OnClickButton(Ref<Blackboard> component) {
        const Ref action = IAMUtils::GetActionOf(component);
        const bool closes = ReadValue<bool>(component, "closeWhenSucceeded");
        BiEventUtils::SendMessageClick(GetReported(), action ? action : component);
        if (!action && ReadValue<Ref<Blackboard>>(component, "product"))
            co_return OnSold(co_await IAMUtils::BuyProduct(this, component), closes);

        switch (ReadValue(action, "type", ActionType::NONE)) {
        case ActionType::PURCHASE_PRODUCT:
        case ActionType::PURCHASE_PRODUCT_WITH_GEM:
            co_return OnSold(co_await IAMUtils::BuyProduct(this, action), closes);
        case ActionType::BUY_BONUS:
        case ActionType::BUY_COIN_BONUS:
            // The terms are taken before the first wait, so the check, the question and the
            // payment go by what the button showed when it was pressed, even if a gem pack is sold
            // in between.
            co_return co_await BuyBonus(component, action, IAMUtils::GetShownTerms(action));
        case ActionType::CLAIM_VIDEO_ADS_ONLY_IAM: co_return ClaimVideoAds();
        default:
            // Leaving comes before the action, so a popup makes room for what the action opens. It
            // stays only for an action that opens on top, and without closeWhenSucceeded.
            if (closes || !IAMUtils::OpensOnTop(action)) Leave();
            if (action) IAMUtils::DoAction(sceneObject, action, {.fromType = "iam"});
        }
    }

    Routine BuyBonus(Ref<Blackboard> offer, Ref<Blackboard> action, IAMUtils::BonusTerms terms) {
        if (co_await BuyGemPack(offer, terms.price)) OnSold(co_await IAMUtils::BuyBonus(this, action, terms), true);
    }
    // Whether to go on to the bonus, for which an offer may first sell the gems.
    Task<bool> BuyGemPack(Ref<Blackboard> offer, int64_t price) {
        const auto pack = ReadValue<Ref<Blackboard>>(offer, "gemPack");
        if (!pack) co_return true;
        const ShopUtils::Order order{
            pack, sceneObject, {.gemBabShopMultiplyEventId = ReadValue<int>(offer, "gemEventID")}};
        if (!co_await ShopUtils::Buy(order)) co_return false;
        // The pack is taken out of the offer once it is paid. Another press on the same offer then
        // goes straight to the bonus instead of selling a second pack.
        BlackboardUtils::SetOrCreateValue(offer, "gemPack", Ref<Blackboard>());
        // With a price of 500 and 450 gems after the pack, the bonus is not tried: the message is
        // loaded anew and this press ends there.
        if (IsMyGemEnough(price)) co_return true;
        Reload();
        co_return false;
    }

    void OnSold(std::optional<IAMUtils::Ticket> sold, bool closes) {
        // No value means that nothing was bought, and the view stays as it is. A ticket with id 0
        // is still a sale, only with nothing to play.
        if (!sold) return;
        isPurchaseSuccess = true;
        const std::string key = fmt::format(fmt::runtime(IAMUtils::IAM_PURCHASE_COUNT_KEY), Read<int>("iamId"));
        Preferences::Current().SetInt(key, Preferences::Current().GetInt(key, 0) + 1);
        EventSender::SendGlobalMetaEvent({"RefreshDeal"});
        // A ticket closes a popup even without closeWhenSucceeded, as the bonus is played next.
        // With id 0 and `closes` false the popup is reloaded; a message inside a screen is
        // reloaded in either case.
        if (IsPopup() && (closes || sold->ticketId != 0)) Close();
        else Reload();
        IAMUtils::PlayTicket(*sold);
    }

    void ClaimVideoAds() {
        const auto placement = Read<std::string>("/videoAdsPlacementNames/challenge", "");
        if (!VideoAdsController::ShowVideoAds(placement, sceneObject)) return;
        // A video that is broken off tells nothing, so this wait must not hold the buttons.
        rewarding = RewardVideo();
    }
    Routine RewardVideo() {
        EventTrigger seen(this, VideoAdsController::ON_VIDEO_ADS_REWARDED);
        co_await WaitUntilTrigger(&seen);
        const auto answer = co_await Ask(KorvaneClientAPI::IAMVideoAdsCliam, {.iamId = Read<int>("iamId")});
        // Without an answer no reward is shown and the message stays open.
        if (!answer) co_return;
        const BlackboardList rewards{
            ClientAPI2Blackboard::SerializeChild(&Board(), "rewardResult", answer->rewardResult)};
        co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, true));
        Leave();
    }

    // With what the message has become.
    void Reload() {
        // Looked up anew by its id, since a sale may have changed the message or used it up. If it
        // can't be shown again, a popup closes, while a message inside a screen stays.
        Blackboard* const message = GetIAMBlackboard(Read<int>("iamId"));
        if (!message || !IAMRouter::Reload(sceneObject, message, shownAs)) Leave();
    }
    void Leave() {
        if (IsPopup()) Close();
    }

    IamContentsType shownAs = IamContentsType::NONE;
    std::vector<Ref<SceneObject>> componentObjList;
    int64_t until = 0;
    SoleRoutine acting, rewarding, repricing;
};
DESCRIBE(InAppMessageBase, PopupView)

// The same as the router opens it: the server hears that the player has seen it, and others may follow it.
class InAppMessagePopupController : public InAppMessageBase {
    OBJECT(InAppMessagePopupController)

    void LoadIAM(Blackboard* iamInfo, int64_t endTimestamp, IamContentsType contentsType) override {
        InAppMessageBase::LoadIAM(iamInfo, endTimestamp, contentsType);
        asksFirst = ReadValue<bool>(iamInfo, "useAreYouSurePopup");
        const auto key =
            ReadValue<std::string>(iamInfo, IsIngame() ? "behaviorKeyViewFromAll" : "behaviorKeyViewFromLobby");
        const auto follow = [](const auto& answer) {
            if (answer.needToReloadCampaign) Campaigns::Reload();
        };
        // Started but not waited for, so the message doesn't hang on the server's answer. `follow`
        // captures nothing, and so needs nothing of the popup.
        Ask(KorvaneClientAPI::RequestBehaviorEventTrigger, {.behaviorKey = key},
            {.showsLoading = false, .apply = follow})
            .Start();
    }

protected:
    void SetUp() override {
        InAppMessageBase::SetUp();
        Optional("Button Close").OnClick(Act<>(&InAppMessagePopupController::OnClickClose));
        BiEventUtils::SendMessageTrigger(GetReported(), Read<Ref<Blackboard>>("_iamInfo"));
    }

    void OnClose() override {
        // Taken out before it is called, so it runs for one closing only, and a callback that is
        // set during the call is kept for the next.
        std::exchange(IAMUtils::onVideoAdsCallback, nullptr)();
        if (SceneObject* const caller = IAMUtils::GetIamCaller();
            caller && isPurchaseSuccess && Blackboard::Of(*caller))
            BlackboardUtils::SetOrCreateValue(Blackboard::Of(*caller), "isPurchased", true);
        TriggerCloseIAM();
    }

private:
    static constexpr const char* LAST_SALE_KEY = "IAM_BAB_CLOSE_LAST_TRIGGER_TIMESTAMP";

    Routine OnClickClose() {
        BiEventUtils::SendMessageClick(GetReported(), nullptr);
        // Only "OnReturn" keeps the message open; with another answer the closing goes on. After a
        // sale the question is skipped.
        if (asksFirst && !isPurchaseSuccess && (co_await ShowPopup("Popup Sure Close Scene")).Text() == "OnReturn")
            co_return;
        co_await OnCloseTriggerSalePopup();
        Close();
    }

    // Who turns a bonus down is offered gems, at most once a day.
    Routine OnCloseTriggerSalePopup() {
        // With nothing stored the last time is 0, far more than a day ago, so the first refusal
        // can already bring the offer.
        if (!IsBonusPurchase(type) || !GetShopBB(ClientModels::ShopType::GEM_BAB_PROMOTION) ||
            !TimeUtils::HasPassed(TimeUtils::ONE_DAY_MS, PlayerPrefsUtils::GetInt64(LAST_SALE_KEY, 0)))
            co_return;
        // Written before the popup opens, so the day runs from the offer itself, whether or not
        // gems are bought.
        PlayerPrefsUtils::SetInt64(LAST_SALE_KEY, TimeUtils::GetTimeStamp());
        const PopupValues values{{"_biContextID", GetContextId()}};
        co_await ShowPopup("Popup Item Sale Scene", values);
    }

    void TriggerCloseIAM() const {
        const auto trigger = Read<InAppMessageTriggerType>("triggerType", InAppMessageTriggerType::UNKNOWN);
        const bool mayBeFollowed =
            trigger == InAppMessageTriggerType::ENTER_LOBBY_FROM_LOGIN || IAMUtils::IsFollowedInHouseAds(trigger);
        IAMRouter::Instance()->OnMessageClosed(sceneObject, mayBeFollowed);
    }

    bool asksFirst = false;
};
DESCRIBE(InAppMessagePopupController, InAppMessageBase)

// For who designs them: the server hears nothing, and only the close button works.
class InAppMessagePreviewController : public InAppMessageBase {
    OBJECT(InAppMessagePreviewController)

    void LoadIAM(Blackboard* iamInfo, int64_t endTimestamp, IamContentsType contentsType) override {
        // Comes before the base loads, which builds the components at once and hands them this
        // flag. Set later, the buttons would be built to react.
        isPreview = true;
        InAppMessageBase::LoadIAM(iamInfo, end = endTimestamp, contentsType);
    }
    // Goes through the override again, so the new design is a preview as well, with the end time
    // of the last load.
    void ReloadIam(Ref<Blackboard> newIamInfo) { LoadIAM(newIamInfo, end, IamContentsType::NONE); }

private:
    int64_t end = 0;
};
DESCRIBE(InAppMessagePreviewController, InAppMessageBase, OPERATIONS(ReloadIam))

// A message that shows nothing, and only does its action.
class InAppMessageAction : public PopupView {
    OBJECT(InAppMessageAction)

protected:
    void SetUp() override {
        Close();
        // Told from here, as this class doesn't share the OnClose of the message popup that does
        // it there. The router hears of the closing before the action starts.
        IAMRouter::Instance()->OnMessageClosed(sceneObject);
        IAMUtils::DoAction(sceneObject, Read<Ref<Blackboard>>("_iamComponentBB/action"), {.fromType = "iam"});
    }
};
DESCRIBE(InAppMessageAction, PopupView)

// Asks who is about to close an offer, and answers "OnClose" or "OnReturn".
class PopupSureCloseController : public PopupView {
    OBJECT(PopupSureCloseController)

protected:
    void SetUp() override {
        OnClick("Button NoThanks", [this] { Answer("iam_close_confirm_no_thanks", "OnClose"); });
        OnClick("Button ShowDeal", [this] { Answer("iam_close_confirm_show_deal", "OnReturn"); });
        OnClick("Button Close", [this] { Answer("iam_close_confirm_close", "OnClose"); });
    }

private:
    // The answer is the text that OnClickClose compares with, so both have to change together.
    // "Button NoThanks" and "Button Close" answer alike and differ only in the name that is
    // reported.
    void Answer(std::string buttonName, std::string answer) {
        AEUtils::SendAE("client_click_button", {{"button_name", buttonName}, {"context_id", {}}});
        CloseWith(answer);
    }
};
DESCRIBE(PopupSureCloseController, PopupView)

}

}
