/*
 * Reads the first page of club news into the screen's blackboard, has the list draw it, and keeps
 * the buttons for posting, asking for pieces and collecting in step with the answer. LoadNewsFeed
 * first settles which game is on, because the request carries its event id, and then runs
 * ReadFeed. Tab changes, posts, collecting and several events come back to ReadFeed through
 * Reload, so the list, the request button and the collectable sum are renewed together. What the
 * answer holds is read back from the blackboard by path, while the game, the chosen tab and the
 * running sum are kept in fields.
 */
#include "analytics/BiEventUtils.h"
#include "analytics/SocialEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/requests/AskAsMember.h"
#include "club/feed/DynamicScrollClubNewsFeedCreator.h"
#include "club/feed/NewsExtras.h"
#include "club/screen/ClubContentsController.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/text/Trim.h"
#include "engine/ui/control/InputField.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/UserSync.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/MetaGameNames.h"
#include "state/social/Club.h"
#include "views/effects/CoinShower.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

// The club's news, and below them the screen's "Post Input". The screen's blackboard has the answer.
class ClubNewsFeedPage : public ClubPage {
    OBJECT(ClubNewsFeedPage)

    Routine Load(Ref<Blackboard>) override { return LoadNewsFeed(); }
    bool HasNews() override { return BlackboardQueryUtils::IsExistUnseenFeed(); }

    // The order matters: OfferRequests may clear the event id that ReadFeed sends, ChooseAll sets
    // the tab that decides the filter, and ActiveCollectAllCta reads the answer that ReadFeed has
    // stored.
    Routine LoadNewsFeed() {
        game = GetGame();
        OfferRequests();
        contextID = BiEventUtils::GenerateContextID();
        Input().Find("Button Layout 2").SetActive(Screen().LeaderPushExist());
        ChooseAll();
        co_await ReadFeed();
        ActiveCollectAllCta();
    }

    // Once, when there is something that the player can't collect all at once yet.
    void ActiveCollectAllCta() {
        // The old flag is returned and the new one set in one step, so from the second call on
        // this ends before it looks at the blackboard.
        if (std::exchange(isShow, true) || Result<int64_t>("clubNewsFeedResponse/collectAllCredit") < 1) return;
        if (!Result<bool>("clubNewsFeedResponse/collectAllEnabled")) telling = ShowCollectAllBalloon();
    }

    // The balloon's four seconds may not be over when the page goes, so it is hidden here too.
    void OnDisable() override {
        ClubPage::OnDisable();
        balloon.SetActive(false);
    }

protected:
    void SetUp() override {
        // The list takes its entries from the blackboard of its caller, so this has to be set
        // before the first RefreshList.
        Feed().caller = Screen().sceneObject;
        OnClick("Filter", &ClubNewsFeedPage::ChangeTab);
        OnClick("Button Area/Button Collect All", &ClubNewsFeedPage::CollectAll);
        RequestButton().OnClick(Act<>(&ClubNewsFeedPage::RequestShare));
        const Ref field = Input().Find("Input Field Enter").Get<InputField>();
        field->onSubmit.listeners.Add(Act<std::string>(&ClubNewsFeedPage::Post));
        // Blanks alone don't count as a message. It runs on each change of the text, and once
        // below to give the button its first state.
        const auto offer = [this, field] { Input().Find("Button Post").SetBool(!Trim(field->GetText()).empty()); };
        field->onChanged.listeners.Add(Act<std::string>(offer));
        offer();
        Input().Find("Button Post").OnClick(Act<>(&ClubNewsFeedPage::Post));
        balloon = Find("Button Area/Button Collect All/Information");
        balloon.Find("Button Purchase").OnClick([] { EventSender::SendGlobalMetaEvent({"OpenMainShop", 0, 0}); });
        // A reset time of 0 lies in the past, so this shows the button as ready without asking the
        // server again.
        OnEvent("OnRequestReady", [this] { ShowRequestButton(RequestButton(), 0, sceneObject); });
        OnMetaEvent("CloseShop", &ClubNewsFeedPage::Reload);  // a purchase may have opened the button
        OnMetaEvent("OnClubFeedRefresh", &ClubNewsFeedPage::Reload);
        FollowChanges(&ClubNewsFeedPage::FollowGame);
        OnMetaEvent("OnClubFeedClaimed", &ClubNewsFeedPage::CountClaimed);
    }

private:
    static constexpr int FIRST_PAGE = 20;

    template <class T>
    T Result(std::string_view path) const {
        return BlackboardQueryUtils::ReadValue<T>(&Screen().Board(), path);
    }
    Element Input() const { return Screen().Root().Find("Post Input"); }
    DynamicScrollClubNewsFeedCreator& Feed() const { return *Find("List").Get<DynamicScrollClubNewsFeedCreator>(); }
    Element RequestButton() const { return Input().Find("Button Layout/Button Request"); }
    // Follows tabIndex, so whoever changes the tab must store the new index before the filter is
    // read.
    ClientModels::ClubFeedFilterType GetFilter() const { return BlackboardQueryUtils::GetClubFeedFilter(tabIndex); }

    static BlackboardQueryUtils::MetaGamePassiveEvent GetGame() {
        return BlackboardQueryUtils::GetMetaGamePassiveEvent(false, true, false);
    }
    // Which may end, or begin, while the news is open.
    void FollowGame() {
        const auto now = GetGame();
        // While nothing can be requested, the event ids are not compared: OfferRequests may have
        // set the kept one to 0, and against a current id of, say, 7 it would differ on each call
        // and reload the news each time. While requests are possible, a change from 7 to 8 does
        // reload.
        if (now.enableShare == game.enableShare && (!canRequest || now.eventId == game.eventId)) return;
        game = now;
        OfferRequests();
        Reload();
    }

    // For pieces of the game that is on, if its pictures are there.
    void OfferRequests() {
        // ProvidePieces comes last because it can create an object on the screen, which is wanted
        // only for a collecting game with sharing on.
        canRequest = game.enableShare && game.eventType == ClientModels::EventInfoType::COLLECTING_GAME &&
                     ProvidePieces(game.bundleName, *Screen().sceneObject);
        // With 0 as the event id, neither the feed request nor the rows refer to a game whose
        // pieces can't be shown.
        if (game.enableShare && !canRequest) game.eventId = 0;
        Input().Find("Button Layout").SetActive(canRequest);
        SetActive("Filter/Tab Requests", canRequest || BlackboardQueryUtils::IsHiddenObjectsEnabled());
        // The exchange also clears the field, so that no destroyed icon is kept when the method
        // returns early below.
        Destroy(std::exchange(gameIcon, nullptr));
        if (!canRequest) return;
        gameIcon = MetaObjectUtils::MakePrefab(game.bundleName, "Share Icon",
                                               RequestButton().Find("Meta Game Item Area").GetObject());
        // The button waits in its loading state until ReadFeed passes the reset time from the
        // answer to ShowRequestButton.
        RequestButton().SetBool(false);
        RequestButton().Find("Loading Area").SetActive(true);
    }

    // The list is emptied before the request, so old entries don't stand under a new filter, and a
    // failed read leaves it empty.
    Routine ReadFeed() {
        Feed().RemoveAll();
        // The filter is taken now, since the player may choose another tab before the answer is
        // there.
        const auto markSeen = [filter = GetFilter()](const ClientModels::ClubFeedListResponse& answer) {
            BlackboardQueryUtils::MarkNewsSeen(answer, filter);
        };
        const auto answer =
            co_await AskAsMember(KorvaneClientAPI::RequestClubNewsFeedList,
                                 {.numFeed = FIRST_PAGE, .metaGameEventId = game.eventId, .filterType = GetFilter()},
                                 {.showsLoading = false, .apply = markSeen});
        if (!answer) co_return;
        // This must come before RefreshList, which reads the entries from this place on the
        // blackboard. SetClubInfo must precede it as well, because the club's info becomes the
        // first row.
        ClientAPI2Blackboard::ReplaceChild(&Screen().Board(), "clubNewsFeedResponse", *answer);
        Feed().SetClubInfo(Screen().GetInfo("clubInfo"), Screen().GetAuthority(), game.bundleName, game.eventType,
                           game.eventId);
        Feed().RefreshList(contextID, GetFilter());
        if (canRequest) ShowRequestButton(RequestButton(), answer->metaGameRequestResetTimestamp, sceneObject);
        ShowCollectable(answer->collectAllCredit);
    }

    // Handlers that return nothing start this and don't wait for it; ShowPosted and CollectAll do
    // wait.
    Routine Reload() {
        Screen().SetPageObjLoading(true);
        co_await ReadFeed();
        Screen().SetPageObjLoading(false);
    }

    void ChangeTab() {
        const int chosen = Find("Filter").GetInt();
        // Stores the new tab and compares it with the old one. With tab 0 shown, choosing 2 gives
        // back 0 and goes on; choosing 2 again gives back 2 and stops, so the news isn't read
        // twice.
        if (std::exchange(tabIndex, chosen) == chosen) return;
        BiEventUtils::SendNewsfeedFilter(GetFilter());
        Reload();
    }

    // The index is set before the toggle, so if the toggle reports the change, ChangeTab finds the
    // same tab and doesn't reload. Callers do the reading themselves.
    void ChooseAll() {
        tabIndex = 0;
        Find("Filter/Tab All").SetBool(true);
    }

    // What the player has posted shows, whatever he has filtered before.
    Routine ShowPosted(ClientModels::ClubFeedFilterType kind) {
        // A filter that already shows this kind stays. From any other tab the page goes to the
        // first one, and in both cases the news is read again.
        if (GetFilter() != kind) ChooseAll();
        co_await Reload();
    }

    void ShowCollectable(int64_t coins) {
        // CountClaimed can subtract more than is left: with 300 shown and 500 claimed, the sum
        // would be -200, and it becomes 0, which turns the button off.
        collectable = std::max<int64_t>(coins, 0);
        const Element button = Find("Button Area/Button Collect All");
        button.SetBool(collectable > 0);
        button.Find("Text 02").SetGlobalText("COMMA_STYLE_COIN", collectable);
        // The gray base doesn't turn the button off. It can still be pressed, and CollectAll then
        // explains instead of collecting.
        button.Find("Base Gray").SetActive(!Result<bool>("clubNewsFeedResponse/collectAllEnabled"));
    }

    // Takes a single claim off the shown sum without a request. The next successful ReadFeed
    // replaces it with the server's figure.
    void CountClaimed(const EventData& event) { ShowCollectable(collectable - event.value.To<int64_t>()); }

    Routine ShowCollectAllBalloon() {
        balloon.SetActive(true);
        co_await Seconds(4);
        balloon.SetActive(false);
    }

    Routine CollectAll() {
        if (!Result<bool>("clubNewsFeedResponse/collectAllEnabled")) {
            using enum ClientModels::InAppMessageTriggerType;
            // The balloon is the fallback for when no message was shown.
            if (!co_await IAMRouter::ShowMessages(this, CLICK_COLLECT_ALL_TOOLTIP_CLUB))
                telling = ShowCollectAllBalloon();
            co_return;
        }
        // The highest id is searched for, so the order of the entries doesn't matter: 41, 57, 52
        // gives 57. Only the first page is looked at, as further pages are kept in another list.
        int64_t newest = 0;
        for (Blackboard* const entry : Result<BlackboardList>("clubNewsFeedResponse/feedList"))
            newest = std::max(newest, BlackboardQueryUtils::ReadValue<int64_t>(entry, "id"));
        if (!co_await Ask(KorvaneClientAPI::ClubFeedCollectAllRequest, {.maxFeedId = newest, .filterType = GetFilter()},
                          {.apply = BlackboardQueryUtils::TakeUserSync}))
            co_return;
        CoinShower::Start(*Find("Button Area/Button Collect All").GetObject());
        // The new answer brings the sum that is left, and with it the state of the button.
        co_await Reload();
    }

    Routine Post() {
        const Element field = Input().Find("Input Field Enter");
        const std::string message = Trim(field.GetText());
        // Submitting from the field doesn't go through the button, so an empty text has to be
        // stopped here too.
        if (message.empty()) co_return;
        if (!co_await AskAsMember(KorvaneClientAPI::SendNewsFeedMessage, {.message = message})) co_return;
        // Cleared only after success, so a message that couldn't be sent stays in the field.
        field.SetText("");
        co_await ShowPosted(ClientModels::ClubFeedFilterType::MESSAGES);
    }

    Routine RequestShare() {
        const Value isChanged = co_await ShowPopup(
            "Popup Club Request Share Scene",
            {{"clubID", Screen().GetClubId()}, {"mgEventID", game.eventId}, {"mgBundleName", game.bundleName}});
        if (isChanged.To<bool>()) co_await ShowPosted(ClientModels::ClubFeedFilterType::REQUESTS);
    }

    // Its eventId may have been set to 0 by OfferRequests, so it can differ from what GetGame
    // returns.
    BlackboardQueryUtils::MetaGamePassiveEvent game;
    Element balloon;  // that tells how to get "collect all"
    SoleRoutine telling;
    // Made once per load and handed to the list on each refresh, so reloads within one load share
    // it.
    std::string contextID;
    Ref<SceneObject> gameIcon;  // on the button by which the player asks for a piece
    bool canRequest = false;
    int tabIndex = 0;
    int64_t collectable = 0;
    bool isShow = false;
};
DESCRIBE(ClubNewsFeedPage, ClubPage, OPERATIONS(LoadNewsFeed, ActiveCollectAllCta))

}
