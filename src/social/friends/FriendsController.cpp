/*
 * Runs the friends' popup, the popup of online players and the button that leads to the friends.
 * The popup draws its counts, texts and buttons from the state, once in SetUp and then again
 * through FollowChanges. Its handlers don't redraw: they ask the server, change the state in
 * apply, and leave the drawing to those who follow it. Collecting and sending gifts also hold the
 * grid still, so that the coins have cells to fly from or to.
 */
#include "analytics/AEUtils.h"
#include "analytics/SocialEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/requests/FriendRequests.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "social/friends/PlayerGrid.h"
#include "state/social/FriendGifts.h"
#include "state/social/Friends.h"
#include "state/social/SuggestedUsers.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// The friends' popup: a page for each tab, with a grid that follows the state by itself.
class FriendsController : public PopupView {
    OBJECT(FriendsController)

protected:
    void SetUp() override {
        // Each name is copied into its handler, which lives on after the loop.
        for (const std::string page : PAGES) OnClick("Tabs/Tab " + page, [this, page] { ShowPage(page); });
        OnClick("Friends/Button Encourage", [this] { OpenPopup("Popup Friend Encourage Scene"); });
        OnClick("Requests/Button Accept All", &FriendsController::AcceptAll);
        OnClick("Requests/Button Decline All", &FriendsController::DeclineAll);
        OnClick("Collect/Button Collect Gifts", &FriendsController::Collect);
        OnClick("Send/Button Send Gifts", &FriendsController::Send);
        OnClick("Celebrities/Celebrity List VIP Club/Button Join", [this] { OpenPopup("Popup Account Join Scene"); });
        FollowChanges(&FriendsController::OnUpdatedFriendList);
        // Changes only call this later, so the first drawing is done here.
        OnUpdatedFriendList();
        FriendRequests::ReadOnline();
    }

    void OnClose() override { IAMRouter::Instance()->TriggerIAM(ClientModels::InAppMessageTriggerType::CLOSE_FRIEND); }

private:
    static constexpr const char* PAGES[] = {"Friends", "Requests", "Collect", "Send", "Celebrities"};

    // The celebrities fill theirs, and leave no room for a notice.
    void ShowPage(const std::string& shown) const {
        if (shown == "Celebrities") AEUtils::SendAE("client_celebrity_enter", {{"action", "tab"}});
        // Exactly one page is left showing, whichever was open before.
        for (const char* const page : PAGES) SetActive(page, page == shown);
        // The banner's place shows only while there is a notice in it. Both are looked up as
        // optional, as either may be absent from the scene.
        const Element notice = Optional("Friends Banner");
        notice.SetActive(shown != "Celebrities" && notice.Optional("Notice Banner").IsActive());
    }

    void OnUpdatedFriendList() const {
        // GetFriendList(false) gives those who ask to be friends, and true the friends themselves.
        // Each list is read once, so that a page's buttons, its badge and its sum speak of the
        // same players.
        const BlackboardList requests = GetFriendList(false), givers = GetGiftGivers(), receivers = GetGiftReceivers();
        SetGlobalText("Friends/Text Friends List", "FRIENDS_LIST_COUNT", static_cast<int>(GetFriendList(true).size()),
                      Read<int>("/values/misc/FRIEND_COUNT_MAX", 0));
        SetActive("Friends/Button Encourage", !FriendEncourageList().empty());
        SetGlobalText("Friends/Button Encourage/Text", "FRIENDS_ENCOURAGE", FriendEncourageReward());
        Offer("Requests", {"Button Accept All", "Button Decline All"}, requests);
        Offer("Collect", {"Button Collect Gifts"}, givers);
        Offer("Send", {"Button Send Gifts"}, receivers);
        SetGlobalText("Collect/Button Collect Gifts/Text", "FRIENDS_COLLECT", GetCollectableCredits(givers));
        SetGlobalText("Send/Button Send Gifts/Text", "FRIENDS_SEND", GetSendableCredits(receivers));
    }

    // A page's buttons are there while it has anybody, and its tab counts them.
    void Offer(const std::string& page, std::initializer_list<const char*> buttons, const BlackboardList& whom) const {
        // With three givers the collect button shows and its tab's badge gets 3. With none the
        // button goes and the badge gets 0.
        for (const char* const button : buttons) Find(page).Find(button).SetActive(!whom.empty());
        MetaObjectUtils::UpdateBadge(Find("Tabs/Tab " + page + "/Badge Area"), false, static_cast<int>(whom.size()));
    }

    Routine AcceptAll() {
        co_await Ask(
            KorvaneClientAPI::FriendAcceptAll, {},
            {.refusals = {{ClientModels::Error::NO_FRIEND_REQUEST_INFO_ERROR}}, .apply = FriendRequests::AcceptAll});
    }
    Routine DeclineAll() {
        // The answer is dropped, as turning down all requests needs nothing from it.
        co_await Ask(KorvaneClientAPI::FriendRejectAll, {},
                     {.apply = [](const auto&) { FriendRequests::RejectAll(); }});
    }

    Routine Collect() {
        const auto collect = [](const ClientModels::FriendGiftCollectResponse& answer) {
            // CollectGifts runs before the event is sent, being its argument, so the state has
            // already changed and its result goes out with the coins earned.
            BiEventUtils::SendFriendCollect(answer.earnCredit, FriendRequests::CollectGifts(answer));
        };
        // The cells are held before the request, because the answer changes the state and a redraw
        // would take away the givers from whom the coins are to fly.
        const auto givers = Find("Collect/List").Get<PlayerGrid>()->Hold(CoinShower::FLIGHT);
        const auto answer = co_await Ask(KorvaneClientAPI::FriendGiftCollect, {}, {.apply = collect});
        // A failed request, or one that earned nothing, gets no shower.
        if (answer && answer->earnCredit > 0) CoinShower::Start(givers, CoinShower::Direction::Collect);
    }

    Routine Send() {
        GSManager::Play("UI_Gift_Item");
        // Sound and coins start at once, without waiting for the server, which is why the request
        // below shows no loading. Hold has to come before StampGifts, or the change could redraw
        // the grid while the coins still fly to its cells.
        CoinShower::Start(Find("Send/List").Get<PlayerGrid>()->Hold(CoinShower::LENGTH), CoinShower::Direction::Send);
        FriendRequests::StampGifts();
        co_await Ask(KorvaneClientAPI::FriendGiftSend, {}, {.showsLoading = false, .apply = FriendRequests::SendGifts});
    }
};
DESCRIBE(FriendsController, PopupView)

// Its grid shows who was online when the lobby came, until the server has told who is now.
class PopupOnlinePlayersController : public PopupView {
    OBJECT(PopupOnlinePlayersController)

protected:
    void SetUp() override { FriendRequests::ReadOnline(); }
};
DESCRIBE(PopupOnlinePlayersController, PopupView)

// The way to the friends, with the number of gifts and requests that wait there.
class FriendsButton : public View {
    OBJECT(FriendsButton)

protected:
    void SetUp() override {
        OnClick("", [this] { OpenPopup("Friends Scene"); });
        FollowChanges(&FriendsButton::UpdateBadge);
        UpdateBadge();
    }

private:
    void UpdateBadge() const {
        // Two gifts and three requests make 5. The flag for the invite link is passed on only when
        // the sum is 0, so a number takes precedence over it.
        const int count = GetFriendCollect() + static_cast<int>(GetFriendList(false).size());
        MetaObjectUtils::UpdateBadge(Find("Badge Area"), count == 0 && GetFriendInviteLinkVersion(), count);
    }
};
DESCRIBE(FriendsButton, View)

}
