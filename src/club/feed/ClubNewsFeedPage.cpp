#include "analytics/BiEventUtils.h"
#include "club/feed/DynamicScrollClubNewsFeedCreator.h"
#include "club/screen/ClubContentsController.h"
#include "engine/text/Trim.h"
#include "engine/ui/control/InputField.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/metagames/MetaGameNames.h"
#include "views/Performing.h"

namespace Korvane {

// The club's news, and below them the screen's "Post Input". Its tasks work on the screen, which holds their results.
class ClubNewsFeedPage : public ClubPage {
    OBJECT(ClubNewsFeedPage)

    Routine Load(Ref<Blackboard>) override { return LoadNewsFeed(); }
    bool HasNews() override {
        Perform(Screen(), "GetClubNewsFeedBadgeBB");
        return Result<int>("saveShowNewBadge") == 1;
    }

    Routine LoadNewsFeed() {
        game = BlackboardQueryUtils::GetMetaGamePassiveEvent(false, true, false);
        Screen().Root().SetValue("mgEventID", game.eventId);
        Perform(Screen(), "UpdateClubNewsfeed",
                {{"mgBundleName", game.bundleName},
                 {"mgEnableShare", game.enableShare},
                 {"mgEventInfoType", game.eventType}});
        game.eventId = Result<int>("mgEventID");
        contextID = BiEventUtils::GenerateContextID();
        Input().Find("Button Layout 2").SetActive(Screen().LeaderPushExist());
        tabIndex = 0;
        Find("Filter/Tab All").SetBool(true);
        co_await ReadFeed();
        ActiveCollectAllCta();
    }

    // Once, when there is something that the player can't collect all at once yet.
    void ActiveCollectAllCta() {
        if (std::exchange(isShow, true) || Result<int64_t>("clubNewsFeedResponse/collectAllCredit") < 1) return;
        if (!Result<bool>("clubNewsFeedResponse/collectAllEnabled")) ShowCollectAllBalloon();
    }

    void OnDisable() override {
        ClubPage::OnDisable();
        balloon.SetActive(false);
    }

protected:
    void SetUp() override {
        Feed().caller = Screen().sceneObject;
        Screen().Register("OnChangeNewsfeedTab", Act<>(&ClubNewsFeedPage::ChangeTab));
        Screen().Register("OnClubFeedCollectAll", Act<>(&ClubNewsFeedPage::CollectAll));
        Screen().Register("OnRequestClubShare", Act<>(&ClubNewsFeedPage::RequestShare));
        Input()
            .Find("Input Field Enter")
            .Get<InputField>()
            ->onSubmit.listeners.Add(Act<std::string>(&ClubNewsFeedPage::Post));
        Input().Find("Button Post").OnClick(Act<>(&ClubNewsFeedPage::Post));
        balloon = Find("Button Area/Button Collect All/Information");
        balloon.Find("Button Purchase").OnClick([] { EventSender::SendGlobalMetaEvent({"OpenMainShop", 0, 0}); });
        OnMetaEvent("OnClubFeedRefresh", &ClubNewsFeedPage::Reload);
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
    ClientModels::ClubFeedFilterType GetFilter() const {
        Perform(Screen(), "GetClubNewsfeedType", {{"tabIndex", tabIndex}});
        return Result<ClientModels::ClubFeedFilterType>("saveAsFilterType");
    }

    Routine ReadFeed() {
        Feed().RemoveAll();
        co_await Await(&Screen(), "RequestClubFeedList", {{"reqFeedCount", FIRST_PAGE}, {"filterType", GetFilter()}});
        Feed().SetClubInfo(Screen().GetInfo("clubInfo"), Screen().GetAuthority(), game.bundleName, game.eventType,
                           game.eventId);
        Feed().RefreshList(contextID, GetFilter());
        Perform(Screen(), "UpdateClubNewsfeedRequestButton",
                {{"clubNewsfeedResponse", Result<Ref<Blackboard>>("clubNewsFeedResponse")},
                 {"enableRequest", Result<bool>("saveAsEnableRequest")}});
        ShowCollectable(Result<int64_t>("clubNewsFeedResponse/collectAllCredit"));
    }

    Routine Reload() {
        Screen().SetPageObjLoading(true);
        co_await ReadFeed();
        Screen().SetPageObjLoading(false);
    }

    void ChangeTab() {
        const int chosen = Find("Filter").GetInt();
        if (std::exchange(tabIndex, chosen) == chosen) return;
        Perform(Screen(), "BI_client_click_club_newsfeed_filter", {{"filterType", GetFilter()}});
        Reload();
    }

    void ShowCollectable(int64_t coins) {
        collectable = std::max<int64_t>(coins, 0);
        const Element button = Find("Button Area/Button Collect All");
        button.SetBool(collectable > 0);
        button.Find("Text 02").SetGlobalText("COMMA_STYLE_COIN", collectable);
        button.Find("Base Gray").SetActive(!Result<bool>("clubNewsFeedResponse/collectAllEnabled"));
    }

    void CountClaimed(const EventData& event) { ShowCollectable(collectable - event.value.To<int64_t>()); }

    Routine ShowCollectAllBalloon() {
        balloon.SetActive(true);
        co_await Seconds(4);
        balloon.SetActive(false);
    }

    Routine CollectAll() {
        if (!Result<bool>("clubNewsFeedResponse/collectAllEnabled")) co_return co_await ShowCollectAllBalloon();
        co_await Request(&Screen(), "RequestClubFeedCollectAll", {{"filterType", GetFilter()}});
        if (GSManager::Instance()) GSManager::Instance()->GetHandler("UI_Coin_Add").Play();
        co_await Reload();
    }

    Routine Post() {
        const Element field = Input().Find("Input Field Enter");
        if (Trim(field.GetText()).empty()) co_return;
        Write("message", field.GetText());
        co_await Request(this, "SendClubFeedMessage", {{"messageValue", "message"}});
        field.SetText("");
        co_await Reload();
    }

    Routine RequestShare() {
        const Value isChanged = co_await ShowPopup(
            "Popup Club Request Share Scene",
            {{"clubID", Screen().GetClubId()}, {"mgEventID", game.eventId}, {"mgBundleName", game.bundleName}});
        if (isChanged.To<bool>()) co_await Reload();
    }

    BlackboardQueryUtils::MetaGamePassiveEvent game;
    Element balloon;  // that tells how to get "collect all"
    std::string contextID;
    int tabIndex = 0;
    int64_t collectable = 0;
    bool isShow = false;
};
DESCRIBE(ClubNewsFeedPage, ClubPage, OPERATIONS(LoadNewsFeed, ActiveCollectAllCta))

}
