/*
 * Loads the event contents, shows one at a time and counts the viewed ones until a reward can be
 * collected. SetUp wires the input and starts the request, and Ready then draws the first category
 * that has contents. Category icons, tabs and swipes all lead through SelectTab to ShowContents.
 * That marks a new content as viewed at once, whereas currentViewCount, which drives the gauge and
 * the collect button, grows only when the star has landed. Collecting clears the viewed states,
 * and a later refresh event runs Ready again.
 */
#include "analytics/AEUtils.h"
#include "app/input/GestureManager.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/math/MathUtils.h"
#include "core/math/TweenUtils.h"
#include "engine/draw/Camera.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "events/AsyncActionUtils.h"
#include "net/KorvaneClientAPI.h"
#include "shop/ShopWords.h"
#include "slot/engine/sound/GSManager.h"
#include "state/UserSync.h"
#include "state/inbox/InAppMessages.h"
#include "state/inbox/Notices.h"
#include "state/shop/EventOffers.h"
#include "views/effects/Suspense.h"
#include "views/list/RecyclingList.h"
#include "views/timers/RemainingTimerController.h"
#include "wire/messages/Common.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Reward.h"

namespace Korvane::Shopping {

using ClientModels::EventCategory;
using namespace EventOffers::Utils;

// One content in the strip of the hub.
class EventOffersTabController : public View {
    OBJECT(EventOffersTabController)

    void UpdateContents(Blackboard* content, bool isSelect, Callback<void()> onClick) {
        SetText("Event Text", ReadValue<std::string>(content, "eventTitle"));
        SetActive("Active", isSelect);
        SetActive("Badge", !GetIsViewedContents(content));
        // Set with each update, because the same tab can be given another content or index.
        Root().OnClick(std::move(onClick));
    }
};
DESCRIBE(EventOffersTabController, View)

// The hub: categories, a tab for each content of one, and the chosen content. Each that the player views for the first
// time fills a gauge, and the full gauge brings a reward.
class PopupEventOffersController : public PopupView {
    OBJECT(PopupEventOffersController)

    void SelectCategory(EventCategory category) {
        // The exchange stores the new category and compares the old one in a single step. Choosing
        // the current category again changes nothing, so its tab stays where it is.
        if (std::exchange(currentCategory, category) == category) return;
        // This has to come before SelectTab, which takes its count from contents and would
        // otherwise wrap by the size of the previous category.
        ListContents();
        SelectTab(0);
    }

    // One step beyond either end leads to the other.
    void SelectTab(int index) {
        const int count = static_cast<int>(contents.size());
        if (count == 0) return;
        // With five contents, -1 becomes 4 and 5 becomes 0. Adding the count first is needed
        // because the remainder of a negative number is negative in C++.
        currentTabIndex = (index + count) % count;
        // The effect isn't awaited, so the selection is reported while the star is still flying.
        if (ShowContents()) PlayPointEarningEffectCoroutine();
        SendSelection();
    }

    Routine CollectCoroutine() {
        // Tested here as well as on the button, since this routine is also listed as an operation
        // and can be started without a press.
        if (!IsCollectable()) co_return;
        // Held in an optional so that it can end before the popup of the common reward opens. If
        // the request fails, leaving the routine ends it.
        std::optional<Suspense> suspense(std::in_place);
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestEventOffersViewCollectReward, {}, {.apply = OnCollected});
        if (!answer) co_return;
        // The reward goes onto this popup's board, from where it is read back below as the only
        // entry of "rewardList".
        ClientAPI2Blackboard::SerializeChild(&Board(), "rewardResult", answer->rewardResult);
        UpdateViewCountInfo();
        co_await ShowPopup("Popup Event Offers Mystery Reward Scene");
        suspense.reset();
        const PopupValues result{{"rewardList", BlackboardList{Read<Data>("rewardResult")}},
                                 {"title", GetGlobalText("EVENT_OFFERS_POPUP_MYSTERY_REWARD_TITLE")},
                                 {"applyEarnValues", false}};
        co_await ShowPopup("Popup Common Reward Scene", result);
    }

    void OnDisable() override {
        PopupView::OnDisable();
        // Swipes are switched on in SetUp and off here, so that they don't outlast the popup. If
        // the manager no longer exists, there is nothing to switch off.
        if (const auto& gestures = GestureManager::Instance())
            gestures->DisableGestureHandler(GestureHandlerType::SWIPE);
    }

protected:
    void SetUp() override {
        // The capture copies the category, so each icon keeps its own after the loop has moved on.
        for (const auto& [category, icon] : CATEGORY_ICONS)
            OnClick(icon, [this, chosen = category] { SelectCategory(chosen); });
        OnClick("Collect Button", &PopupEventOffersController::CollectCoroutine);
        OnClick("Button Question", &PopupEventOffersController::OnClickInfo);
        OnMetaEvent(EventOffers::Events::ON_REFRESH_VIEWED_STATE, &PopupEventOffersController::Ready);
        OnEvent(GestureManager::ON_GESTURE_EVENT, "SWIPE_UPPER",
                [this](const EventData& swipe) { OnSwipe(swipe, -1); });
        OnEvent(GestureManager::ON_GESTURE_EVENT, "SWIPE_UNDER", [this](const EventData& swipe) { OnSwipe(swipe, 1); });
        GestureManager::Instance()->EnableGestureHandler(GestureHandlerType::SWIPE, true);
        RequestEventOffersListCoroutine();
    }

private:
    static constexpr std::pair<EventCategory, const char*> CATEGORY_ICONS[] = {
        {EventCategory::HOT, "Left Icon Area/Icon Hot"},
        {EventCategory::EVENT, "Left Icon Area/Icon Events"},
        {EventCategory::ZERAD, "Left Icon Area/Icon Zerad"},
        {EventCategory::NOTICE, "Left Icon Area/Icon Notice"}};
    // The movement time serves both the star's flight and the wait before the gauge counts it, so
    // the two stay in step if it is changed.
    static constexpr float BLENDING_TIME = 0.3f, VIEW_EFFECT_MOVEMENT_TIME = 0.4f;

    // Puts the answer into shared state and touches no member of the popup. The hub then reads it
    // back through the category lists and RefreshTimestamp.
    static void OnListed(const ClientModels::EventCollectionListResponse& answer) {
        UpdatePartialInAppMessageList(answer.inAppMessageList);
        LoadInAppMessageWebImages(CacheType::FileCache, true);
        IAMRouter::Instance()->UpdateIAMInfo();
        UpdatePartialNoticeList(answer.noticeList);
        RefreshTimestamp.Set(answer.collectAvailableTimestamp);
    }
    static void OnCollected(const ClientModels::EventCollectionCollectResponse& answer) {
        ClearAllContentsViewedState();
        RefreshTimestamp.Set(answer.collectAvailableTimestamp);
        TakeUserSync(answer);
        // Sent after the new timestamp is stored, because the listener sets its timer from
        // RefreshTimestamp.
        EventSender::SendGlobalMetaEvent({EventOffers::Events::ON_COLLECT_EVENT_OFFERS});
    }

    Routine RequestEventOffersListCoroutine() {
        // The popup has its own "Loading" element, which is hidden below once the answer is there,
        // so the request shows none. Without an answer the hub closes.
        if (!co_await Ask(KorvaneClientAPI::RequestEventOffersList, {}, {.showsLoading = false, .apply = OnListed}))
            co_return Close();
        SetActive("Loading", false);
        if (CountAll() == 0) {
            co_await ShowMessage(GetGlobalText("EVENT_OFFERS_NONE"));
            co_return Close();
        }
        const int64_t cooltimeEnd = RefreshTimestamp();
        // A timestamp below 1 means that there is no end to report, and an empty value is sent
        // instead.
        AEUtils::SendAE("client_event_ui_enter",
                        {{"gauge", CountViewed()},
                         {"max_gauge", CountAll()},
                         {"cooltime_finish", cooltimeEnd >= 1 ? Value(cooltimeEnd) : Value()}});
        Ready();
    }

    // At the first content of the first category that has one.
    void Ready() {
        // The order of DEFAULT_CATEGORIES decides which category comes first. If all are empty,
        // the category is NONE and no content is shown.
        const auto first = std::ranges::find_if(EventOffers::Defines::DEFAULT_CATEGORIES, [](EventCategory category) {
            return !GetCategoryContentsList(category).empty();
        });
        currentCategory = first == std::end(EventOffers::Defines::DEFAULT_CATEGORIES) ? EventCategory::NONE : *first;
        currentTabIndex = 0;
        ListContents();
        // The result is ignored, so the content shown on opening sends no star. It is marked as
        // viewed here, which is why the count is taken only afterwards: with eight contents and
        // none viewed before, the gauge starts at 1.
        ShowContents();
        currentViewCount = CountViewed();
        UpdateViewCountInfo();
    }

    Ref<RecyclingList> GetTabs() const { return Find("Scroll Rect").Get<RecyclingList>(); }
    void ListContents() {
        contents = GetCategoryContentsList(currentCategory);
        GetTabs()->ForgetPlace();
        // The rows read contents when they are drawn, not when this is called. The number of items
        // must therefore follow whenever contents is replaced, which ShowContents does with
        // ResetItems.
        GetTabs()->SetItems<EventOffersTabController>(contents.size(), [this](auto& tab, int index) {
            tab.UpdateContents(contents[index], index == currentTabIndex, Act<>([this, index] { SelectTab(index); }));
        });
    }

    // Whether the player sees it for the first time.
    bool ShowContents() {
        contents = GetCategoryContentsList(currentCategory);  // a purchase may have brought new lists
        const Data content = ItemAt(contents, currentTabIndex);
        const bool isNew = content && !GetIsViewedContents(content);
        // Marked before the tabs and categories are redrawn below, so that their badges no longer
        // count this content.
        if (isNew) SetIsViewedContents(content, true);
        // If nothing could be made, the previous content stays on screen and remains current.
        // Otherwise the exchange hands the old object to the blend, which destroys it in the end.
        if (const Ref made = content ? MakeContents(content) : nullptr)
            BlendContents(std::exchange(currentContentsObj, made), made);
        GetTabs()->ResetItems(contents.size());
        UpdateCategories();
        return isNew;
    }

    SceneObject* MakeContents(Blackboard* content) {
        SceneObject* const anchor = Find("Contents Area/Anchor").GetObject();
        // The list mixes messages and notices. Whatever isn't among the in-app messages is treated
        // as a notice.
        if (!GetInAppMessageList().Contains(content)) {
            SceneObject* const notice = MetaObjectUtils::MakePrefab("Notice Contents Item Area Scene", anchor);
            // Set before the object is activated, so that the notice is there when its views
            // start.
            Element::Of(notice).SetValue("noticeInfo", Data(content));
            notice->SetActive(true);
            return notice;
        }
        const auto& router = IAMRouter::Instance();
        // The router returns only whether it worked. The object it made is read from the router's
        // own board, right away, before another trigger could put a different one there.
        if (router->TriggerIAMByID(IAMRouter::Trigger::UNKNOWN, ReadValue<int>(content, "id"),
                                   {.contentsType = IamContentsType::EVENT_OFFERS, .iamAnchor = anchor}))
            return ReadValue<Ref<SceneObject>>(router->bb, "_iam");
        Log::Error("PopupEventOffersController.MakeIam failure. iamObj is null.");
        return nullptr;
    }

    void BlendContents(Ref<SceneObject> from, Ref<SceneObject> to) {
        // The first content has nothing to fade out. If the same object came back, blending would
        // fade it against itself and then destroy what is being shown.
        if (!from || from == to) return;
        const Ref fading = from->GetOrAdd<CanvasGroup>(), coming = to->GetOrAdd<CanvasGroup>();
        // The old content takes no more input during its last 0.3 seconds.
        fading->SetInteractable(false);
        const auto blend = [fading, coming](float part) {
            // Both are tested at every step, since either object can be destroyed while the blend
            // runs. At a part of 0.25 the old one has an alpha of 0.75 and the new one 0.25.
            if (fading) fading->alpha = 1 - part;
            if (coming) coming->alpha = part;
        };
        AsyncActionUtils::ProgressiveAction(this, BLENDING_TIME, {}, blend, [from] { Destroy(from); });
    }

    void UpdateCategories() const {
        for (const auto& [category, path] : CATEGORY_ICONS) {
            const BlackboardList listed = GetCategoryContentsList(category);
            const Element icon = Find(path);
            // A category without contents has no icon, so the player can't choose it.
            icon.SetActive(!listed.empty());
            icon.Find("Active").SetActive(category == currentCategory);
            icon.Find("Badge").SetActive(CountUnviewed(listed) > 0);
            icon.Find("Badge/Text").SetNumber(CountUnviewed(listed));
        }
    }

    static int CountAll() { return static_cast<int>(GetCategorizedContentsList().size()); }
    static int CountViewed() { return CountAll() - CountUnviewed(GetCategorizedContentsList()); }
    // Compares the displayed count, not CountViewed(), so the reward opens only when the last star
    // has reached the gauge.
    bool IsCollectable() const { return IsRewardCollectable() && currentViewCount >= CountAll(); }

    void UpdateViewCountInfo() {
        const Element range = Find("Progress Bar/Text");
        const auto timer = Get<RemainingTimerController>();
        // Stopped first, because the countdown writes to the same text that the other two states
        // fill. Only the waiting state starts it again.
        timer->StopTimer();
        Find("Collect Button").SetBool(IsCollectable());
        Find("Gem Box").Get<Animator>()->SetBool("isFull", IsCollectable());
        // Three states: waiting for the refresh shows an empty bar and a countdown, a full gauge
        // invites to collect, and anything between shows the progress.
        if (!IsRewardCollectable()) {
            SetGlobalText("Text Gauge Info", "EVENT_OFFERS_POPUP_VIEW_COUNT_REFRESH_TEXT");
            Find("Progress Bar").SetFloat(0);
            timer->Init({static_cast<ContextElement*>(range), "TIME_FORMAT_HHMMSS_TOTALHOUR"});
            timer->StartTimer(RefreshTimestamp());
        } else if (IsCollectable()) {
            SetText("Text Gauge Info", "");
            Find("Progress Bar").SetFloat(1);
            range.SetGlobalText("EVENT_OFFERS_POPUP_VIEW_COUNT_COLLECT_TEXT");
        } else {
            SetGlobalText("Text Gauge Info", "EVENT_OFFERS_POPUP_VIEW_COUNT_INFO_TEXT");
            // This branch is reached only while the count is below CountAll(), so the divisor is
            // at least 1. Three of eight gives 0.375.
            Find("Progress Bar").SetFloat(static_cast<float>(currentViewCount) / static_cast<float>(CountAll()));
            range.SetGlobalText("EVENT_OFFERS_POPUP_VIEW_COUNT_GAUGE_TEXT_FORMAT", currentViewCount, CountAll());
        }
    }

    // A star flies from the tab to the gauge, which counts it when it is there.
    Routine PlayPointEarningEffectCoroutine() {
        // The list may have no row for the tab. Then no star flies, but the sound and the count
        // still follow after the same time.
        if (SceneObject* const tab = GetTabs()->GetRow(currentTabIndex)) {
            const Ref star =
                MetaObjectUtils::MakePrefab("Event Offers Tab FX Trail", Find("Tab Effect Area").GetObject());
            AsyncActionUtils::ApplyMovement(
                this, star, tab->WorldPosition(), Find("Progress Bar").GetObject()->WorldPosition(),
                VIEW_EFFECT_MOVEMENT_TIME, TweenUtils::VectorTweenLinear, 0, [star] { Destroy(star); });
        }
        co_await Seconds(VIEW_EFFECT_MOVEMENT_TIME);
        GSManager::Play("UI_Event_Offers_Collect");
        // Ready may have recounted from the stored states while the star was flying, and would
        // have included this content already. The limit keeps a gauge at 8 of 8 from becoming 9.
        currentViewCount = std::min(currentViewCount + 1, CountAll());
        UpdateViewCountInfo();
    }

    void OnSwipe(const EventData& event, int step) {
        const auto* const swipe = event.value.As<GestureSwipeData>();
        if (!swipe || !Get<CanvasGroup>()->IsInteractable()) return;
        // One end of the swipe inside the content is enough. The step may lead beyond the first or
        // last tab, which SelectTab turns into the other end.
        if (IsInContents(swipe->startPosition) || IsInContents(swipe->endPosition)) SelectTab(currentTabIndex + step);
    }
    bool IsInContents(Vector2 place) const {
        // The swipe gives world positions, while the test is made with a screen position, hence
        // the conversion.
        const Vector2 screen = Camera::Main()->WorldToScreen({place.x, place.y, 0});
        return MathUtils::IsPositionInTransform(*Find("Contents Area").GetObject(), screen);
    }

    void OnClickInfo() {
        AEUtils::SendAE("client_click_button", {{"button_name", "event_ui_info"}});
        // Kept in the one member for this routine, so a new press takes the place of the
        // explanation before it.
        explaining = Explain();
    }
    Routine Explain() {
        SetActive("Info Speech Balloon", true);
        co_await Seconds(4);
        SetActive("Info Speech Balloon", false);
    }

    void SendSelection() const {
        // "gauge" comes from the stored states, so it can be ahead of the bar on screen by the
        // stars in flight. The counts by category use contents as ShowContents has just loaded it.
        AEUtils::SendAE("client_event_ui_contribute", {{"category", Value(currentCategory).Text()},
                                                       {"event_count_by_category", static_cast<int>(contents.size())},
                                                       {"unread_event_count_by_category", CountUnviewed(contents)},
                                                       {"gauge", CountViewed()},
                                                       {"max_gauge", CountAll()}});
    }

    EventCategory currentCategory = EventCategory::NONE;
    BlackboardList contents;  // of that category
    int currentTabIndex = 0;
    int currentViewCount = 0;  // without the stars that are still on their way
    // The object on display, kept so that the next content can fade it out and destroy it.
    Ref<SceneObject> currentContentsObj;
    SoleRoutine explaining;
};
DESCRIBE(PopupEventOffersController, PopupView, OPERATIONS(SelectCategory, SelectTab, CollectCoroutine))

}
