#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/social/FriendGifts.h"
#include "state/social/Friends.h"
#include "views/Performing.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// The friends' popup: a page for each tab, with a grid that follows the state by itself.
class FriendsController : public PopupView {
    OBJECT(FriendsController)

protected:
    void SetUp() override {
        for (const std::string page : PAGES) OnClick("Tabs/Tab " + page, [this, page] { ShowPage(page); });
        OnClick("Requests/Button Accept All", &FriendsController::AcceptAll);
        OnClick("Requests/Button Decline All", &FriendsController::DeclineAll);
        OnClick("Collect/Button Collect Gifts", &FriendsController::Collect);
        OnClick("Send/Button Send Gifts", &FriendsController::Send);
        OnClick("Celebrities/Celebrity List VIP Club/Button Join", [this] { OpenPopup("Popup Account Join Scene"); });
        for (const char* const change : {FRIENDS_CHANGED, "OnBlockedUserChanged"})
            OnMetaEvent(change, &FriendsController::OnUpdatedFriendList);
        OnUpdatedFriendList();
        UpdateOnlineList();
    }

    void OnClose() override { IAMRouter::Instance()->TriggerIAM(ClientModels::InAppMessageTriggerType::CLOSE_FRIEND); }

private:
    static constexpr const char* PAGES[] = {"Friends", "Requests", "Collect", "Send", "Celebrities"};

    void ShowPage(const std::string& shown) const {
        for (const char* const page : PAGES) SetActive(page, page == shown);
    }

    void OnUpdatedFriendList() const {
        const BlackboardList requests = GetFriendList(false), givers = GetGiftGivers(), receivers = GetGiftReceivers();
        SetGlobalText("Friends/Text Friends List", "FRIENDS_LIST_COUNT", static_cast<int>(GetFriendList(true).size()),
                      Read<int>("/values/misc/FRIEND_COUNT_MAX", 0));
        Offer("Requests", {"Button Accept All", "Button Decline All"}, requests);
        Offer("Collect", {"Button Collect Gifts"}, givers);
        Offer("Send", {"Button Send Gifts"}, receivers);
        SetGlobalText("Collect/Button Collect Gifts/Text", "FRIENDS_COLLECT", GetCollectableCredits(givers));
        SetGlobalText("Send/Button Send Gifts/Text", "FRIENDS_SEND", GetSendableCredits(receivers));
    }

    // A page's buttons are there while it has anybody, and its tab counts them.
    void Offer(const std::string& page, std::initializer_list<const char*> buttons, const BlackboardList& whom) const {
        for (const char* const button : buttons) Find(page).Find(button).SetActive(!whom.empty());
        MetaObjectUtils::UpdateBadge(Find("Tabs/Tab " + page + "/Badge Area"), false, static_cast<int>(whom.size()));
    }

    Routine UpdateOnlineList() { co_await Await(this, "FriendOnlineList"); }
    Routine AcceptAll() { co_await Request(this, "FriendAcceptAll"); }
    Routine DeclineAll() { co_await Request(this, "FriendRejectAll"); }

    Routine Collect() {
        if (!co_await Request(this, "FriendGiftCollect")) co_return;
        Perform(*this, "BI_friend_collect");
        if (Read<int64_t>("collectableCredits") > 0) CoinShower::Start(*Find("Collect").GetObject());
    }

    Routine Send() {
        GSManager::Play("UI_Gift_Item");
        co_await Await(this, "FriendGiftSend");
    }
};
DESCRIBE(FriendsController, PopupView)

// Its grid shows who was online when the lobby came, until the server has told who is now.
class PopupOnlinePlayersController : public PopupView {
    OBJECT(PopupOnlinePlayersController)

protected:
    void SetUp() override { UpdateOnlineList(); }

private:
    Routine UpdateOnlineList() { co_await Await(this, "FriendOnlineList"); }
};
DESCRIBE(PopupOnlinePlayersController, PopupView)

// The way to the friends, with the number of gifts and requests that wait there.
class FriendsButton : public View {
    OBJECT(FriendsButton)

protected:
    void SetUp() override {
        OnClick("", [this] { OpenPopup("Friends Scene"); });
        for (const char* const change : {FRIENDS_CHANGED, "OnBlockedUserChanged"})
            OnMetaEvent(change, &FriendsButton::UpdateBadge);
        UpdateBadge();
    }

private:
    void UpdateBadge() const {
        const int count = GetFriendCollect() + static_cast<int>(GetFriendList(false).size());
        MetaObjectUtils::UpdateBadge(Find("Badge Area"), count == 0 && GetFriendInviteLinkVersion(), count);
    }
};
DESCRIBE(FriendsButton, View)

}
